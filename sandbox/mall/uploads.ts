// Files that the mall server takes.
import { operations } from '../core/server'
import { coverOf, keepField, keepFile } from '../sites/uploads'
import { deny } from '../trade/records'

/**
 * Keeps the images, videos and contracts that upload forms send, and answers with the path under
 * which each was kept.
 */
export default operations({
  'POST upload/image': (call) => ({ path: keepField(call, 'field', 'image') }),
  'POST upload/image/field': (call) => ({ path: keepField(call, 'field', 'image') }),
  'POST upload/video': (call) => {
    const src = keepField(call, 'file', 'video')
    return { src, cover_image: coverOf(src) }
  },
  'POST user/upload/lp_deposit_contract': ({ world, me, data, http }) => {
    const file = data.file as File | undefined
    // Checked before `keepFile`, so a request without a user, or with anything but a PDF, leaves
    // nothing behind.
    if (!me || typeof file !== 'object' || file.type !== 'application/pdf') throw deny('合同文件不正确')
    return { url: keepFile(world, http.req.url, file) }
  },
})

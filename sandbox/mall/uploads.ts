// Files that the mall server takes.
import { operations } from '../core/server'
import { coverOf, keepField } from '../sites/uploads'

export default operations({
  'POST upload/image': (call) => ({ path: keepField(call, 'field', 'image') }),
  'POST upload/image/field': (call) => ({ path: keepField(call, 'field', 'image') }),
  'POST upload/video': (call) => {
    const src = keepField(call, 'file', 'video')
    return { src, cover_image: coverOf(src) }
  },
})

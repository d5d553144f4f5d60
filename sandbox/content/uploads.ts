// Files that the content server takes itself, and leave to post one to the object storage.
import type { homeApi } from '@/api/content/home'
import { answer, operations } from '../core/server'
import { uploadPolicy } from '../sites/storage'
import { coverOf, keepField } from '../sites/uploads'

export default operations({
  'POST post/uploadImage': (call) => {
    const url = keepField(call, 'image', 'image')
    return { image_url: url, url }
  },
  'POST post/uploadVideo': (call) => {
    const url = keepField(call, 'video', 'video')
    return { video_url: url, url, cover_image: coverOf(url) }
  },
  'POST v1/upload/image': (call) => ({ image_url: keepField(call, 'image', 'image') }),
  'POST v1/upload/voice': (call) => ({
    voice_url: keepField(call, 'voice', 'audio'),
    seconds: Number(call.data.seconds ?? 0),
  }),
  'GET post/getCredentials': answer<typeof homeApi.getCredentialsApi>(({ world, http, me }) =>
    uploadPolicy(world, http.req.url, `videos/${me.user_code}/`),
  ),
})

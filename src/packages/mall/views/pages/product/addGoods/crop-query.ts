// What the queries of both crop pages say, and what their openers hear of the result.
import type { CropResult } from '@/app/events'
import type { Query } from '@/platform/pages'
import type { StoredPicture } from '@/views/media/image-cropper/index.vue'

/** A frame as wide as a phone. Its ratio arrives as two numbers, both 1 when not given. */
export const frameOf = ({ w_ratio, h_ratio }: Query) => ({
  width: 360,
  height: (360 * (Number(h_ratio) || 1)) / (Number(w_ratio) || 1),
})

/** The picture belongs to the mall (1) or to the social area. */
export const operationFor = (uploadType: string) => (uploadType === '1' ? 'upload/image/field' : 'post/uploadImage')

export const resultFor = ({ key = '', type = '' }: Query, { url, image_url }: StoredPicture): CropResult => ({
  key,
  parameter: type,
  valData: url,
  image_url,
})

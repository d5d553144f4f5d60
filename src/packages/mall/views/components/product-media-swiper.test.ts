/*
 * Shows two pictures and a video, and follows what a tap on each kind of slide opens.
 */
import { h } from 'vue'
import { expect, test } from 'vitest'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { preview } from '@/platform/ui/image-preview'
import { showPart } from '../../../../../tests/show-part'
import ProductMediaSwiper from './product-media-swiper.vue'

test('only the first slide stands for the video', async () => {
  const { tap, waitFor } = await showPart(() =>
    h(ProductMediaSwiper, { imgUrls: ['/a.png', '/b.png'], videoline: '/clip.mp4' }),
  )
  await waitFor('查看第2张图片')
  await tap('查看第2张图片')
  // Places count from 0, so the second picture is 1.
  expect(preview.value).toMatchObject({ images: ['/a.png', '/b.png'], start: 1 })
  await tap('播放视频')
  await expect.poll(() => topPage()?.query).toEqual({ key: 'product_detail_video', index: '0' })
  // The video page gets only a key and a place in its query; the list itself waits in the storage
  // under that key.
  expect(storage.get('product_detail_video')).toEqual({
    imgList: [{ url: '/clip.mp4', cover_img: '/a.png', type: 'video' }],
  })
})

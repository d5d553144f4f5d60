import { expect, test } from 'vitest'
import type { ShopPhoto } from './photos'
import { isShopPhone, shopDataFault, storefrontFault, type ShopEntry } from './shop-entry'

const here = { longitude: 114.06, latitude: 22.54 }
const photo: ShopPhoto = { url: '/a.jpg', status: 'success', message: '', type: 'image', place: here }
const takenAt = (latitude: number) => [{ ...photo, place: { ...here, latitude } }]
const whole: ShopEntry = {
  images: [photo],
  name: '老街肠粉王',
  address: '景田北街 1 号',
  province: '广东省',
  city: '深圳市',
  area: '福田区',
  place: here,
  industry_id: 1,
  industry_name: '餐饮美食',
  manage_id: 100,
  manage_name: '小吃快餐',
  open_status: 1,
  open_phone: ['13826000000'],
  open_phone_image: [],
  open_time: [{ week: [1], type: 0, time: [['00:00', '23:59']] }],
  open_time_image: [],
}

test.each<[string, Partial<ShopEntry>, boolean, string]>([
  ['all there', {}, true, ''],
  ['no photo', { images: [] }, false, '请上传至少一张门脸照'],
  ['nowhere', { place: undefined }, false, '请点击获取定位'],
  ['999 m from the photo', { images: takenAt(22.54 + 0.00898) }, true, ''],
  ['1001 m from the photo', { images: takenAt(22.54 + 0.00901) }, true, '请确认拍照地址与获取定位地址一致'],
  [
    'a photo without a place, followed by one taken here',
    { images: [{ ...photo, place: undefined }, photo] },
    true,
    'no place',
  ],
  ['a camera photo without a place', { images: [{ ...photo, place: undefined }] }, false, ''],
])('the front: %s', (_, part, fromAlbum, fault) =>
  expect(storefrontFault({ ...whole, ...part }, fromAlbum)).toBe(fault),
)

test.each<[string, Partial<ShopEntry>, boolean, string]>([
  ['all there', {}, false, ''],
  ['no category', { manage_id: '' }, false, '请选择经营品类'],
  ['a lead has its category', { industry_id: '', manage_id: '' }, true, ''],
  ['a photo of the phones will do', { open_phone: [''], open_phone_image: [photo] }, false, ''],
  [
    'the same hours in another order',
    {
      open_time: [
        {
          week: [1, 2],
          type: 1,
          time: [
            ['08:00', '12:00'],
            ['14:00', '20:00'],
          ],
        },
        {
          week: [2, 1],
          type: 1,
          time: [
            ['14:00', '20:00'],
            ['08:00', '12:00'],
          ],
        },
      ],
    },
    false,
    '请勿重复添加营业时间',
  ],
])('what there is to know: %s', (_, part, isLead, fault) =>
  expect(shopDataFault({ ...whole, ...part }, isLead)).toBe(fault),
)

test.each([
  ['(0755) 8234-5678', true],
  ['138 2600 0000', true],
  ['+86 13826000000', true],
  ['12345', false],
  ['电话', false],
])('%s is a phone: %s', (text, right) => {
  expect(isShopPhone(text)).toBe(right)
})

import { expect, test } from 'vitest'
import { md5 } from 'js-md5'
import { gameCentreAddress } from './game-centre'

test.each([
  [
    'an iPhone',
    { user: '7', isIos: true, ids: ['X'] },
    '{"4":"X"}',
    'device_ids=%7B%224%22%3A%22X%22%7D&device_type=1&media_id=ios-media&user_id=7&key=ios-secret',
  ],
  [
    'a nameless iPhone',
    { user: '7', isIos: true, ids: [] },
    '{"4":""}',
    'device_ids=%7B%224%22%3A%22%22%7D&device_type=1&media_id=ios-media&user_id=7&key=ios-secret',
  ],
  [
    'two IMEIs',
    { user: '7', isIos: false, ids: ['123456789012345', '543210987654321'] },
    '{"1":"123456789012345","2":"543210987654321"}',
    'device_ids=%7B%221%22%3A%22123456789012345%22%2C%222%22%3A%22543210987654321%22%7D&device_type=2&media_id=android-media&user_id=7&key=android-secret',
  ],
  [
    'a nameless phone of nobody',
    { user: '', isIos: false, ids: [] },
    '',
    'device_ids=%7B%227%22%3A%22%22%7D&device_type=2&media_id=android-media&user_id=sandbox-guest&key=android-secret',
  ],
])('%s is told and signed for', (_, player, devices, signed) => {
  const address = gameCentreAddress(player)
  expect(address).toContain(`&device_ids=${devices}&`)
  expect(address).toMatch(new RegExp(`&sign=${md5(signed)}$`))
})

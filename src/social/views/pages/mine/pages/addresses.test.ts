// The content server's addresses: one is written with its region's codes, changed, made the default.
import { expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { callLog } from '#sandbox/core/controls'
import { showPage } from '../../../../../../tests/show-page'

const pages = 'packages/pexi/views/pages/mine/pages'

test('an address is sent with the codes of its region, also when the region is left as it was', async () => {
  const { world, tap, type, waitFor } = await showPage(`${pages}/address_managec`)
  await waitFor('默认地址')
  await tap('编辑')
  await waitFor('广东省深圳市福田区')
  await type('请输入手机号', '12800000001')
  await tap('提交')
  await waitFor('手机号码不正确')
  await type('请输入手机号', '19900000001')
  await tap('提交')
  await vi.waitFor(() => expect(topPage()?.route).toBe(`${pages}/address_managec`))
  await waitFor('广东省深圳市福田区市民中心2栋402室')
  await vi.waitFor(() => expect(document.body.textContent).toContain('19900000001'))
  expect(callLog(world).filter(({ operation }) => operation === 'POST user/editAddr')).toEqual([
    expect.objectContaining({
      data: expect.objectContaining({
        province_code: '44',
        city_code: '4403',
        area_code: '440304',
        street: ' ',
        is_default: 1,
      }),
    }),
  ])
})

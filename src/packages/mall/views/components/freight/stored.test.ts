import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pages'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { trade } from '#sandbox/trade/records'
import { showPage } from '../../../../../../tests/show-page'

const city = (id: number, name: string) => ({ id, name, parent_id: 440000, snum: 3 })

test('a template that is changed still knows its regions, whatever its server writes in place of their ids', async () => {
  const shown = await showPage('packages/pexi/views/pages/mine/personal-center', {}, { as: 'merchant' })
  const { world } = shown.sandbox
  const store = trade(world).stores.find(({ freights }) => freights.some(({ id }) => id !== 1))!
  const { id, ...template } = store.freights.find((one) => one.id !== 1)!
  const region = [
    { ...template.region[0], city_id: 0, city_name: [null] },
    { ...template.region[0], city_id: '440100,440300', city_name: [city(440100, '广州市'), city(440300, '深圳市')] },
  ]
  const stored = { reply: { status: 200, message: '', data: { ...template, region } } }
  disturbNext(world, 'GET server/:mer_id/template/detail/:id', stored)
  // It is read once more before it is sent.
  disturbNext(world, 'GET server/:mer_id/template/detail/:id', stored)
  await openPage('packages/mall/views/pages/product/addGoods/addFreightTemplate', { mer_id: store.id, shipping_id: id })
  await shown.waitFor('保存')
  await shown.tap('保存')
  await vi.waitFor(() => {
    const sent = callLog(world).find(({ operation }) => operation === 'POST server/:mer_id/template/update/:id')
    expect((sent?.data as typeof template).region.map(({ city_id }) => city_id)).toEqual([[0], [440100, 440300]])
  })
})

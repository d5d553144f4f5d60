import { h } from 'vue'
import { expect, test } from 'vitest'
import { openPages, topPage } from '@/platform/pages'
import { showPart } from '../../../../../tests/show-part'
import CustomTab from './custom-tab.vue'

test('entries lead where the app says, whatever links they carry', async () => {
  const colours = { color: [{ item: '#FFFFFF' }] }
  const menuList = ['首页', '新品', '本地', '购物车', '我的', '更多'].map((name) => ({
    name,
    link: '/elsewhere',
    imgList: ['/on.png', '/off.png'] as [string, string],
  }))
  const { tap, view } = await showPart(() =>
    h(CustomTab, {
      newData: { status: { status: true }, menuList, bgColor: colours, txtColor: colours, activeTxtColor: colours },
      activeRouter: '/packages/mall/views/pages/superseller/index',
    }),
  )
  expect(view().querySelector('[aria-current]')!.textContent).toBe('新品')
  const { length } = openPages()
  await tap('更多')
  await tap('购物车')
  await expect.poll(() => topPage()?.route).toBe('packages/mall/views/pages/order_addcart/order_addcart')
  expect(openPages()).toHaveLength(length)
})

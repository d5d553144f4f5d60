import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { useMallAppStore } from '@/store/modules/mall-app'
import { showPage } from '../../../../../../tests/show-page'

test('the centre offers what the mall has switched on, and alliances to those in one', async () => {
  const { tap, waitFor, text } = await showPage('packages/pexi/views/pages/publish/agreement', {}, { as: 'salesman' })
  const mall = useMallAppStore()
  mall.GLOBAL_DATA({ ...mall.globalData, member_status: 0, integral_status: '1', svip_switch_status: '0' })
  await openPage('packages/mall/views/pages/user/index')
  await waitFor('我的积分')
  expect(text()).not.toContain('会员等级')
  expect(text()).not.toContain('SVIP')
  expect(text()).toContain('进入平台客服中心')

  await tap('联盟企业')
  await waitFor('您未加入联盟企业')
})

test('bills of one kind stand alone', async () => {
  const { tap, waitFor, text } = await showPage('packages/mall/views/pages/users/user_bill/index', { type: 2 })
  await waitFor('+3000.00')
  expect(text()).not.toContain('购买商品')
  await tap('消费')
  await waitFor('购买商品')
  expect(text()).not.toContain('+3000.00')
  await tap('互转')
  await waitFor('暂无账单的记录哦～')
})

test('a sign-in counts for the grade', async () => {
  const { tap, waitFor } = await showPage('packages/mall/views/pages/users/user_grade/index', {}, { as: 'newcomer' })
  await waitFor('签到')
  await tap('去完成')
  await waitFor('立即签到')
  await tap('立即签到')
  await waitFor('今日已签到')
  await tap('返回')
  await waitFor('已完成')
})

test('who is logged in never reads that they are not, or have nothing', async () => {
  const { world, waitFor, text } = await showPage('packages/pexi/views/pages/publish/agreement')
  useMallAppStore().userInfo = null
  disturbNext(world, 'GET user', { status: 500 })
  await openPage('packages/mall/views/pages/user/index')
  await waitFor('--我的余额')
  expect(text()).not.toContain('请点击登录')
})

/*
 * Plays a newcomer who founds an alliance, and another who joins one. The first test meets the
 * checks of the application one by one, edits what was sent and lets the review pass before
 * looking for the alliance. The second loses the answer to joining and still expects the page to
 * show the membership.
 */
import { expect, test, vi } from 'vitest'
import { goBack, openPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../tests/show-page'

test('somebody founds an alliance: checked, reviewed and then found by others', async () => {
  const { world, tap, type, waitFor, text } = await showPage(
    'packages/mall/views/pages/promoter/alliance_application/index',
    {},
    { as: 'newcomer' },
  )
  await waitFor('提交申请')
  await tap('提交申请')
  // These words are also the field's placeholder, so the notice itself is asked instead of the
  // page.
  await vi.waitFor(() => expect(notice.text).toBe('请输入联盟企业名称'))
  await type('请输入联盟企业名称', '水围糖水联盟')
  // Eleven digits, but refused for the second one: 13800000003 passes below.
  await type('请输入手机号', '12800000003')
  await tap('提交申请')
  await waitFor('请输入正确的手机号码')
  await type('请输入手机号', '13800000003')
  await tap('提交申请')
  await waitFor('请选择申请理由')
  await tap('我有很多的市场资源')
  await tap('提交申请')
  await waitFor('请勾选并同意入驻协议')
  await tap('已阅读并同意')
  await tap('提交申请')
  await waitFor('恭喜，您的资料提交成功！')

  await openPage('packages/mall/views/pages/promoter/application_record/index')
  await waitFor('待审核')
  await tap('编辑')
  await type('请输入联盟企业名称', '水围甜品联盟')
  await tap('已阅读并同意')
  await tap('提交申请')
  await waitFor('恭喜，您的资料提交成功！')
  // The list of applications must show the new name in place of the old one.
  await goBack()
  await waitFor('水围甜品联盟')
  expect(text()).not.toContain('水围糖水联盟')
  // Gets the application through its review.
  world.advance(20_000)
  await openPage('packages/mall/views/pages/promoter/alliance_enterprise/index')
  await waitFor('水围甜品联盟')
  await tap('我的联盟')
  await tap('查看我的联盟成员')
  await waitFor('还没有成员')
})

test('whoever has joined an alliance sees that, also when the answer gets lost', async () => {
  const route = 'packages/mall/views/pages/promoter/alliance_enterprise/index'
  const { sandbox, tap, waitFor } = await showPage(route, {}, { as: 'newcomer' })
  await waitFor('加入联盟')
  disturbNext(sandbox.world, 'POST union/join/:id', { lost: true })
  await tap('加入联盟')
  await tap('确定')
  await waitFor('已加入')
  await waitFor('我的联盟')
})

/*
 * Starts automatic queueing on a store's page and watches how it ends. One test refuses a count of
 * 0, starts with 5 and ends it by hand; the other starts with 1, loses the answer and expects
 * exactly one seat to be counted.
 */
import { expect, test } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../../tests/show-page'

test('seats are taken by themselves until that is ended', async () => {
  const { tap, waitFor, type, text } = await showPage('packages/mall/views/pages/store/home/auto', {
    mer_id: 1,
    mer_name: '禾木生活馆',
  })
  await waitFor('开启')
  await type('请输入次数', '0')
  await tap('开启')
  await waitFor('自动入队次数不可为0')
  await type('请输入次数', '5')
  await tap('爆单房类型')
  await waitFor('50积分房')
  await tap('50积分房')
  await tap('开启')
  await waitFor('启动中')
  // The first seat is taken at the start, and four of the five are still to come when it is ended.
  expect(text()).toContain('累计入队次数1')

  await tap('结束')
  await tap('确定')
  await waitFor('已结束')
})

test('one seat is paid for once, also when the answer gets lost', async () => {
  const { sandbox, tap, waitFor, type, text } = await showPage('packages/mall/views/pages/store/home/auto', {
    mer_id: 1,
  })
  await waitFor('开启')
  await type('请输入次数', '1')
  await tap('爆单房类型')
  await waitFor('50积分房')
  await tap('50积分房')
  // The start takes effect although its answer is lost, so a blind second try would risk another
  // seat.
  disturbNext(sandbox.world, 'POST explosive/autoTeam/updateStatus', { lost: true })
  await tap('开启')
  await waitFor('设置成功')
  await waitFor('已结束')
  expect(text()).toContain('累计入队次数1')
})

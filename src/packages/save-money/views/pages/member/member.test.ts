import { expect, test, vi } from 'vitest'
import { whitelist } from '#sandbox/content/earning-orders'
import { memberUntil } from '#sandbox/content/earning/roles'
import { disturbNext } from '#sandbox/core/controls'
import { newcomer, personBy } from '#sandbox/world/people'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/save-money/views/pages/member/index'
const day = 86_400_000

/** Whoever is faster than the phone's search for them waits for it: the order names their district. */
test('the year is bought and renewed: what is paid for later follows what is left', async () => {
  const { sandbox, tap, waitFor } = await showPage(route, {}, { as: 'newcomer' })
  const buy = async (button: string) => {
    await tap(button)
    await waitFor('支付宝')
    await tap('支付宝')
    await waitFor('用支付宝支付')
    await tap('用支付宝支付')
    await vi.waitFor(() => expect(document.body.textContent).toContain('恭喜您，成为尊敬的年度会员!'))
    await tap('知道了')
  }
  await waitFor('年度会员')
  await tap('¥0.54/天')
  await buy('开通会员¥198.00¥300.00')
  await waitFor('立即续费¥198.00¥300.00')
  await buy('立即续费¥198.00¥300.00')
  const person = personBy(sandbox.world, 'user_code', newcomer.user_code)!
  expect(Math.round((memberUntil(sandbox.world, person)! - sandbox.world.now()) / day)).toBe(730)
  expect(person.member_level).toBe(3)
  sandbox.world.advance(731 * day)
  expect(person.member_level).toBe(0)
})

test('who pays nothing becomes a member once, also when the answer gets lost', async () => {
  const { sandbox, tap, waitFor } = await showPage(route, {}, { as: 'newcomer' })
  whitelist(sandbox.world).add(newcomer.user_code)
  await waitFor('年度会员')
  await tap('¥0.54/天')
  disturbNext(sandbox.world, 'POST member/createOrder', { lost: true })
  await tap('开通会员¥198.00¥300.00')
  await waitFor('支付宝')
  await tap('支付宝')
  await waitFor('恭喜您，成为尊敬的会员!')
  const person = personBy(sandbox.world, 'user_code', newcomer.user_code)!
  expect(Math.round((memberUntil(sandbox.world, person)! - sandbox.world.now()) / day)).toBe(365)
})

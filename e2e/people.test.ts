// What people are to each other, seen from both sides.
import { expect, test } from 'vitest'
import { takePhone, type Phone } from './app'

const person = 'packages/pexi/views/pages/mine/user-page'

test('somebody is met, followed, written to, shut out and let in again', async () => {
  const [me, other] = [await takePhone({ as: 'buyer' }), await takePhone({ as: 'salesman' })]
  const sees = (phone: Phone, text: string) =>
    expect.poll(() => phone.top.getByText(text).first().isVisible()).toBe(true)

  await me.open(person, { user_id: 4 })
  await me.tap('关注')
  await sees(me, '已关注')
  await me.tap('私聊')
  await expect.poll(() => me.top.getAttribute('data-route')).toContain('message/chat')
  // This leads back to the person's own page, where the menu with 拉黑 is opened next.
  await me.tap('返回')

  await me.tap('更多')
  await me.tap('拉黑')
  await me.page.getByRole('button', { name: '确定' }).click()
  await sees(me, '你已经拉黑对方，无法查看TA的内容')
  // The block was laid on user 4 by user 1, so the second phone has to look at user 1 to meet it.
  await other.open(person, { user_id: 1 })
  await sees(other, '你已被对方拉黑，无法查看TA的内容')
  await other.tap('私聊')
  // Without `exact` this would match the notice on the profile as well, because 你已被对方拉黑，无法查看TA的内容
  // contains the same words.
  await expect.poll(() => other.page.getByText('已被对方拉黑', { exact: true }).isVisible()).toBe(true)

  // The first phone never left the profile, so the posts have to come back there without opening
  // it again.
  await me.tap('解除拉黑')
  await sees(me, '牛肉面')
})

/*
 * Plays one scenario in a fresh sandbox: the merchant's chat list and lottery are read, the buyer
 * deletes their account, and both are read again to show that nothing trips over the missing
 * person.
 */
import { expect, test } from 'vitest'
import type { PagedList } from '@/api/shared'
import { createSandbox } from '#sandbox/index'
import { askContent } from '../../tests/ask-content'
import { accounts, buyer, merchant } from '../world/people'
import { groups } from './chats/groups'
import { smsInbox } from './sms'

test('whoever deletes their account leaves nothing behind that others stumble over', async () => {
  const sandbox = createSandbox()
  const ask = askContent(sandbox)
  const chats = async () => (await ask<PagedList<object>>(merchant, 'GET chat/list')).data.items.length
  expect(await chats()).toBe(1)
  // The first look draws the rounds that the buyer has joined.
  await ask(merchant, 'GET luckyLottery/init')

  // The code goes straight into the inbox, and its mobile and event have to be the ones that
  // destroyUser redeems.
  const { mobile } = buyer
  const code = '246810'
  smsInbox(sandbox.world).unshift({
    mobile,
    event: 'destroy',
    code,
    text: '',
    sent_at: sandbox.world.now(),
    used: false,
    verified: false,
  })
  expect((await ask(buyer, 'POST user/destroyUser', { code })).code).toBe(200)
  expect(await chats()).toBe(0)
  // No group is left with an owner who isn't there.
  const people = accounts(sandbox.world).map(({ user_code }) => user_code)
  expect(
    groups(sandbox.world)
      .flatMap(({ members }) => members)
      .filter((one) => !people.includes(one.user_code)),
  ).toEqual([])
  // Role 3 is the owner. A group left without members would show up here too, as `some` is false
  // for an empty list.
  expect(groups(sandbox.world).filter(({ members }) => !members.some(({ role }) => role === 3))).toEqual([])
  expect((await ask(merchant, 'GET luckyLottery/init')).code).toBe(200)
  expect((await ask(merchant, 'GET luckyLottery/lotteryResultAnnounce')).code).toBe(200)
})

/*
 * Takes reward tasks from publishing to refund, partly by the requests an app would send and
 * partly by calling signUp, submit and review directly. Time moves only when a test advances the
 * world's clock, which is how examinations, deadlines and the thirty-day end are reached. Most
 * tests start from running, which builds on published: request, payment, then the examination.
 * Money is checked as a difference in wallet balances or as a ledger entry, so the amounts follow
 * from the form's price of 1.01 for five places.
 */
import { expect, test } from 'vitest'
import type { RewardTask } from '@/api/earning/reward'
import { askContent, freshSandbox } from '../../../../tests/ask-content'
import { payBill } from '../../../core/bills'
import { balanceOf, entriesOf as ledgerOf } from '../../../trade/wallets'
import { inviters } from '../../../world/inviters'
import { accounts, buyer, merchant, newcomer, salesman, type Person } from '../../../world/people'
import { amountFor } from './amounts'
import { limit, review, signUp, submit } from './life'
import { entriesOf, taken, taskBy, tasks, type Task } from './record'
import { reviewTime } from './writing'

const sandbox = freshSandbox()
const ask = askContent(sandbox)
/**
 * Reads sandbox.world at each call; a world kept in a constant could be out of date in the next
 * test.
 */
const money = ({ user_code }: Person) => balanceOf(sandbox.world, user_code, 'yuan')

/**
 * Numbers come as strings, as an app sends them. The total is 5 * 1.01 = 5.05 plus a tenth, 0.505,
 * which makes 5.555 and is cut to 5.55.
 */
const form = {
  category_id: 7,
  project_name: '帮忙浇花',
  num: '5',
  unit_price: '1.01',
  total_price: '5.55',
  is_repetition: 1,
  location: '114.05,22.54',
  procedure: [{ type: '4', text: '浇两杯水', image_list: [] }],
  verify: [{ type: '5', text: '', image_list: [] }],
}
const work = { pictures: ['https://a/1.png'], text: '' }

/**
 * Returns the task paid but still in state 3, so a test can watch the examination itself. Changes
 * to price or quantity need a matching total_price, or the request is turned down.
 */
async function published(more: object = {}) {
  const { data } = await ask<{ id: number; order_id: number }>(merchant, 'POST reward/add', { ...form, ...more })
  expect(taskBy(sandbox.world, data.id).state).toBe(0)
  payBill(sandbox.world, `earning-${data.order_id}`)
  return taskBy(sandbox.world, data.id)
}

/**
 * Stops right after the examination. The first passer-by comes 7 minutes later, so tests that
 * don't move the clock further have all five places to themselves.
 */
async function running(more?: object) {
  const task = await published(more)
  sandbox.world.advance(reviewTime)
  expect(task.state).toBe(1)
  return task
}

/**
 * Leaves the entry in state 2, waiting for a review.
 */
const does = (task: Task, who: Person) => {
  const entry = signUp(sandbox.world, task, who)
  submit(sandbox.world, entry, work)
  return entry
}

test('the fee is rounded to a tenth of a cent, which is cut off', () => {
  // For 0.19 the fee is 0.019; the sum 0.209 loses its last digit and becomes 0.2.
  expect(
    [
      [0.3, 7],
      [0.19, 1],
      [1, 10],
      [5000, 20_000],
    ].map(([price, places]) => amountFor(price!, places!)),
  ).toEqual([2.31, 0.2, 11, 110_000_000])
})

test.each([
  [{ total_price: '5.05' }, '金额有变化，请核对后重新确认'],
  [{ num: '4', total_price: '4.44' }, '任务数量不能低于5个'],
  [{ unit_price: '1.005' }, '单价不能低于0.50'],
  [{ verify: [] }, '请添加验证信息'],
  [{ category_id: 99 }, '请选择任务类型'],
])('a task with %o is not published', async (change, message) => {
  const before = tasks(sandbox.world).length
  expect((await ask(merchant, 'POST reward/add', { ...form, ...change })).message).toBe(message)
  expect(tasks(sandbox.world)).toHaveLength(before)
})

test("a task whose order was cancelled is gone from its publisher's list", async () => {
  const {
    data: { id, order_id },
  } = await ask<{ id: number; order_id: number }>(merchant, 'POST reward/add', form)
  // Asks anew each time, since cancelling only marks the task as deleted and the list has to leave
  // it out.
  const own = async () =>
    (await ask<{ items: RewardTask[] }>(merchant, 'GET reward/my_release_list')).data.items.map((task) => task.id)
  expect(await own()).toContain(id)
  await ask(merchant, 'POST order/cancel', { order_id })
  expect(await own()).not.toContain(id)
})

// The name holds a contact, which the examination refuses. Paying the bill takes nothing from the
// wallet, but the refund goes there, so the balance ends 5.55 higher, fee included.
test('a refused task gives all the money back', async () => {
  const before = money(merchant)
  const task = await published({ project_name: '加微信flower2024领花' })
  sandbox.world.advance(reviewTime)
  expect(task.state).toBe(5)
  expect(money(merchant)).toBeCloseTo(before + 5.55, 2)
})

test('only what passes takes a place, the last one ends the task, and whoever passes is paid once', async () => {
  const task = await running()
  const before = money(newcomer)
  // Seven people hand in work for five places, which is possible because waiting entries take
  // none.
  const [first, ...others] = [newcomer, buyer, salesman, ...accounts(sandbox.world).slice(10, 14)].map((one) =>
    does(task, one),
  )
  expect(taken(sandbox.world, task)).toBe(0)
  // To anybody but the publisher the entry doesn't seem to exist.
  expect((await ask(buyer, 'POST reward/audit', { reward_user_id: first!.id, status: 3 })).message).toBe(
    '报名记录不存在',
  )
  await ask(merchant, 'POST reward/audit', { reward_user_id: first!.id, status: 3 })
  expect((await ask(merchant, 'POST reward/audit', { reward_user_id: first!.id, status: 3 })).message).toBe(
    '这条提交已经处理过了',
  )
  expect(money(newcomer)).toBeCloseTo(before + 1.01, 2)

  await ask(merchant, 'POST reward/audit', { reward_user_id: others[0]!.id, status: 4, audit_result: '太干了' })
  // Four passes on top of the first fill the five places. That ends the task and closes both the
  // refused entry and the one still waiting, the latter without completing it.
  for (const entry of others.slice(1, 5)) review(sandbox.world, entry, true)
  expect([task.state, others[0]!.state, others[5]!.state, others[5]!.completed]).toEqual([4, 5, 5, 0])
})

test('who has invited the doer gets a tenth on top, but not for tasks of their own', async () => {
  const task = await running()
  const friendsOf = (inviter: Person) =>
    accounts(sandbox.world).findLast(({ user_code }) => inviters(sandbox.world).get(user_code) === inviter.user_code)!
  const before = [buyer, merchant].map(money)
  // Both friends do the merchant's task. The buyer gets a tenth of 1.01, cut to 0.1; the merchant
  // is the publisher and gets nothing.
  for (const inviter of [buyer, merchant]) review(sandbox.world, does(task, friendsOf(inviter)), true)
  expect([buyer, merchant].map(money)).toEqual([expect.closeTo(before[0]! + 0.1, 2), before[1]])
})

// The columns are the state the entry is left in, the state it ends in and what the doer earns.
// Silence from the publisher counts as a pass, silence from the doer closes the entry.
test.each([
  ['never handed in', 1, 5, 0],
  ['never reviewed', 2, 3, 1.01],
  ['never mended', 4, 5, 0],
])('what is %s ends by itself after a day', async (_, from, to, earned) => {
  const task = await running()
  const entry = signUp(sandbox.world, task, newcomer)
  if (from !== 1) submit(sandbox.world, entry, work)
  if (from === 4) review(sandbox.world, entry, false, '看不清')
  // No time passes between the steps above, so one limit fits all three cases. The state has to
  // hold until a second before it and change exactly on it.
  sandbox.world.advance(limit - 1000)
  expect(entry.state).toBe(from)
  sandbox.world.advance(1000)
  expect([entry.state, entry.earned]).toEqual([to, earned])
})

test('what is left of the money goes back after thirty days', async () => {
  const task = await running()
  // People near by have found it too.
  sandbox.world.advance(30 * 86_400_000)
  // How many passers-by came depends on the draw, so the refund is worked out from those who
  // passed: with two, 3 * 1.01 plus a tenth is 3.333, cut to 3.33.
  const passed = entriesOf(sandbox.world, task).filter(({ state }) => state === 3).length
  expect(task.state).toBe(4)
  expect(ledgerOf(sandbox.world, merchant.user_code, 'yuan').at(-1)).toMatchObject({
    title: '悬赏任务退款',
    amount: amountFor(1.01, 5 - passed),
  })
})

test('a paused task takes more places and a higher price, once they are paid', async () => {
  const task = await running()
  const raise = (data: object) =>
    ask<{ order_id: number }>(merchant, 'POST reward/raiseOrder', { reward_id: task.id, ...data })
  expect((await raise({ add_num: '10', pay_price: '11.11' })).message).toBe('请先暂停任务，再加量或加价')
  await ask(merchant, 'POST reward/modify_status', { reward_id: task.id, status: 2 })
  expect(() => signUp(sandbox.world, task, newcomer)).toThrow(
    expect.objectContaining({ message: '任务已暂停，暂时无法报名' }),
  )

  // The order matters, as the second amount counts the places bought by the first: 0.49 * 15 =
  // 7.35, plus 0.735, is 8.085, cut to 8.08. The first is 10 * 1.01 plus a tenth, 11.11.
  for (const data of [
    { add_num: '10', pay_price: '11.11' },
    { raise_price: '1.50', pay_price: '8.08' },
  ]) {
    payBill(sandbox.world, `earning-${(await raise(data)).data.order_id}`)
  }
  const { data } = await ask<RewardTask>(merchant, 'GET reward/publish_detail', { reward_id: task.id })
  expect(data).toMatchObject({ num: 15, remaining_num: 15, unit_price: '1.50', status: 2 })
  expect((await ask(buyer, 'GET reward/publish_detail', { reward_id: task.id })).message).toBe('只能管理自己发布的任务')
})

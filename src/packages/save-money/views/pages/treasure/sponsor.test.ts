/*
 * Follows sponsors from writing a treasure, through paying for it, to laying it out for players.
 * The tests act on the pages by their texts and compare the outcome with the sandbox's hunt
 * records. Payment has two sides: the device's answer is queued with playNext, while payBill
 * settles the bill in the sandbox, and a test can do the second without the first.
 */
import { expect, test, vi } from 'vitest'
import { payBill } from '#sandbox/core/bills'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { hunt } from '#sandbox/content/hunt/records'
import { trade } from '#sandbox/trade/records'
import { buyer, newcomer } from '#sandbox/world/people'
import { goBack, openPage, openPages } from '@/platform/pages'
import { playNext } from '@/platform/device/played'
import { showPage } from '../../../../../../tests/show-page'

const pages = 'packages/save-money/views/pages/treasure'

test('a person writes a red packet, is warned, pays, and has it, but can lay it out only once it is approved', async () => {
  const page = await showPage(`${pages}/treasure-settings/index`, { title_type: 1 }, { as: 'newcomer' })
  await page.waitFor('名称')
  expect(page.text()).not.toContain('抵扣券')
  await page.type('请输入名称', '第一份红包')
  await page.type('请输入单个价值', '0.1')
  await page.tap('支付')
  // Without a total there is no sum yet. Once 3 is typed, the button's label becomes 3 × 0.1 =
  // 0.30, and the next tap gets as far as the agreement.
  await page.waitFor('请填写宝藏总数')
  await page.type('请输入宝藏总数', '3')
  await page.tap('支付¥0.30')
  await page.waitFor('请阅读并勾选协议')
  await page.tap('已阅读并同意')
  await page.tap('支付¥0.30')
  await page.waitFor('不能退款！')
  await page.tap('确认支付')
  await page.waitFor('支付宝')
  playNext('pay', 'done')
  await page.tap('支付宝')
  // The device reporting success isn't enough; the bill has to be settled in the sandbox too
  // before the red packet exists.
  payBill(page.sandbox.world, 'earning-20001')
  await page.waitFor('红包宝藏发放成功！')
  expect(hunt(page.sandbox.world).treasures.at(-1)).toMatchObject({ name: '第一份红包', type: 'red_packet', stock: 3 })

  await openPage(`${pages}/my-sponsorship/index`)
  await page.tap('宝藏投放')
  await page.waitFor('宝藏正在审核，通过后就可以投放')
})

test('more red packets that were paid for after the form had gone are told as paid', async () => {
  const page = await showPage(`${pages}/set-treasure/merchant-list`)
  const { world } = page.sandbox
  const { id, stock } = hunt(world).treasures.find(
    ({ owner, name }) => owner === buyer.user_code && name === '周末散步红包',
  )!
  const add = () => openPage(`${pages}/treasure-settings/index`, { id })
  await add()
  await page.waitFor('已阅读并同意')
  await page.type('请输入数量', '2')
  await page.tap('已阅读并同意')
  page.view().querySelector<HTMLElement>('.button.wide')!.click()
  await page.waitFor('确认支付')
  await page.tap('确认支付')
  await page.waitFor('微信支付')
  await page.tap('微信支付')
  // The form may be left only after the payment has been asked for; otherwise there would be no
  // bill under way to settle.
  await vi.waitFor(() =>
    expect(callLog(world).map(({ operation }) => operation)).toContain('POST pay/getOrderPayChannel'),
  )
  await goBack()
  // Paid while the form is closed, so nobody is there to hear of it. Opening the form again for
  // the same treasure has to bring the news.
  payBill(world, 'earning-20001')
  await add()
  await page.waitFor('红包宝藏发放成功！')
  expect(hunt(world).treasures.find((one) => one.id === id)!.stock).toBe(stock + 2)
})

test('who lays out more than there is adds to the stock first', async () => {
  const page = await showPage(`${pages}/personal-placement/index`)
  const choose = async (row: string, name: string) => {
    await page.tap(row)
    await page.waitFor(name)
    await page.tap(name)
  }
  await choose('选择赞助的活动 请选择赞助的活动', '街角好店寻宝')
  await choose('选择奖励 请选择奖励', '周末散步红包')
  const { stock } = hunt(page.sandbox.world).treasures.find(
    ({ owner, name }) => owner === buyer.user_code && name === '周末散步红包',
  )!
  // One more than the stock is the smallest amount that can't be laid out.
  await page.type('请输入投放红包总数量', String(stock + 1))
  await page.tap('请选择投放区域 地图选择')
  // The map's button stays disabled until a place has been picked, and a tap before that would do
  // nothing.
  await vi.waitFor(() => expect(document.querySelector('[aria-label="选择位置"] .wide:not([disabled])')).toBeTruthy())
  await page.tap('确定')
  await page.tap('提交')
  await page.waitFor('请阅读并勾选协议')
  await page.tap('已阅读并同意')
  await page.tap('提交')
  await page.waitFor('去添加库存')
  await page.tap('去添加库存')
  // The form shows the stock as it was, since the refused placement must not have used any of it.
  await page.waitFor(`当前赞助剩余：${stock}份`)
  expect(openPages().at(-1)!.route).toBe(`${pages}/treasure-settings/index`)
})

test('who chooses an activity before they are found is shown those of their own city', async () => {
  const page = await showPage('packages/save-money/views/pages/mine/agreement', { type: 11 })
  disturbNext(page.sandbox.world, 'GET common/gd/lbsGeocoder', { delay: 300 })
  // Not awaited, so that the list is opened while the delayed geocoding is still running. The list
  // has to wait for the city instead of showing activities from elsewhere.
  void openPage(`${pages}/personal-placement/index`)
  await page.waitFor('请选择赞助的活动')
  await page.tap('选择赞助的活动 请选择赞助的活动')
  await page.waitFor('街角好店寻宝')
  expect(page.text()).not.toContain('羊城早茶寻宝')
})

test('a merchant whose stores were refused at first is not taken for somebody without any', async () => {
  const page = await showPage(`${pages}/my-sponsorship/index`, {}, { as: 'merchant' })
  // The refusal must show as an error with a retry, because an empty list of stores would look
  // like having none. The retry then gets the real stores.
  disturbNext(page.sandbox.world, 'GET hunt/sponsor/getMerList', { reply: { code: 500, message: '系统繁忙' } })
  await openPage(`${pages}/personal-placement/index`)
  await page.tap('商家投放')
  await page.waitFor('系统繁忙，点击重试')
  await page.tap('系统繁忙，点击重试')
  await page.waitFor('禾木生活馆')
})

test('whoever has become a merchant since their login writes all kinds that the server knows', async () => {
  const page = await showPage(`${pages}/competition/index`, {}, { as: 'newcomer' })
  await page.tap('发起寻宝比赛')
  await page.waitFor('您还不是商户，不能发起寻宝比赛')
  // The store changes hands in the sandbox while the user stays logged in, so the second tap
  // succeeds only if the page asks again rather than relying on what the login said.
  trade(page.sandbox.world).stores[0]!.owner = newcomer.user_code
  await page.tap('发起寻宝比赛')
  await page.waitFor('上榜最低寻宝数量')

  await openPage(`${pages}/set-treasure/merchant-list`)
  await page.waitFor('待审核')
  const kinds = [
    { type: 'voucher', name: '代金券' },
    { type: 'meal', name: '套餐' },
  ]
  // The kinds are replaced by two of the test's own, so seeing them proves that the form takes
  // them from the answer and not from a fixed list.
  disturbNext(page.sandbox.world, 'GET hunt/treasure/getTreasureType', { reply: { code: 200, data: kinds } })
  await page.tap('新增宝藏')
  await page.waitFor('代金券')
  await page.tap('套餐')
  expect(page.view().querySelector('[aria-pressed=true]')!.textContent).toContain('套餐')
  expect(page.text()).toContain('兑换说明')
})

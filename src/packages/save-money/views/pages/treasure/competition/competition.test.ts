import { expect, test } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { award } from '#sandbox/content/hunt/prizes'
import { hunt } from '#sandbox/content/hunt/records'
import { sampleTreasures } from '#sandbox/content/hunt/samples'
import { buyer } from '#sandbox/world/people'
import { loginAs } from '@/app/dev-tools'
import { playNext } from '@/platform/device/played'
import { openPage, pressBack, topPage } from '@/platform/pages'
import { forgetPlace, showPage } from '../../../../../../../tests/show-page'

const day = 86_400_000
const here = 'packages/save-money/views/pages/treasure'
const noodles = sampleTreasures(0).find(({ name }) => name === '招牌牛肉面一碗')!.id

test('a merchant, found at the second try, starts a competition; a player signs up, finds something, leads the list and wins its prize', async () => {
  const page = await showPage(`${here}/competition/index`, {}, { as: 'merchant' })
  const { world } = page.sandbox
  await forgetPlace()
  playNext('locate', { value: null })
  await openPage(`${here}/competition/initiate`)
  await page.waitFor('获取位置失败')
  await page.tap('取消')
  const choose = async (wanted: string) => {
    await page.tap('请选择')
    await page.waitFor(wanted)
    await page.tap(wanted)
  }
  await page.waitFor('比赛名称')
  await page.tap('提交')
  await page.waitFor('请选择参加的活动')
  await choose('禾木生活馆')
  await page.tap('请选择')
  await page.waitFor('获取位置失败，点击重试')
  await page.tap('获取位置失败，点击重试')
  await page.waitFor('深圳美食寻宝季')
  await page.tap('深圳美食寻宝季')
  await page.type('比赛名称', '周末寻宝赛')
  await page.type('请输入周期天数，比赛开始后自动计算', '2')
  const prize = hunt(world).treasures.find(({ name }) => name === '日用 30 元抵扣券')!
  await choose(`${prize.name}（库存${prize.stock}）`)
  await page.type('上榜最低寻宝数量', '1')
  await page.tap('已阅读并同意')
  await page.tap('提交')
  await page.waitFor('确认提交')
  // Servers write an empty list without its sums.
  disturbNext(world, 'GET hunt/game/adminMyList', { reply: { code: 200, data: [] } })
  disturbNext(world, 'POST hunt/game/addGame', { delay: 500 })
  await page.tap('确认提交')
  pressBack()
  await expect.poll(() => topPage()!.route).toBe(`${here}/competition/index`)
  await page.waitFor('提交成功')

  await loginAs('buyer')
  await openPage(`${here}/game/index`, { id: 1, title: '深圳美食寻宝季', code: '4403' })
  await page.waitFor('周末寻宝赛')
  await page.tap('去报名')
  await page.waitFor('点击报名')
  await page.tap('点击报名')
  await page.waitFor('恭喜您！报名成功！')
  award(world, buyer.user_code, noodles, { placement: noodles })

  await page.tap('查看报名')
  await page.waitFor('寻宝赛事')
  await page.tap('寻宝赛事')
  await page.waitFor('周末寻宝赛')
  await page.tap('赛事排行榜')
  await page.waitFor('宝藏数量：1个')
  expect(page.text()).toContain(`本次赛事奖励：${prize.name}等`)

  world.advance(2 * day)
  await openPage(`${here}/my-treasure/index`)
  await page.waitFor(prize.name)
})

test('who leads a board when its week closes claims the prize, and is told what is missing', async () => {
  const page = await showPage('packages/save-money/views/pages/mine/agreement', { type: 11 })
  const { world } = page.sandbox
  for (let count = 0; count < 60; count += 1) award(world, buyer.user_code, noodles, { placement: noodles })
  world.advance(7 * day)
  await openPage(`${here}/my-reward`)
  await page.waitFor('露营灯一1份')
  await page.tap('待领取')
  await page.waitFor('露营灯一1份')
  // At a month's end there is one for the month as well.
  const prize = [...page.view().querySelectorAll('article')].find(({ textContent }) => textContent.includes('露营灯'))!
  prize.querySelector('button')!.click()
  await page.waitFor('收货人')
  // Both ask for "请输入".
  const [name, mobile] = page.view().querySelectorAll('input')
  const write = (field: HTMLInputElement, text: string) => {
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  write(name!, '林一舟')
  write(mobile!, '12800000001')
  await page.tap('提交')
  await page.waitFor('请输入正确的手机号码')
  write(mobile!, '13800000001')
  await page.tap('请选择')
  for (const region of ['广东省', '深圳市', '福田区']) {
    await page.waitFor(region)
    await page.tap(region)
  }
  await page.type('请输入详细收货地址', '莲花路 1 号')
  await page.tap('提交')
  await page.waitFor('提交成功')
  await page.waitFor('我的奖品')
  await page.tap('未发放')
  await page.waitFor('露营灯一1份')
})

// A red packet on its way from one phone to another.
import { test } from 'vitest'
import { takePhone } from './app'

const tab = 'packages/save-money/views/pages/tabbar/index'

test('somebody sends a red packet and pays; somebody near by finds it on the map, opens it, and is among its receivers', async () => {
  const sender = await takePhone({ as: 'buyer' })
  const { top } = sender
  // A locator is looked up afresh at each use, so this one serves each dialog in turn, from the
  // number of packets to the final confirmation.
  const sheet = sender.page.getByRole('dialog')
  await sender.open(tab)
  await sender.tap('发广告红包')
  await top.getByPlaceholder('输入红包金额').fill('6')
  await sender.tap(/^红包个数/)
  await sheet.getByRole('button', { name: '自定义' }).click()
  await sheet.getByPlaceholder('请输入数量').fill('3')
  await sheet.getByRole('button', { name: '确认' }).click()
  await top.getByPlaceholder('请输入要发布的内容...').fill('天台花园今晚开放，带上你的杯子')
  await top.getByRole('checkbox').click()
  await sender.tap('塞进红包')
  await sheet.getByRole('button', { name: '确定' }).click()
  // Names match by part unless `exact` is set, and 支付宝 is also part of longer names such as
  // 用支付宝支付.
  await sheet.getByRole('button', { name: '支付宝', exact: true }).click()
  await sender.page.getByRole('button', { name: '用支付宝支付' }).click()
  await sheet.getByText('红包发布成功').waitFor()
  await sheet.getByRole('button', { name: '确认' }).click()

  const finder = await takePhone({ as: 'merchant' })
  const found = finder.top
  await finder.open(tab)
  // The event goes straight to the marker, without the usual checks that it stands still and lies
  // uncovered, which a marker on a map need not do.
  await found.getByRole('button', { name: '林一舟的红包' }).first().dispatchEvent('click')
  await finder.page.getByRole('button', { name: '领取红包' }).click({ force: true })
  await found.getByText('天台花园今晚开放').waitFor()
  // A packet of 6 for 3 receivers gives 2.00 to each.
  await found.getByText('2.00').waitFor()
  await found.getByText('已领取').waitFor()

  await sender.open('packages/save-money/views/pages/packet/packet', { packet_index: 1 })
  // One of three shares is taken, so 2 are left. The `$` keeps numbers such as 剩余20 from matching.
  await top
    .getByText(/剩余2$/)
    .first()
    .waitFor()
  await top.getByText('天台花园今晚开放').first().click()
  await sender.tap(/^TA也在领取/)
  // This is the name under which the finder appears to the sender.
  await top.getByText('许嘉禾').waitFor()
})

// Rice grains on their way to a new bank card.
import { expect, test } from 'vitest'
import { takePhone } from './app'

const number = '6228480123456789015'

test('somebody adds a bank card, withdraws to it, and finds it in the log', async () => {
  const phone = await takePhone({ as: 'buyer' })
  const top = phone.top
  const sheet = phone.page.getByRole('dialog')
  // The name asked for has a digit after the label, so this waits until the balance is filled in.
  // The first number in the text is then taken.
  const grains = async () =>
    Number(/[\d.]+/.exec((await top.getByRole('button', { name: /^我的米粒 ?\d/ }).textContent())!)![0])
  await phone.open('packages/mall/views/pages/supply/supply_chain/index')

  await phone.tap('银行卡')
  await phone.tap('添加银行卡')
  await top.getByPlaceholder('请输入持卡人姓名').fill('林一舟')
  await top.getByPlaceholder('请输入银行卡号').fill(number)
  await top.getByText('请输入银行名称').click()
  await sheet.getByPlaceholder('请输入银行名称').fill('农业')
  await sheet.getByPlaceholder('请输入银行名称').press('Enter')
  await sheet.getByRole('button', { name: '中国农业银行' }).click()
  await phone.tap('立即保存')
  await top.getByText(`${number} | 林一舟`).waitFor()
  await phone.page.goBack()

  await top.getByText('我的钱包').waitFor()
  // Read once the wallet is back on the screen, as the figure from which the withdrawal is
  // counted.
  const before = await grains()
  await phone.tap('提现')
  await phone.tap('快速选择已绑定银行卡')
  await sheet.getByRole('radio', { name: new RegExp(number) }).click()
  // 250 is no multiple of 100 and is refused with a message. The form stays open, so the amount
  // can simply be replaced.
  await top.getByLabel('提现金额').fill('250')
  await phone.tap('提现')
  await phone.page.getByText('提现金额需为100的整数倍').waitFor()
  await top.getByLabel('提现金额').fill('200')
  // Of 200 the person gets 190; 10 are kept back, a twentieth.
  await top.getByText('实际到账：190').waitFor()
  await phone.tap('提现')
  await phone.page.getByText('提现申请已提交').waitFor()

  // The wallet shows again by itself.
  await top.getByText('我的钱包').waitFor()
  // The balance falls by the whole 200, not by the 190 paid out. It is polled because the wallet
  // may show before its new figure does.
  await expect.poll(grains).toBe(before - 200)
  await phone.tap('提现')
  await phone.tap('提现日志')
  await top.getByText(`提现到中国农业银行${number}账户`).waitFor()
})

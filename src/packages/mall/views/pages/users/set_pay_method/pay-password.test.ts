// A pay password from the first to the third: set, proved and changed, then lost and set by a message.
import { expect, test, vi } from 'vitest'
import { smsInbox } from '#sandbox/content/sms'
import { checkOldPayPasswordApi } from '@/api/mall/user'
import { topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { showPage } from '../../../../../../../tests/show-page'

const menu = 'packages/mall/views/pages/users/set_pay_method/index'
const reads = (text: string) => vi.waitFor(() => expect(notice.text).toBe(text))

test('six digits are set, proved and changed', async () => {
  const app = await showPage(menu)
  const enter = async (digits: string) => {
    for (const digit of digits) await app.tap(digit)
    await app.tap('确认')
  }
  await app.tap('旧密码找回支付密码')
  await app.waitFor('请设置支付密码')
  await enter('0123')
  await reads('请输入六位长度的密码')
  await enter('45')
  await reads('支付密码已设置')
  await vi.waitFor(() => expect(topPage()!.route).toBe(menu))

  await app.tap('旧密码找回支付密码')
  await app.waitFor('请输入原来的6位数字支付密码，验证身份')
  await enter('012345')
  await app.waitFor('请输入支付密码')
  await enter('654321')
  await reads('支付密码已修改')
  await vi.waitFor(() => expect(topPage()!.route).not.toContain('pay'))
  await expect(checkOldPayPasswordApi({ account: '13800000001', old_pwd: '012345' })).rejects.toBe('旧密码错误')
  await checkOldPayPasswordApi({ account: '13800000001', old_pwd: '654321' })
})

test('by message it takes the code that was sent', async () => {
  const app = await showPage(menu)
  await app.tap('手机号找回密码')
  await app.waitFor('获取验证码')
  smsInbox(app.world).unshift({
    mobile: '13800000001',
    event: 'pay_pwd',
    code: '246810',
    text: '',
    sent_at: app.world.now(),
    used: false,
    verified: false,
  })
  await app.type('请输入六位数支付密码', '111111')
  await app.type('确认六位数支付密码', '111112')
  await app.type('填写验证码', '246810')
  await app.tap('确认修改')
  await reads('两次输入的密码不一致！')
  await app.type('确认六位数支付密码', '111111')
  await app.tap('确认修改')
  await reads('支付密码已设置')
  await checkOldPayPasswordApi({ account: '13800000001', old_pwd: '111111' })
})

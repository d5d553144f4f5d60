import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { playNext } from '@/platform/device/played'
import { openPage, openPages, pressBack, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useMineStore } from '@/store/modules/mine'
import { smsInbox } from '#sandbox/content/sms'
import { accounts, buyer, merchant } from '#sandbox/world/people'
import { closeAccount, saveAccount } from '#sandbox/world/phones'
import { showPage } from '../../../../../tests/show-page'
import { solveCaptcha } from '../../../../../tests/solve-captcha'

const mine = 'packages/pexi/views/pages/mine'
const arrives = (route: string) => vi.waitFor(() => expect(topPage()?.route).toBe(route))

test('a known number is sent from registering to the login', async () => {
  const { world, tap, type, waitFor } = await showPage(`${mine}/sign`, {}, { as: 'guest' })
  await type('请输入手机号', buyer.mobile)
  await tap('获取验证码')
  await solveCaptcha(world)
  await waitFor('账号已注册，可直接登录')
  await arrives(`${mine}/login`)
  expect(smsInbox(world)).toEqual([])
})

test('whoever registers and gets no answer goes on to the login, where everything stands already', async () => {
  const { world, tap, type, waitFor } = await showPage(`${mine}/sign`, {}, { as: 'guest' })
  await type('请输入手机号', '13912345678')
  await tap('获取验证码')
  await solveCaptcha(world)
  await waitFor('验证码发送成功')
  await type('请输入验证码', smsInbox(world)[0]!.code)
  await type('请输入登录密码', 'sunny-day1')
  await tap('我已阅读并同意')
  disturbNext(world, 'POST login/register', { lost: true })
  await tap('注册')
  await waitFor('注册成功')
  await arrives(`${mine}/login`)
  await tap('登录')
  await waitFor('登录成功')
})

test('a forgotten password gives way to a new one after a code by SMS', async () => {
  const { world, tap, type, waitFor } = await showPage(`${mine}/login`, {}, { as: 'guest' })
  await type('请输入手机号', `86${buyer.mobile}`)
  await tap('忘记密码')
  await arrives(`${mine}/pages/forget_password`)
  await tap('获取验证码')
  await solveCaptcha(world)
  await waitFor('60')
  await type('请输入验证码', '0')
  await tap('下一步')
  await waitFor('请输入正确验证码')
  await type('请输入验证码', smsInbox(world)[0]!.code)
  await tap('下一步')
  await arrives(`${mine}/pages/set_password`)
  await type('请输入新密码', 'new-pass1')
  await type('请输入确认密码', 'new-pass1')
  await tap('确认')
  await waitFor('修改成功')
  await arrives(`${mine}/login`)
  const logIn = (password: string) => useMineStore().loginApi({ mobile: buyer.mobile, password, type: 'pwd' })
  await expect(logIn(buyer.password)).rejects.toBe('账号或密码错误')
  await logIn('new-pass1')
})

test('the number that the carrier confirms opens an account, a new one for somebody new', async () => {
  const { tap, waitFor } = await showPage(`${mine}/login`, {}, { as: 'guest' })
  await waitFor('本机号码一键登录')
  playNext('prepareCarrierLogin', 'missing')
  await tap('本机号码一键登录')
  await waitFor('当前设备环境不支持一键登录')
  await tap('知道了')
  playNext('carrierLogin', { value: { openid: '13912345678', access_token: 'played' } })
  await tap('本机号码一键登录')
  await waitFor('登录成功')
  expect(storage.get('userInfo')?.mobile).toBe('13912345678')
})

test('an account whose login has ended asks for it and comes back to the list', async () => {
  const { world, tap, type, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  saveAccount(world, buyer.user_code, merchant)
  closeAccount(world, merchant.user_code)
  await openPage(`${mine}/switch-accounts`)
  await waitFor('138****0002')
  await tap('138****0002')
  await arrives(`${mine}/login`)
  await type('请输入登录密码', merchant.password)
  await tap('我已阅读并同意')
  await tap('登录')
  await arrives(`${mine}/switch-accounts`)
  expect(storage.get('userInfo')?.user_code).toBe(merchant.user_code)
})

test.each([
  ['is on their own page', false, `${mine}/personal-center`],
  ['stays elsewhere if they have gone there meanwhile', true, 'packages/pexi/views/pages/home/revision-index'],
])('whoever changes to another account %s', async (_, leaves, end) => {
  const { world, tap, waitFor } = await showPage('packages/pexi/views/pages/home/revision-index')
  saveAccount(world, buyer.user_code, merchant)
  await openPage(`${mine}/switch-accounts`)
  await waitFor('138****0002')
  disturbNext(world, 'POST user/account/switch', { delay: 300 })
  await tap('138****0002')
  if (leaves) await pressBack()
  await vi.waitFor(() => expect(storage.get('userInfo')?.user_code).toBe(merchant.user_code))
  await waitFor('切换成功')
  await arrives(end)
})

test('a changed password leads back to where it was asked for, and its form is gone', async () => {
  const { tap, type, waitFor } = await showPage(`${mine}/pages/account_securec`)
  await tap('修改登录密码')
  await waitFor('忘记密码？')
  await type('请输入旧密码', buyer.password)
  await type('请输入新密码', 'new-pass1')
  await type('请输入确认密码', 'new-pass1')
  await tap('确认')
  await arrives(`${mine}/pages/account_securec`)
  expect(openPages().map(({ route }) => route)).not.toContain(`${mine}/pages/set_password`)
})

test('a new phone number ends the session, and is the one to log in with, also when the answer gets lost', async () => {
  const { world, view, tap, waitFor } = await showPage(`${mine}/pages/set_mobile`)
  const receive = (mobile: string, event: 'old_mobile' | 'mobile', code: string) =>
    smsInbox(world).unshift({ mobile, event, code, text: code, sent_at: world.now(), used: false, verified: false })
  receive(buyer.mobile, 'old_mobile', '111111')
  receive('13912345678', 'mobile', '222222')
  for (const [n, text] of ['111111', '13912345678', '222222'].entries()) {
    const field = view().querySelectorAll('input')[n]!
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  disturbNext(world, 'POST user/resetMobile', { lost: true })
  await tap('确定更换')
  await waitFor('手机号更换成功，请重新登录！')
  await tap('确定')
  await arrives(`${mine}/login`)
  expect(storage.get('token')).toBeUndefined()
  expect(accounts(world)[0]!.mobile).toBe('13912345678')
})

import { expect, test, vi } from 'vitest'
import { Cache } from '@/infrastructure/request/mall-cache'
import { playNext } from '@/platform/device/played'
import { openPage, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useMallAppStore } from '@/store/modules/mall-app'
import { useMineStore } from '@/store/modules/mine'
import { inviters } from '#sandbox/world/inviters'
import { smsInbox } from '#sandbox/content/sms'
import { disturbNext } from '#sandbox/core/controls'
import { buyer, merchant, personBy } from '#sandbox/world/people'
import { showPage, type ShownPage } from '../../../../../../../tests/show-page'
import { solveCaptcha } from '../../../../../../../tests/solve-captcha'

const route = 'packages/mall/views/pages/users/login/index'
const arrives = (at: string) => vi.waitFor(() => expect(topPage()?.route).toBe(`packages/mall/views/pages/${at}/index`))
const leave = ({ view }: ShownPage, name: string) =>
  view()
    .querySelector(`[name=${name}]`)!
    .dispatchEvent(new FocusEvent('focusout', { bubbles: true }))

async function receiveCode({ world, tap, waitFor }: ShownPage) {
  await tap('获取验证码')
  await solveCaptcha(world)
  await waitFor('剩余 60s')
  return smsInbox(world)[0]!.code
}

test('a new number gets an account by SMS, and names its inviter', async () => {
  const shown = await showPage(route, {}, { as: 'guest' })
  const { world, tap, type, waitFor } = shown
  await type('请输入手机号码', '13912345678')
  leave(shown, 'account')
  await type('请输入验证码', await receiveCode(shown))
  await type('请输入邀请码', 'nobody')
  await tap('我已同意')
  await vi.waitFor(async () => {
    await tap('登录')
    await waitFor('邀请码有误')
  })
  await type('请输入邀请码', merchant.user_code)
  await vi.waitFor(async () => {
    await tap('登录')
    await arrives('index')
  })
  const person = personBy(world, 'mobile', '13912345678')!
  expect(inviters(world).get(person.user_code)).toBe(merchant.user_code)
  expect(useMallAppStore()).toMatchObject({ isLogin: true, uid: person.mall_uid })
})

test('an inviter whom a link has named wrongly keeps nobody with an account out', async () => {
  const shown = await showPage(route, { spread: '?' }, { as: 'guest' })
  const { tap, type } = shown
  await type('请输入手机号码', buyer.mobile)
  leave(shown, 'account')
  await type('请输入验证码', await receiveCode(shown))
  await tap('我已同意')
  await tap('登录')
  await arrives('index')
  expect(storage.get('USER_CODE')).toBe(buyer.user_code)
})

test('a password leads to the page that asked, once the agreements are accepted', async () => {
  const { world, tap, type, waitFor } = await showPage(route, {}, { as: 'guest' })
  Cache.set('login_back_url', '/packages/mall/views/pages/users/user_coupon/index?from=login')
  await tap('账号登录')
  await type('请输入账号', merchant.mobile)
  await type('请输入密码', 'wrong')
  await tap('登录')
  await waitFor('请勾选用户协议与隐私政策')
  await tap('我已同意')
  await tap('登录')
  await waitFor('账号或密码错误')
  await type('请输入密码', merchant.password)
  await tap('登录')
  await arrives('users/user_coupon')
  expect(topPage()?.query).toEqual({ from: 'login' })
  expect(Cache.get('login_back_url')).toBeUndefined()

  // Whoever logs in to the app next doesn't shop on this account, even while the mall is out of reach.
  const token = Cache.get('LOGIN_STATUS_TOKEN')
  disturbNext(world, 'POST auth/middle/login', { status: 500 })
  await useMineStore().loginApi({ mobile: buyer.mobile, password: buyer.password, type: 'pwd' })
  expect(Cache.get('LOGIN_STATUS_TOKEN')).not.toBe(token)
})

test('a WeChat identity without an account is bound by registering, and logs in from then on', async () => {
  const shown = await showPage(route, { spid: buyer.mall_uid }, { as: 'guest' })
  const { world, tap, type, waitFor } = shown
  const pass = { value: { openid: 'new here', access_token: 'pass' } }
  await tap('我已同意')
  playNext('wechatLogin', 'failed')
  await tap('微信登录')
  await waitFor('登录失败')
  playNext('wechatLogin', pass)
  await tap('微信登录')
  await waitFor('注册账号')
  await type('输入手机号码', buyer.mobile)
  await waitFor('手机号码已存在')
  await type('输入手机号码', '13912345679')
  await vi.waitFor(() => expect(shown.view().querySelector('.suffix:disabled')).toBeNull())
  await type('填写验证码', await receiveCode(shown))
  await type('请设置不少于六位长度的密码', '12345')
  await tap('注册')
  await waitFor('密码长度需要六位以上')
  await type('请设置不少于六位长度的密码', '123456')
  await tap('注册')
  await arrives('user')
  const { user_code } = personBy(world, 'mobile', '13912345679')!
  expect(inviters(world).get(user_code)).toBe(buyer.user_code)

  useMallAppStore().LOGOUT()
  await openPage(route)
  await tap('我已同意')
  playNext('wechatLogin', pass)
  await tap('微信登录')
  await arrives('index')
  expect(useMallAppStore().userInfo?.user_code).toBe(user_code)
})

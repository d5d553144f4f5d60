import { expect, test } from 'vitest'
import { takePhone } from './app'
import { newestCode, solveCaptcha } from './sms'

const mine = 'packages/pexi/views/pages/mine'
const mobile = '13912345678'
const password = 'sunny-day1'

test('from registering to deleting the account', async () => {
  const { page, top, open, tap, hears, isAt } = await takePhone()
  const type = (placeholder: string, text: string) => top.getByPlaceholder(placeholder).fill(text)
  const confirm = () => page.getByRole('button', { name: '确定', exact: true }).last().click()

  async function askForCode() {
    await tap('获取验证码')
    await solveCaptcha(page)
    await hears('验证码发送成功')
    // It arrives as an SMS does.
    await page.getByRole('button', { name: `填入验证码 ${await newestCode(mobile)}` }).click()
  }
  async function logIn(who: string, secret: string) {
    await isAt('mine/login')
    await type('请输入手机号', who)
    await type('请输入登录密码', secret)
    await top.getByRole('checkbox').click()
    await tap('登录')
  }

  await open(`${mine}/login`)
  await tap('去注册')
  await isAt('mine/sign')
  await type('请输入手机号', mobile)
  await askForCode()
  await type('请输入登录密码', password)
  await type('请输入邀请码', 'A10001')
  await top.getByRole('checkbox').click()
  await tap('注册')
  await hears('注册成功')

  await isAt('mine/login')
  await tap('登录')
  await hears('登录成功')
  await isAt('home/revision-index')
  await open(`${mine}/logout`)
  await tap('退出登录')
  await confirm()
  await hears('退出成功')
  await isAt('home/revision-index')

  await open(`${mine}/login`)
  await logIn(mobile, 'wrong')
  await hears('账号或密码错误')
  await type('请输入登录密码', password)
  await tap('登录')
  await hears('登录成功')
  await isAt('home/revision-index')

  await open(`${mine}/switch-accounts`)
  await tap('添加账号')
  await type('请输入手机号', '13800000001')
  await type('请输入登录密码', 'quvaro123')
  await tap('确定')
  await hears('添加成功')
  for (const masked of ['138****0001', '139****5678']) {
    await top.getByText(masked).click()
    await hears('切换成功')
    await isAt('mine/personal-center')
    await open(`${mine}/switch-accounts`)
    await top.getByRole('listitem').filter({ hasText: masked }).getByText('当前登录').waitFor()
  }

  await open('packages/pexi/views/pages/account-secure/security')
  await askForCode()
  await tap('同意并注销')
  await confirm()
  await hears('注销成功')
  await isAt('home/revision-index')

  await open(`${mine}/login`)
  await logIn(mobile, password)
  await hears('账号不存在，请先注册')
})

test('beside the phone one changes who one is, lets time pass and finds the SMS', async () => {
  const { page, top, open, tap, isAt } = await takePhone({ as: 'merchant', width: 1280, height: 900 })
  const card = (name: string) => page.getByRole('complementary').getByRole('button', { name })

  await open('packages/pexi/views/pages/mine/follow-list')
  await card('买家').click()
  await expect.poll(() => card('买家').getAttribute('aria-pressed')).toBe('true')
  await isAt('revision-index')

  const day = await page.evaluate(() => new Date().getDate())
  await card('快进 1 天').click()
  await expect.poll(() => page.evaluate(() => new Date().getDate())).not.toBe(day)

  await card('退出，当一回访客').click()
  await page.getByText('现在是访客').waitFor()
  await open(`${mine}/login`)
  await top.getByText('验证码登录', { exact: true }).click()
  await top.getByPlaceholder('请输入手机号').fill('13800000003')
  await tap('获取验证码')
  await solveCaptcha(page)
  await card('填入验证码').first().click()
  await expect.poll(() => top.getByPlaceholder('请输入验证码').inputValue()).toMatch(/^\d{6}$/)
})

// A refused application is mended and waits again, with everything that it said before.
import { expect, test, vi } from 'vitest'
import { topPage } from '@/platform/pages'
import { smsInbox } from '#sandbox/content/sms'
import { applications, decideApplication } from '#sandbox/trade/applications'
import { trade } from '#sandbox/trade/records'
import { buyer, operator } from '#sandbox/world/people'
import { showPage } from '../../../../../../../tests/show-page'
import { solveCaptcha } from '../../../../../../../tests/solve-captcha'

test('from the refusal to the store', async () => {
  const { world, tap, type, view, waitFor } = await showPage('packages/mall/views/pages/store/applicationRecord/index')
  await waitFor('审核未通过')
  const [application] = applications(world).filter(({ applicant }) => applicant === buyer.user_code)
  const before = structuredClone(application!.papers)
  await tap('重新提交')
  await vi.waitFor(() => expect(topPage()?.route).toContain('settled/join'))
  await waitFor('门店信息')
  expect(view().querySelector<HTMLInputElement>('[placeholder=请输入门店名称]')!.value).toBe('一舟的咖啡角')
  await type('请输入门店名称', '一舟咖啡')

  await tap('获取验证码')
  await waitFor('请勾选并同意入驻协议')
  await tap('已阅读并同意')
  await tap('获取验证码')
  await solveCaptcha(world)
  await waitFor('剩余 60s')
  await type('请输入验证码', smsInbox(world)[0]!.code)
  await type('请输入统一社会信用码', '91440300MA5G1234')
  await type('选填', 'A1OOO4')
  await tap('提交审核申请')
  await waitFor('统一社会信用码有18位，请核对')
  await type('请输入统一社会信用码', before.social_credit_code)
  await tap('提交审核申请')
  await waitFor('商户邀请码不存在')
  // The code from the phone is still good.
  await type('选填', before.salesman_invite_code)
  await tap('提交审核申请')
  await waitFor('恭喜，您的资料提交成功！')

  expect(application).toMatchObject({ state: 'waiting', reason: '', papers: { ...before, mer_name: '一舟咖啡' } })
  decideApplication(world, application!, operator.user_code)
  expect(trade(world).stores.at(-1)).toMatchObject({
    id: application!.store,
    owner: buyer.user_code,
    name: '一舟咖啡',
    category: '茶酒饮料',
  })
})

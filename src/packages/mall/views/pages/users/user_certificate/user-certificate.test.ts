import { expect, test, vi } from 'vitest'
import { playNext } from '@/platform/device/played'
import { openPage } from '@/platform/pages'
import { smsInbox } from '#sandbox/content/sms'
import { showPage } from '../../../../../../../tests/show-page'

const route = 'packages/mall/views/pages/users/user_certificate/index'
const picture = () => [new File([new Uint8Array(9)], 'card.png', { type: 'image/png' })]

test('a refused proof says why, and is sent again until it passes', async () => {
  const { world, view, tap, type, waitFor } = await showPage(route, {}, { as: 'newcomer' })
  await waitFor('请输入认证信息')
  const fill = async (id_number: string) => {
    const code = String(smsInbox(world).length + 100_000)
    smsInbox(world).unshift({
      mobile: '13800000003',
      event: 'autonym',
      code,
      text: '',
      sent_at: world.now(),
      used: false,
      verified: false,
    })
    await type('请输入真实姓名', '阿依·古丽 ')
    await type('请输入民族', '维吾尔族')
    await type('请输入验证码', code)
    await type('请输入身份证号', id_number)
  }
  await fill('44030020001301001x')
  await tap('提交')
  await waitFor('请先阅读并勾选实名协议')
  await tap('我已阅读并同意')
  await tap('提交')
  await waitFor('请输入正确的用户身份证号')
  await type('请输入身份证号', '44030020201201001x')
  await tap('提交')
  await waitFor('请上传身份证正面照片')
  for (const side of ['上传正面', '上传反面']) {
    playNext('pickImages', { value: picture() })
    await tap(side)
    await vi.waitFor(() => expect(view().querySelector(`[aria-label=${side}] img`)).toBeTruthy())
  }
  await tap('提交')
  await waitFor('认证审核中')

  world.advance(30_000)
  await openPage(route)
  await waitFor('拒绝原因：未满18周岁，暂不能认证')
  await fill('44030020001201001x')
  await tap('我已阅读并同意')
  await tap('提交')
  await waitFor('认证审核中')
  world.advance(30_000)
  await openPage(route)
  await waitFor('实名信息通过')
})

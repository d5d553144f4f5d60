// What only phones bring about: their questions and keys, other apps, and a network that goes and comes.
import { expect, test } from 'vitest'
import { photo, url } from './app'
import { openNativePhone } from './native-phone'

const message = {
  title: '苏小满',
  body: '明天见',
  data: {
    send_type: 'all',
    app_env: 'dev',
    msg_type: 'private_chat',
    chat_jump_url: '{ "user_id": 4, "user_name": "苏小满" }',
  },
}

test.each(['android', 'ios'] as const)(
  'a new user on %s logs in, takes a photo, opens the app by a message, saves a picture, pays by WeChat and loses the network',
  async (system) => {
    const phone = await openNativePhone(system)
    const { page, top, user, tap, open, isAt, hears } = phone

    // The start page looks for what is near by, and who talks is heard in each chat. Everything else is asked when it is needed.
    await expect.poll(() => user.questions.toSorted()).toEqual(['location', 'microphone'])
    await tap('AI助手')
    await top.getByPlaceholder('请输入手机号').fill('13800000001')
    await top.getByPlaceholder('请输入登录密码').fill('quvaro123')
    await top.getByRole('checkbox').tap()
    await tap('登录')
    await isAt('home/revision-index')

    await open('packages/pexi/views/pages/publish/s_notes')
    await tap('添加图片')
    const camera = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '拍摄' }).tap()
    await (await camera).setFiles(photo())
    await top.getByRole('button', { name: '查看第1个' }).waitFor()
    await phone.back()
    await isAt('home/revision-index')

    // There is somebody to write to now.
    await expect.poll(() => user.questions.slice(2).toSorted()).toEqual(['camera', 'notifications'])
    phone.happen('PushNotifications.pushNotificationReceived', message)
    const { notifications } = await phone.waitForCall('LocalNotifications.schedule')
    const [notification] = notifications as object[]
    await phone.restart(() => phone.happen('LocalNotifications.localNotificationActionPerformed', { notification }))
    await isAt('message/chat')

    await open('packages/mall/views/pages/goods_details/index', { id: 908 })
    await tap('查看第1张图片')
    const picture = page.locator('.van-image-preview__image').first()
    await phone.pressLong(picture)
    await page.getByRole('button', { name: '保存图片' }).tap()
    await hears('图片已保存')
    await picture.tap()

    await tap('立即购买')
    await page.getByRole('dialog').getByRole('button', { name: '立即购买' }).tap()
    await top.getByRole('radio', { name: '微信支付' }).tap()
    // The phone projects have no kit of Alipay's; its web cashier needs none.
    expect(await top.getByRole('radio', { name: '支付宝支付' }).allTextContents()).toEqual([])
    phone.answer('CapacitorWechat.sendPaymentRequest', () => new Promise(() => {}))
    await tap('提交订单')
    const order = await phone.waitForCall('CapacitorWechat.sendPaymentRequest')
    await phone.leave()
    await fetch(`${url}/sandbox/cashier/app`, { method: 'POST', body: JSON.stringify({ order }) })
    // By the phone's own keys, so WeChat says nothing.
    await phone.comeBack()
    await isAt('order_pay_status/index')

    await phone.setOffline(true)
    await hears('网络已断开')
    await open('packages/pexi/views/pages/mine/follow-list')
    await top.getByText('点击重试').waitFor()
    await phone.setOffline(false)
    await top.getByText('唐糖').waitFor()
  },
)

// What merchants keep about their stores: it reaches the buyers, and nothing typed is lost.
import { expect, test, vi } from 'vitest'
import { getStoreDetailApi } from '@/api/mall/stores'
import { playNext } from '@/platform/device/played'
import { goBack, openPage, topPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { trade } from '#sandbox/trade/records'
import { showPage } from '../../../../../../tests/show-page'

const info = 'packages/mall/views/pages/product/commercial_tenant/index'
const counter = 'packages/mall/views/pages/product/offline_payment/index'
/**
 * A page arrives some time after the tap, so this asks again until the route on top contains the
 * given part.
 */
const arrives = (route: string) => vi.waitFor(() => expect(topPage()?.route).toContain(route))

// First an empty introduction is refused, then a new one is typed and left unsaved by changing to
// another tab. Coming back must offer the draft, and what is saved in the end is read as a buyer
// would get it.
test('a store’s new words reach its buyers; unsaved ones are offered on another visit', async () => {
  const { tap, type, waitFor, sandbox } = await showPage(info, { mer_id: 1 }, { as: 'merchant' })
  await waitFor('是否开启商户')
  await tap('店铺信息')
  await waitFor('店铺资质（最多1张）')
  await type('请输入商户简介，200字以内', '')
  await tap('提交')
  await waitFor('请输入商户简介')
  await type('请输入商户简介，200字以内', '门口就是驿站')
  // Leaves the tab without saving; the text has to survive this.
  await tap('营销配置')
  await waitFor('美团团购配置')
  await tap('店铺信息')
  await waitFor('继续编辑')
  await tap('继续编辑')
  // Pickup was chosen before, so this tap takes it away and leaves only '2', delivery by courier.
  await tap('到店自提')
  await tap('拨打电话')
  await tap('提交')
  await waitFor('保存成功')
  expect((await getStoreDetailApi(1)).data).toMatchObject({
    mer_info: '门口就是驿站',
    services_type: 1,
    delivery_way: ['2'],
  })
  // With a single way left, the products of the store take it over, as the note in the form
  // announces.
  expect(
    trade(sandbox.world)
      .products.filter(({ store }) => store === 1)
      .every(({ ways }) => ways.join() === 'express'),
  ).toBe(true)
})

// One choice on the map has to bring the address and both coordinates; shopRules lets none of them
// be missing.
test('a store’s place is found by its name', async () => {
  const { tap, type, waitFor, view } = await showPage(info, { mer_id: 1 }, { as: 'merchant' })
  await waitFor('是否开启商户')
  await tap('店铺信息')
  await waitFor('地图选择')
  await tap('地图选择')
  await type('搜索地点', '海上世界')
  // Sends the search off as the enter key would, with the submit event that a plain submit()
  // leaves out.
  view().querySelector<HTMLFormElement>('.search-field')!.requestSubmit()
  await waitFor('深圳市南山区海上世界')
  await tap('深圳市南山区海上世界')
  await tap('确定')
  await tap('提交')
  await waitFor('保存成功')
  expect((await getStoreDetailApi(1)).data).toMatchObject({
    mer_address: '深圳市南山区海上世界',
    lat: 22.4873,
    long: 113.9163,
  })
})

test('a closed store is gone for buyers until it opens again', async () => {
  const { tap, waitFor, sandbox } = await showPage(info, { mer_id: 1 }, { as: 'merchant' })
  // Looks the store up at each call, so that it tells the state before and after the switch.
  const isOpen = () => trade(sandbox.world).stores.find(({ id }) => id === 1)!.open
  await waitFor('是否开启商户')
  await tap('是否开启商户')
  // A tap on the words beside the switch must not close the store.
  expect(isOpen()).toBe(true)
  document.querySelector<HTMLElement>('.page.on-top [role=switch]')!.click()
  await waitFor('关闭商户成功')
  expect(isOpen()).toBe(false)
})

// Meets the obstacles of useOpening in turn: first the account is missing (201001), then the
// application to the provider (201002). Only after the signature do the settings open, and these
// in turn ask for a discount.
test('the way to a code at the counter: account, contract, signature, and something for the buyer', async () => {
  const {
    tap,
    waitFor,
    sandbox: { world, app },
  } = await showPage(info, { mer_id: 10 }, { as: 'merchant2' })
  const store = trade(world).stores.find(({ id }) => id === 10)!
  await waitFor('是否开启商户')
  // Opened on top of the store's page, because 去完善 goes back one page and has to end there.
  await openPage(counter, { mer_id: 10 })
  await waitFor('线下收款码（汇聚支付）')
  await tap('开通')
  await waitFor('请先完善分账信息')
  await tap('去完善')
  await waitFor('营业信息')
  await tap('重新提交')
  await waitFor('提交成功，请等待审核')
  expect(store.settings.account).toMatchObject({
    status: 0,
    name: store.settings.account!.name,
    province_oaa_id: 44,
    prov_id: '440000',
  })
  // Moves the sandbox's clock on, so that the account is through its review without real waiting.
  world.advance(20_000)

  await openPage(counter, { mer_id: 10 })
  await waitFor('线下收款码（汇聚支付）')
  await tap('开通')
  await waitFor('去申请')
  await tap('去申请')
  await arrives('pay-contract-record')
  await waitFor('系统审核中')
  world.advance(20_000)
  // The signature happens outside the app, so it is posted to the sandbox directly. It sets
  // mch_status to 2, which together with status 2 reads 签约成功.
  await app.request('/sandbox/site/contract?store=10', { method: 'POST' })
  expect(store.settings.huiju.mch_status).toBe(2)

  await goBack()
  await arrives('offline_payment')
  // Asks the server once more; this time nothing stands in the way and the settings appear.
  await tap('开通')
  await waitFor('广告执行类型设置')
  await tap('保存')
  // The discount is the first of the two checks in counterChecks, and nothing is saved while it
  // fails.
  await waitFor('请设置广告优惠')
  await tap('广告优惠文案设置请设置')
  await arrives('adv_discount_settings')
})

// The account form is locked at first. Once the provider has refused the store, the way from the
// records must lead back to the same form, now open for changes.
test('who comes from the code at the counter is led to what a provider has refused', async () => {
  const { tap, waitFor, sandbox, view } = await showPage(info, { mer_id: 1 }, { as: 'merchant' })
  await tap('分账信息')
  await waitFor('资料已提交，不能再修改。如需更换收款银行卡，请联系客服')
  // A disabled fieldset disables the fields within it, so this one check stands for the whole
  // form.
  expect(view().querySelector('fieldset')!.disabled).toBe(true)

  const { settings } = trade(sandbox.world).stores.find(({ id }) => id === 1)!
  // Status 3 is 进件失败 for huiju, the state that offers 查看原因 and 去修改.
  settings.huiju = { status: 3, mch_status: 0, feedback: '银行卡号有误' }
  // Puts the counter page between the store's page and the records, so that 去修改 has to lead past
  // it.
  await openPage(counter, { mer_id: 1 })
  await openPage('packages/mall/views/pages/product/commercial_tenant/pay-contract-record', { mer_id: 1 })
  await waitFor('去修改')
  await tap('去修改')
  await arrives(info)
  await waitFor('重新提交')
  expect(view().querySelector('fieldset')!.disabled).toBe(false)
})

// Types into fields while the pictures that could fill them are still being read. The typed values
// must win, and the fields left alone must still be filled.
test('what is typed while a picture is read stays, and other papers can be taken meanwhile', async () => {
  const { tap, type, waitFor, sandbox, view } = await showPage(info, { mer_id: 10 }, { as: 'merchant2' })
  await tap('分账信息')
  await waitFor('结算账户')
  // The picture is queued before the click, as the click is what asks for it. The wait ends when
  // the place can be emptied again, which may be before the picture has been read.
  const take = async (place: string) => {
    playNext('pickImages', { value: [new File([place], 'card.png', { type: 'image/png' })] })
    view()
      .querySelectorAll<HTMLElement>('.add')
      .forEach((add) => add.textContent === place && add.click())
    await waitFor(`删除${place}`)
  }
  const field = (hint: string) => view().querySelector<HTMLInputElement>(`[placeholder=${hint}]`)!.value
  const [face, emblem] = ['身份证反面（人脸面）', '身份证正面（国徽面）']
  // All three places are taken at first, and their add buttons only appear once they are emptied.
  for (const place of ['银行卡', face, emblem]) await tap(`删除${place}`)
  // Emptied too, so that a number found here later can only come from the picture.
  await type('请输入法人身份证', '')
  // Holds up the next call of each reading, which leaves time to type before its answer comes.
  for (const read of ['getBankInfo', 'getIdentityCardInfo'])
    disturbNext(sandbox.world, `POST h5/merchant/${read}`, { delay: 800 })
  await take('银行卡')
  await type('请输入银行卡号', '6222021234567890123')
  await take(face)
  await type('请输入法人姓名', '何穗')
  await take(emblem)
  // Both waits show that the readings have arrived. Without them the typed values would be
  // compared before anything could have overwritten them.
  await waitFor('招商银行')
  await vi.waitFor(() => expect(field('请输入法人身份证')).not.toBe(''))
  expect([field('请输入银行卡号'), field('请输入法人姓名')]).toEqual(['6222021234567890123', '何穗'])
})

test('settings that the server has refused are still there to be saved again', async () => {
  const { tap, type, waitFor, sandbox } = await showPage(counter, { mer_id: 1 }, { as: 'merchant' })
  await waitFor('语音播报设备编号')
  await type('语音播报设备编号', 'SD-2027')
  // Only the next call is refused, so the second tap on 保存 succeeds with what the form still
  // holds.
  disturbNext(sandbox.world, 'POST h5/merchant/set_offline_info', { reply: { status: 400, message: '系统繁忙' } })
  await tap('保存')
  await waitFor('系统繁忙')
  await tap('保存')
  await waitFor('设置成功')
  // Read from the server's side, as the form would show the number even if it had not been sent.
  expect(trade(sandbox.world).stores[0]!.settings.counter.voice_device_id).toBe('SD-2027')
})

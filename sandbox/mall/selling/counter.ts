// Payments on the spot: the code at the counter, the advertisements that make them cheaper, and who gets what of them.
import type { offlineAggcodeQrApi, setOfflineInfoApi } from '@/api/mall/merchant'
import type {
  approveAllotApi,
  createAdVideoApi,
  deleteAdVideoApi,
  getAdVideosApi,
  getAllotApi,
  hasAllotApi,
  MerchantAdVideo,
  verifyOfflinePayApi,
} from '@/api/mall/merchant-payments'
import { answer, operations, refuse, saying, type Call } from '../../core/server'
import { agreeToShares, expectCustomers } from '../../trade/counter-money'
import { deny, newId, type Store } from '../../trade/records'
import { ownedStore, staffedStore } from '../../trade/rights'
import { personBy } from '../../world/people'
import { codePicture } from '../../world/pictures'

/** What stands between a store and its code. The app explains these codes itself. */
function checkCode({ settings: { account, huiju } }: Store) {
  // The first gap found decides the code. A missing account counts like one whose status isn't 1,
  // and it is reported before anything about huiju.
  if (account?.status !== 1) throw refuse(201001, '请先完善分账信息')
  if (huiju.status === -1) throw refuse(201002, '开通线下收款码功能，需要先授权申请“汇聚支付”分账功能')
  // Both numbers have to be 2: a store with status 2 and mch_status 1 still gets 201003.
  if (huiju.status !== 2 || huiju.mch_status !== 2) throw refuse(201003, '“汇聚支付”分账功能未开通，请耐心等待！')
}

/**
 * This hands out the store's own array, so adding and deleting change it in place. Without a
 * second argument it asks for staffedStore alone, which is enough for the list.
 */
const videosOf = (call: Call, store = staffedStore(call)) => store.settings.videos

/**
 * Looking goes through staffedStore, while whatever changes the store goes through ownedStore.
 */
export default operations({
  'POST h5/merchant/open_offline_verify': answer<typeof verifyOfflinePayApi>((call) => {
    checkCode(staffedStore(call))
  }),
  'POST h5/merchant/set_offline_info': answer<typeof setOfflineInfoApi>((call) => {
    const store = ownedStore(call)
    // Copied, so that taking out mer_id leaves the request's data as it was.
    const changes = { ...call.data }
    // Left in, mer_id would be written into the counter settings with the rest.
    delete changes.mer_id
    // Switching on needs the check; switching off or changing other settings doesn't. It comes
    // before the assignment, so a refusal leaves the settings untouched.
    if (Number(changes.offline_pay_enabled) === 1) checkCode(store)
    Object.assign(store.settings.counter, changes)
    // Has to follow the assignment to find the new settings in the store.
    expectCustomers(call.world, store)
    return saying('设置成功')
  }),
  'POST h5/merchant/get_offline_aggcode_qr': answer<typeof offlineAggcodeQrApi>((call) => {
    const { id, settings } = staffedStore(call)
    // The address in the picture is built on the request's own, so it stays on the same host.
    // While offline payment is off, the url is empty.
    return {
      offline_payment_url: settings.counter.offline_pay_enabled
        ? codePicture(new URL(`/sandbox/site/counter?store=${id}`, call.http.req.url).href)
        : '',
    }
  }),

  'POST h5/mer_video/lst': answer<typeof getAdVideosApi>((call) =>
    videosOf(call).filter(({ type }) => type === call.data.type),
  ),
  'POST h5/mer_video/create': answer<typeof createAdVideoApi>((call) => {
    const { feed_id, finder_user_id, type, content } = call.data as MerchantAdVideo
    const videos = videosOf(call, ownedStore(call))
    if (!feed_id) throw deny('请填写视频链接')
    // The newest goes to the front, and the list keeps that order.
    videos.unshift({ id: newId(call.world), mer_id: Number(call.data.mer_id), type, feed_id, finder_user_id, content })
    return saying('添加成功')
  }),
  'POST h5/mer_video/delete': answer<typeof deleteAdVideoApi>((call) => {
    const videos = videosOf(call, ownedStore(call))
    const at = videos.findIndex(({ id }) => id === Number(call.data.id))
    // An id that isn't found gives -1, and splice(-1, 1) would take out the last video.
    if (at >= 0) videos.splice(at, 1)
    return saying('删除成功')
  }),

  'POST h5/merchant/customize_allot/has_apply': answer<typeof hasAllotApi>((call) => {
    const { allot } = staffedStore(call).settings
    // No allotment gives false and false, status 1 gives true and true, and another status leaves
    // has_record alone true.
    return { has_apply: allot?.status === 1, has_record: allot !== undefined }
  }),
  'POST h5/merchant/customize_allot/setting': answer<typeof getAllotApi>((call) => {
    const { settings, salesman } = staffedStore(call)
    return { customize: settings.allot, phone: personBy(call.world, 'user_code', salesman)?.mobile ?? '' }
  }),
  'POST h5/merchant/customize_allot/approve': answer<typeof approveAllotApi>((call) => {
    agreeToShares(ownedStore(call))
    return saying('确认成功')
  }),
})

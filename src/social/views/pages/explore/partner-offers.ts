// Offers of outside shopping platforms, as all their pages show them, and how each is taken.
import { couponApi, type JdGoods, type MeituanCoupon, type MeituanPromoEntry, type TaobaoGoods } from '@/api/coupon'
import type { Amount } from '@/api/shared'
import { appConfig } from '@/app/settings'
import { copyToClipboard } from '@/infrastructure/utils/phone-actions'
import { openInBrowser } from '@/platform/device/browser'
import { copyText } from '@/platform/device/clipboard'
import { openMiniProgram } from '@/platform/device/mini-program'
import { hasApp, openApp } from '@/platform/device/other-apps'
import { toast, whileWanted } from '@/platform/ui'

export interface Offer<Goods = unknown> {
  picture: string
  title: string
  shop?: string
  logo?: string
  price: Amount
  /** Without the coupon. */
  before: Amount
  goods: Goods
}

/** Answers of the coupon server always arrive; without data there was none. */
export async function answered<Data>(call: Promise<{ data?: Data }>) {
  const { data } = await call
  if (data === undefined || data === null) throw '加载失败，请稍后重试'
  return data
}

const gone = '链接已失效！'

export const jdPicture = ({ imageInfo }: JdGoods) => imageInfo.imageList[0]?.url ?? ''
export const jdOffer = (goods: JdGoods): Offer<JdGoods> => ({
  picture: jdPicture(goods),
  title: goods.skuName,
  shop: goods.shopInfo.shopName,
  price: goods.purchasePriceInfo.purchasePrice,
  before: goods.purchasePriceInfo.thresholdPrice,
  goods,
})
export async function openJdCoupon({ itemId, purchasePriceInfo }: JdGoods) {
  const { clickURL } = await whileWanted(
    () => answered(couponApi.jdChangePasswordApi({ itemId: purchasePriceInfo.couponList[0]?.link || itemId })),
    '加载中...',
  )
  if (!clickURL) return toast(gone)
  await openInBrowser(clickURL)
}

export const meituanOffer = (goods: MeituanCoupon): Offer<MeituanCoupon> => ({
  picture: goods.couponPackDetail.headUrl,
  title: goods.couponPackDetail.name,
  shop: goods.brandInfo.brandName,
  logo: goods.brandInfo.brandLogoUrl,
  price: goods.couponPackDetail.sellPrice,
  before: goods.couponPackDetail.originalPrice,
  goods,
})
/** Buys it in Meituan's mini program, or copies the command that opens it there. */
export async function takeMeituan(entry: Partial<MeituanPromoEntry>, how: 'buy' | 'copy', platform = entry.platform) {
  const { data: link } = await whileWanted(
    () =>
      answered(
        couponApi.getReferralLinkApi({
          linkType: how === 'buy' ? 4 : 5,
          skuViewId: entry.skuViewId || entry.couponPackDetail?.skuViewId,
          sid: appConfig.meituanChannel,
          bizLine: entry.bizLine || undefined,
          platform: platform || undefined,
        }),
      ),
    '加载中...',
  )
  if (!link) return toast(gone)
  if (how === 'copy') return copyToClipboard(link, '复制口令成功')
  await openMiniProgram({ id: appConfig.meituanAppletId, path: link })
}

/** Both prices that a page shows differ: the list has the ordinary ones, a search the lowest. */
export const taobaoOffer =
  (lowest: boolean) =>
  (goods: TaobaoGoods): Offer<TaobaoGoods> => {
    const { item_basic_info: item, price_promotion_info: prices } = goods
    return {
      picture: item.pict_url,
      title: item.title,
      shop: `销量：${item.annual_vol}`,
      price: lowest ? prices.final_promotion_price : prices.zk_final_price,
      before: lowest ? prices.zk_final_price : prices.reserve_price,
      goods,
    }
  }
/** The Taobao app finds the offer by the command on the clipboard; without the app the browser shows it. */
export async function openTaobaoCommand({ publish_info }: TaobaoGoods) {
  const url = publish_info.coupon_share_url || publish_info.click_url
  const { data: command } = await whileWanted(() => answered(couponApi.changePasswordApi({ url })), '加载中...')
  if (!command?.model) return toast(gone)
  await copyText(command.model)
  await ((await hasApp('taobao')) ? openApp('taobao') : openInBrowser(url))
}

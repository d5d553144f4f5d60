// Every form that changes something that exists. While it is open, somebody changes another field on another phone: that stays, and what
// is typed here goes out with it. What is on its way can't be written on, and nobody comes back to a form that has been sent.
import { expect, test, vi } from 'vitest'
import { posts } from '#sandbox/content/posts/record'
import { callLog } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { goodsPosts } from '#sandbox/mall/community/posts'
import { buyer } from '#sandbox/world/people'
import type { PageRoute } from '@/app/page-table'
import { goBack, openPage, topPage, type QueryRecord } from '@/platform/pages'
import { holdsTaps } from '@/platform/ui'
import { showPage } from './show-page'

interface Row {
  page: string
  query: QueryRecord | ((world: World) => QueryRecord)
  as?: string
  /** Taps on the way to the form. */
  taps?: string[]
  /** A field, by its label or placeholder, and what is typed there. */
  types: [field: string, text: string]
  /** The button that sends the form, and what it asks. */
  saves: string[]
  /** What somebody else writes meanwhile: the operation that reads it, the field's name there, the value. */
  theirs: [read: string, field: string, value: unknown]
  sends: string
  /** Its page has more to offer, and is not left when the form is sent. */
  stays?: true
}

const mall = 'packages/mall/views/pages'
const forms: Record<string, Row> = {
  'goods of a store': {
    page: `${mall}/product/addGoods/index`,
    query: { mer_id: 1, product_id: 101 },
    as: 'merchant',
    types: ['最多输入60个汉字', '竹浆本色抽纸，整箱'],
    saves: ['提交审核（通过后，自动上架）'],
    theirs: ['server/1/product/detail/', 'stock', 987],
    sends: 'POST server/:mer_id/product/update/:id',
  },
  'one price of goods, and what is sold meanwhile': {
    page: `${mall}/product/addGoods/index`,
    query: { mer_id: 1, product_id: 101 },
    as: 'merchant',
    taps: ['¥42.90-¥66.90 修改价格'],
    types: ['请填写商品售价', '1234'],
    saves: ['保存', '提交审核（通过后，自动上架）'],
    theirs: ['server/1/product/detail/', 'stock', 987],
    sends: 'POST server/:mer_id/product/update/:id',
  },
  'goods of a post station': {
    page: `${mall}/users/post-station/addGoods/index`,
    query: { welfare_post_id: 1, product_id: 9001 },
    as: 'merchant',
    types: ['最多输入60个汉字', '竹浆本色抽纸，整箱'],
    saves: ['提交审核'],
    theirs: ['welfare/product/details', 'stock', 987],
    sends: 'POST welfare/product/update',
  },
  'prices of goods on sale': {
    page: `${mall}/product/index`,
    query: { mer_id: 1 },
    as: 'merchant',
    taps: ['改售价'],
    types: ['请填写商品售价', '1234'],
    saves: ['确认'],
    theirs: ['server/1/product/detail/', 'ot_price', 4321],
    sends: 'POST server/:mer_id/product/price/:id',
    stays: true,
  },
  'freight template': {
    page: `${mall}/product/addGoods/addFreightTemplate`,
    query: { mer_id: 1, shipping_id: 3 },
    as: 'merchant',
    types: ['填写模板名称', '同城当日达'],
    saves: ['保存'],
    theirs: ['server/1/template/detail/', 'first_price', 12],
    sends: 'POST server/:mer_id/template/update/:id',
  },
  'store category': {
    page: `${mall}/product/storeClassification/addStoreClass`,
    query: { mer_id: 1, pid: 1003 },
    as: 'merchant',
    types: ['请输入分类', '街坊常买'],
    saves: ['确定'],
    theirs: ['server/1/category/detail/', 'is_show', 0],
    sends: 'POST server/:mer_id/category/update/:id',
  },
  'what buyers see of a store': {
    page: `${mall}/product/commercial_tenant/index`,
    query: { mer_id: 1 },
    as: 'merchant',
    taps: ['店铺信息'],
    types: ['请输入商户简介，200字以内', '街坊的生活馆'],
    saves: ['提交'],
    theirs: ['h5/merchant/get_shop_info', 'service_phone', '13900001111'],
    sends: 'POST h5/merchant/set_shop_info',
    stays: true,
  },
  'account for split payments': {
    page: `${mall}/product/commercial_tenant/index`,
    query: { mer_id: 10 },
    as: 'merchant2',
    taps: ['分账信息'],
    types: ['请输入企业详细地址', '留仙大道 2 号'],
    saves: ['重新提交'],
    theirs: ['h5/merchant/get_open_an_account', 'card_no', '6222020000001111'],
    sends: 'POST h5/merchant/openAnAccountNew',
    stays: true,
  },
  'settings for Meituan': {
    page: `${mall}/product/meitaun_config/index`,
    query: { mer_id: 1 },
    as: 'merchant',
    types: ['请输入评论文案', '下次还来'],
    saves: ['保存'],
    theirs: ['h5/merchant/get_merchant_info', 'reduce_price', '8'],
    sends: 'POST h5/merchant/set_offline_info',
    stays: true,
  },
  'payments at the counter': {
    page: `${mall}/product/offline_payment/index`,
    query: { mer_id: 1 },
    as: 'merchant',
    types: ['请扫码或手动输入设备编号', 'HM777'],
    saves: ['保存'],
    theirs: ['h5/merchant/get_merchant_info', 'reduce_price', '8'],
    sends: 'POST h5/merchant/set_offline_info',
    stays: true,
  },
  'shares in a store’s award': {
    page: `${mall}/award/awardAllot/index`,
    query: { mer_id: 1 },
    as: 'merchant',
    types: ['请输入省级代理的分配比例', '1.5'],
    saves: ['保存'],
    theirs: ['getShareBenefitConfig', 'city_rate', 7],
    sends: 'POST h5/merchant/setShareBenefitConfig',
    stays: true,
  },
  'shares in payments at the counter': {
    page: `${mall}/users/salesman/pay-code-config`,
    query: { mer_id: 1 },
    as: 'salesman',
    types: ['请输入名称', '街坊方案'],
    saves: ['提交'],
    theirs: ['h5/salesman/merOfflineAllot', 'total_ratio', '12.00'],
    sends: 'POST h5/salesman/saveMerOfflineAllot',
    stays: true,
  },
  'price of an order': {
    page: `${mall}/admin/orderList/index`,
    query: { types: 1, merId: 1 },
    as: 'merchant',
    taps: ['一键改价'],
    types: ['实际支付邮费', '5'],
    saves: ['立即修改'],
    theirs: ['admin/1/order/', 'total_price', 20],
    sends: 'POST admin/:mer_id/price/:id',
    stays: true,
  },
  'post station': {
    page: `${mall}/users/post-station/info`,
    query: { welfare_post_id: 1 },
    as: 'merchant',
    types: ['请输入负责人姓名', '何师傅'],
    saves: ['保存更新'],
    theirs: ['welfare/post/', 'is_open', 2],
    sends: 'POST welfare/post/edit/:id',
  },
  'settlement account': {
    page: `${mall}/supply/accounts_bank/index`,
    query: { type: 'edit' },
    types: ['请输入手机号', '13900002222'],
    saves: ['立即保存'],
    theirs: ['user/hf/list', 'card_no', '6217850000123456795'],
    sends: 'POST user/hf/add',
  },
  'bank card': {
    page: `${mall}/supply/bank/index`,
    query: {},
    taps: ['编辑'],
    types: ['请输入持卡人姓名', '林一'],
    saves: ['立即保存'],
    theirs: ['user/bank_card/list', 'card_number', '6217850000123456795'],
    sends: 'POST user/bank_card/save',
  },
  'address in the mall': {
    page: `${mall}/users/user_address/index`,
    query: { id: 1 },
    types: ['请填写具体地址', '市民中心3栋'],
    saves: ['立即保存'],
    theirs: ['user/address/detail/', 'phone', '13900001111'],
    sends: 'POST user/address/create',
  },
  'title for invoices': {
    page: `${mall}/users/user_invoice_form/index`,
    query: { id: 1 },
    types: ['您的联系邮箱', 'new@example.com'],
    saves: ['保存'],
    theirs: ['user/receipt/detail/', 'receipt_title', '林舟'],
    sends: 'POST user/receipt/update/:id',
  },
  'template of specifications': {
    page: `${mall}/product/addGoods/mulSpecification`,
    query: { mer_id: 1 },
    as: 'merchant',
    taps: ['规格：24 包、40 包'],
    types: ['填写规格名称', '颜色与尺码'],
    saves: ['保存'],
    theirs: ['server/1/attr/detail/', 'detail', ['樱花粉']],
    sends: 'POST server/:mer_id/attr/update/:id',
  },
  'note of one’s own': {
    page: 'packages/pexi/views/pages/publish/s_notes',
    query: (world) => ({ id: posts(world).find(({ author, type }) => author === buyer.user_code && type === 1)!.id }),
    types: ['添加标题', '山顶的风'],
    saves: ['发布'],
    theirs: ['post/detail', 'content', '在别的手机上补了一句'],
    sends: 'POST post/edit',
  },
  'post about goods': {
    page: `${mall}/plantGrass/plant_release/index`,
    query: (world) => ({ id: goodsPosts(world).find(({ author }) => author === buyer.user_code)!.id }),
    types: ['分享使用体验和心得，获得更多点赞和关注哦~(600字以内)', '用了一个月'],
    saves: ['发布'],
    theirs: ['community/show/', 'image', ['/sandbox/pictures/scenes/camping.svg']],
    sends: 'POST community/update/:id',
  },
  'address for prizes': {
    page: 'packages/pexi/views/pages/mine/pages/address_managec_detail',
    query: { id: 1 },
    types: ['请输入详细地址', '市民中心3栋'],
    saves: ['提交'],
    theirs: ['user/addrDetail', 'mobile', '13900001111'],
    sends: 'POST user/editAddr',
  },
}

test.each(Object.entries(forms))(
  '%s',
  async (_, { page, query, as, taps = [], types, saves, theirs, sends, stays }) => {
    const shown = await showPage('packages/pexi/views/pages/publish/agreement', {}, { as })
    const { world } = shown
    await openPage(page as PageRoute, typeof query === 'function' ? query(world) : query)
    for (const words of taps) {
      await shown.waitFor(words)
      await shown.tap(words)
    }
    await shown.waitFor(types[0])
    await shown.type(...types)

    const [read, field, value] = theirs
    let answer = () => {}
    const answered = new Promise<void>((resolve) => {
      answer = resolve
    })
    const ask = globalThis.fetch
    vi.stubGlobal('fetch', async (...how: Parameters<typeof fetch>) => {
      const reply = await ask(...how)
      if (!String(how[0]).includes(read)) return reply
      await answered
      return new Response(JSON.stringify(JSON.parse(await reply.text(), (name, old) => (name === field ? value : old))))
    })
    for (const words of saves) {
      await shown.waitFor(words)
      await shown.tap(words)
    }
    await vi.waitFor(() => expect(holdsTaps(topPage()!)).toBe(true))
    const form = topPage()!
    // As a push message does that is tapped just now.
    await openPage('packages/pexi/views/pages/publish/agreement', { type: 9 })
    answer()
    const sent = await vi.waitFor(() => {
      const call = callLog(world).findLast(({ operation }) => operation === sends)
      if (!call) throw new Error(`only ${callLog(world).map(({ operation }) => operation)}`)
      return JSON.stringify(call.data)
    })
    expect(sent).toContain(types[1])
    expect(sent).toContain(`"${field}":`)
    expect(sent.replaceAll(/["[\]]/g, '')).toContain(`${field}:${value}`)
    await goBack()
    if (!stays) await vi.waitFor(() => expect(topPage()).not.toBe(form))
  },
)

test('a bank account that was corrected is filed as corrected, also after a look at another tab', async () => {
  const { world, type, tap, waitFor } = await showPage(
    `${mall}/product/commercial_tenant/index`,
    { mer_id: 10 },
    { as: 'merchant2' },
  )
  const open = async () => {
    await tap('分账信息')
    await waitFor('重新提交')
  }
  await open()
  await type('请输入银行卡号', '6222020000001111')
  await type('请输入企业详细地址', '留仙大道 2 号')
  await tap('店铺信息')
  await open()
  await waitFor('继续编辑')
  await tap('继续编辑')
  await tap('重新提交')
  await vi.waitFor(() =>
    expect(callLog(world).findLast(({ operation }) => operation.includes('openAnAccountNew'))?.data).toMatchObject({
      address: '留仙大道 2 号',
      card_no: '6222020000001111',
    }),
  )
})

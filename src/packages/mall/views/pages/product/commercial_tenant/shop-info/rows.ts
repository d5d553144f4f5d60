// The rows of a store's own words, and what each must hold.
import { allPapers, filled, right, type FieldRule, type FormField } from '@/views/forms/com-form/rules'
import type { FormCard } from '@/views/forms/form-cards.vue'
import { isMerchantPhone } from '@/views/forms/patterns'
import { sendMallPicture } from '@/views/forms/uploads'
import type { ShopForm } from './shop'

/** Pictures that are cut first, with the height of each to its width. */
export const banners = {
  mer_banner: { label: '店铺背景图', note: '建议尺寸：710*200px', ratio: 100 / 355 },
  mer_avatar: { label: '店铺头像', note: '建议尺寸：120*120px', ratio: 1 },
  mini_banner: {
    label: '店铺街背景图',
    note: '建议尺寸：710*460px(请根据平台要求选择尺寸，此图如未上传默认展示店铺背景图)',
    ratio: 230 / 355,
  },
}
/**
 * These keys are also field names of ShopForm, so one name finds both the picture's row and its
 * ratio.
 */
export type Banner = keyof typeof banners

/** The pickup point on a map, the store on a map, the hours of the pickup point. */
export type ShopSheet = 'pickup' | 'store' | 'hours'

/**
 * What a tap on a row sets off. The caller supplies both, so the rows themselves know nothing of
 * sheets or of cutting.
 */
interface Steps {
  open: (sheet: ShopSheet) => unknown
  cut: (banner: Banner) => unknown
}

/**
 * Days count from 1 for 周一 to 7 for 周日, hence the one added to the zero-based index. They are
 * numbers, and toSent sorts them as such.
 */
const days = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'].map((text, at) => ({ text, value: at + 1 }))
const formats = '格式支持jpg、png、jpeg'

/**
 * The place and the hours are texts that nobody types: their rows are of type 'tap' and open the
 * sheet that belongs to them. The map is asked for as 'pickup' here and as 'store' for the store's
 * own address.
 */
const pickupRows = ({ open }: Steps): FormField[] => [
  { name: 'mer_take_name', label: '提货点名称', attr: { placeholder: '请输入提货点名称', maxlength: 50 } },
  { name: 'mer_take_phone', label: '提货点电话', attr: { placeholder: '请输入提货点电话', maxlength: 50 } },
  { name: 'mer_take_address', label: '详细地址', attr: { placeholder: '请输入详细地址', maxlength: 50 } },
  {
    name: 'take_place',
    label: '经纬度',
    type: 'tap',
    attr: { placeholder: '请获取经纬度', open: () => open('pickup') },
  },
  {
    name: 'mer_take_day',
    label: '提货点营业日期',
    type: 'choice',
    attr: { placeholder: '请选择提货点营业日期', options: days, many: true },
  },
  {
    name: 'take_hours',
    label: '提货点营业时间',
    type: 'tap',
    attr: { placeholder: '请选择提货点营业时间', open: () => open('hours') },
  },
]

/**
 * The rows depend on delivery_way, so the cards must be built again when it changes: ['1'] and
 * ['1', '2'] bring the pickup rows, ['2'] and [] leave them out. The ways are texts, and a number
 * 1 would not be found by includes. The last card is made from banners: each picture has a single
 * place named after its label, and its key goes to cut, where the cast is needed because
 * Object.entries gives plain strings.
 */
export const shopCards = ({ delivery_way }: ShopForm, steps: Steps): FormCard[] => [
  {
    rows: [
      {
        name: 'certificate',
        label: '店铺资质（最多1张）',
        note: formats,
        type: 'papers',
        attr: { places: ['店铺资质'] },
      },
      {
        name: 'others',
        label: '店铺其他相关资质信息（最多10张）',
        note: formats,
        type: 'pictures',
        attr: { count: 10, megabytes: 10, send: sendMallPicture },
      },
    ],
  },
  {
    rows: [
      {
        name: 'delivery_way',
        label: '配送方式',
        note: '只选择一种配送方式时，会修改店铺所有商品的配送方式',
        type: 'choice',
        attr: {
          options: [
            { value: '1', text: '到店自提' },
            { value: '2', text: '快递配送' },
          ],
          many: true,
        },
      },
      ...(delivery_way.includes('1') ? pickupRows(steps) : []),
    ],
  },
  {
    rows: [
      {
        name: 'mer_info',
        label: '商户简介',
        attr: { placeholder: '请输入商户简介，200字以内', rows: 3, maxlength: 200 },
      },
      {
        name: 'mer_keyword',
        label: '商户关键字',
        attr: { placeholder: '用户在搜索关键字时，可搜索到本店铺', rows: 2, maxlength: 200 },
      },
      {
        name: 'servicesType',
        label: '联系客服方式',
        type: 'choice',
        attr: {
          options: [
            { value: 0, text: '线上客服' },
            { value: 1, text: '拨打电话' },
          ],
        },
      },
      { name: 'service_phone', label: '客服电话', attr: { placeholder: '请输入客服电话' } },
      {
        name: 'mer_address',
        label: '商户地址',
        attr: {
          placeholder: '请设置商户省市区详细地址',
          rows: 2,
          maxlength: 200,
          suffixConfig: { showSuffix: true, suffixText: '地图选择', suffixHandle: () => steps.open('store') },
        },
      },
    ],
  },
  {
    rows: Object.entries(banners).map(([name, { label, note }]): FormField => ({
      name,
      label,
      note,
      type: 'papers',
      attr: { places: [label], bring: () => steps.cut(name as Banner) },
    })),
  },
]

/**
 * An empty text passes here, since filled decides whether a number is needed at all. So an
 * optional number may stay blank, but one that is typed has to be right.
 */
const phone = (message: string) => right(message, (text) => !text || isMerchantPhone(text))

/**
 * The rules hold the values the form had when they were built, so they must be built again once
 * servicesType, lat or long changes. With servicesType 1 a buyer calls, and the phone number is
 * required; with 0 it may be empty. The address needs more than its text: both lat and long must
 * be set, which a typed address alone does not do. The validator answers with the rule itself,
 * which carries the message.
 */
export const shopRules = ({ servicesType, lat, long }: ShopForm): Record<string, FieldRule[]> => ({
  certificate: [allPapers('请上传店铺资质')],
  delivery_way: [filled('请选择配送方式')],
  mer_take_name: [filled('请输入提货点名称')],
  mer_take_phone: [filled('请输入提货点电话'), phone('请输入正确的提货点电话')],
  mer_take_address: [filled('请输入详细地址')],
  take_place: [filled('请获取经纬度')],
  mer_take_day: [filled('请选择提货点营业日期')],
  take_hours: [filled('请选择提货点营业时间')],
  mer_info: [filled('请输入商户简介')],
  service_phone: [...(servicesType ? [filled('请输入客服电话')] : []), phone('请输入正确的客服电话')],
  mer_address: [
    filled('请输入商户地址'),
    { message: '请在 "地图选择" 确认地址', validator: (rule, _, done) => done(lat && long ? undefined : rule) },
  ],
})

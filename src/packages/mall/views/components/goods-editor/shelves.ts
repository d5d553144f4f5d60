// Whose goods they are. Stores and post stations write them in the same editor; here stands what differs.
import {
  createAttrApi,
  createProductApi,
  deleteAttrsApi,
  getAttrApi,
  getMerchantProductDetailApi,
  getProductConfigApi,
  getProductTabsApi,
  getWelfareAttrListApi,
  getWelfareProductListApi,
  getWelfareTypesApi,
  getZoneOptionsApi,
  merAttrListApi,
  merProductListApi,
  updateAttrApi,
  updateProductApi,
  type NewTemplate,
  type ProductForm,
  type SpecTemplate,
} from '@/api/mall/merchant-goods'
import { getUserServicesApi, type ServedStore } from '@/api/mall/merchant'
import {
  addStationAttrApi,
  addStationProductApi,
  deleteStationAttrsApi,
  getStationAttrApi,
  getStationProductApi,
  updateStationAttrApi,
  updateStationProductApi,
  type StationForm,
} from '@/api/mall/stations'
import type { ZoneType } from '@/api/mall/shared'
import type { PageRoute } from '@/app/page-table'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { tellAside } from '@/infrastructure/request/failure'
import type { Query, QueryRecord, Way } from '@/platform/pages'
import type { GoodsForm, StoredGoods } from './goods-form'

/** What the platform lets a seller do. */
export type Granted = Required<Omit<ServedStore, 'mer_id' | 'mer_name' | 'mer_avatar'>>

/** The same, with what can be chosen. */
export interface Terms extends Granted {
  zones: { value: ZoneType; text: string }[]
  welfareTypes: { value: number; text: string }[]
  /** Codes of the ways in which goods can reach their buyers. */
  ways: string[]
}

export interface Shelf {
  /** Names its drafts. */
  seller: string
  /** Names it in the query of its pages. */
  query: QueryRecord
  /** Told by the page that cuts pictures. */
  cropKey: string
  submitText: string
  /** Rows of the editor that it has no use for. */
  lacks: readonly (keyof GoodsForm)[]
  /** The most pictures of a description. */
  detailPictures: number
  /** May sell for what it has paid. */
  atCost: boolean
  terms: () => Promise<Terms>
  product: (id: string) => Promise<StoredGoods>
  send: (form: ProductForm, id?: string) => Promise<unknown>
  /** Where the goods are found once they are sent; else the seller goes back to where the editor was opened. */
  after?: Way
  templates: {
    /** The list with its way to manage them, and the page of a single one. */
    list: Way
    editor: PageRoute
    all: (keyword?: string) => Promise<SpecTemplate[]>
    one: (id: string) => Promise<SpecTemplate>
    save: (template: NewTemplate, id?: string) => Promise<{ message: string }>
    remove: (ids: number[]) => Promise<unknown>
  }
}

const nothingGranted: Granted = {
  is_authorization_share_benefit: 0,
  is_enable_explosive_integral: false,
  is_enable_auto_delivery: false,
  is_expert_sell: false,
  channel_ratio: 0,
}

export async function grantedTo(merId: string): Promise<Granted> {
  const { data: services } = await getUserServicesApi({ is_sys: 0 })
  return { ...nothingGranted, ...services.find(({ mer_id }) => mer_id === Number(merId))?.merchant }
}

/** A list that the editor can do without. Not so the store's switches, which decide what prices count, and the ways to its buyers. */
const orNone = <Item>(asked: Promise<{ data: Item[] }>) =>
  asked.then(
    ({ data }) => data,
    (failure: unknown): Item[] => {
      tellAside(failure)
      return []
    },
  )

export const storeShelf = (merId = ''): Shelf => ({
  seller: `store ${merId}`,
  query: { mer_id: merId },
  cropKey: 'add_good',
  submitText: '提交审核（通过后，自动上架）',
  lacks: [],
  detailPictures: 30,
  atCost: false,
  async terms() {
    const [granted, zones, types, { data: config }] = await Promise.all([
      grantedTo(merId),
      orNone(getZoneOptionsApi(merId)),
      orNone(getWelfareTypesApi()),
      getProductConfigApi(merId),
    ])
    const closed = [
      !granted.is_authorization_share_benefit && 'welfare',
      ...(granted.is_enable_explosive_integral ? [] : ['hot', 'premium', 'exchange']),
    ]
    return {
      ...granted,
      zones: zones
        .filter(({ category }) => !closed.includes(category))
        .map(({ title, category }) => ({ text: title, value: category })),
      welfareTypes: types.map(({ id, title }) => ({ text: title, value: id })),
      // Whoever has chosen none sends the goods.
      ways: config.delivery_way.length ? config.delivery_way.toSorted() : ['2'],
    }
  },
  product: async (id) => (await getMerchantProductDetailApi(merId, id)).data,
  send: (form, id) =>
    id
      ? updateProductApi(merId, id, { ...form, product_id: Number(id) })
      : exactlyOnce(
          () => createProductApi(merId, { ...form, postData: form }),
          async () => {
            const {
              data: { 4: underReview },
            } = await getProductTabsApi(merId)
            return (
              await merProductListApi(merId, { type: underReview?.type, keyword: form.store_name, page: 1, limit: 999 })
            ).data.list.length
          },
        ),
  templates: {
    list: ['packages/mall/views/pages/product/index', { mer_id: merId, key: 3 }],
    editor: 'packages/mall/views/pages/product/addGoods/specificationProperties',
    all: async (keyword = '') => (await merAttrListApi(merId, { page: 1, limit: 999, keyword })).data.list,
    one: async (id) => (await getAttrApi(merId, id)).data,
    save: (template, id) => (id ? updateAttrApi(merId, id, template) : createAttrApi(merId, template)),
    remove: (ids) => deleteAttrsApi(merId, { ids }),
  },
})

/** A station sends nothing that the server works out itself. Whether goods can be refunded isn't its choice. */
export function toStationForm({
  attr,
  attrValue,
  imageList: image_list,
  once_min_count: _,
  refund_switch: __,
  ...form
}: ProductForm): StationForm {
  const worked = /^(?:value|gross_profit$|total_cost$|brokerage)/
  return {
    ...form,
    image_list,
    attr: attr.map(({ value, detail }) => ({ attr_name: value, attr_values: detail })),
    attr_value: attrValue.map((row) => Object.fromEntries(Object.entries(row).filter(([key]) => !worked.test(key)))),
  }
}

export const stationShelf = (welfare_post_id = ''): Shelf => ({
  seller: `station ${welfare_post_id}`,
  query: { welfare_post_id },
  cropKey: 'post_add_good',
  submitText: '提交审核',
  detailPictures: 9,
  atCost: true,
  lacks: ['cate_name', 'mer_cate_name', 'delivery_free', 'tempName', 'once_min_count', 'refund_switch'],
  terms: () => Promise.resolve({ ...nothingGranted, zones: [], welfareTypes: [], ways: ['1'] }),
  async product(product_id) {
    const { data } = await getStationProductApi({ welfare_post_id, product_id })
    const {
      content: { detail_images, detail_text },
    } = data
    return {
      ...data,
      detail_images: detail_images.length ? detail_images : data.detail_images,
      detail_text: detail_text || data.detail_text,
    }
  },
  send(form, product_id) {
    const body = toStationForm(form)
    return product_id
      ? updateStationProductApi({ ...body, welfare_post_id, product_id: Number(product_id) })
      : exactlyOnce(
          () => addStationProductApi({ ...body, postData: body, welfare_post_id }),
          async () =>
            (
              await getWelfareProductListApi({
                welfare_post_id,
                type: 4,
                keyword: form.store_name,
                page: 1,
                limit: 999,
              })
            ).data.list.length,
        )
  },
  after: ['packages/mall/views/pages/users/post-station/goodsOnSale/index', { welfare_post_id, type: 4 }],
  templates: {
    list: ['packages/mall/views/pages/users/post-station/addGoods/mulSpecification', { welfare_post_id }],
    editor: 'packages/mall/views/pages/users/post-station/addGoods/specificationProperties',
    all: async (keyword = '') =>
      (await getWelfareAttrListApi({ welfare_post_id, page: 1, limit: 999, keyword })).data.data,
    one: async (attr_template_id) => (await getStationAttrApi({ welfare_post_id, attr_template_id })).data,
    save: (template, attr_template_id) =>
      attr_template_id
        ? updateStationAttrApi({ ...template, welfare_post_id, attr_template_id })
        : addStationAttrApi({ ...template, welfare_post_id }),
    remove: (attr_template_id) => deleteStationAttrsApi({ welfare_post_id, attr_template_id }),
  },
})

/** Whose goods a page is about. */
export const shelfOf = ({ welfare_post_id, mer_id }: Query) =>
  welfare_post_id ? stationShelf(welfare_post_id) : storeShelf(mer_id)

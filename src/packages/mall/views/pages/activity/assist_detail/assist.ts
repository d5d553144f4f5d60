// One assist: a buyer gets goods for less when enough friends help.
import { reactive, ref } from 'vue'
import { createAssistApi, getAssistApi, getAssistHelpersApi, helpAssistApi } from '@/api/mall/activities'
import { buyNowApi } from '@/api/mall/products'
import { welcomeFrom } from '@/infrastructure/utils/mall-links'
import { onShow, usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { mallRows, usePagedList } from '@/views/lists/paged-list'
import { usePageRecord } from '@/views/lists/record'

export function useAssist() {
  const page = usePage()
  const { id = '', spid } = page.query
  const record = usePageRecord(async () => (await getAssistApi(id)).data)

  const helpers = usePagedList(
    mallRows(({ page, limit }) => getAssistHelpersApi(id, { offset: (page - 1) * limit, limit })),
    { pageSize: 20, key: () => undefined },
  )

  const load = () => Promise.all([record.refresh(), helpers.refresh()])

  welcomeFrom(spid)
  onShow(load)

  async function help() {
    toast((await helpAssistApi(record.data!.product_assist_set_id)).message)
    await load()
  }
  /** By the phone's clock it is over, but its server has no other one. */
  const stillRuns = ref(false)
  async function start() {
    const { data } = await createAssistApi(record.data!.product_assist_id)
    stillRuns.value = data.product_assist_set_id === record.data!.product_assist_set_id
    if (!stillRuns.value)
      await page.open('packages/mall/views/pages/activity/assist_detail/index', { id: data.product_assist_set_id })
  }
  async function buy() {
    const { product_assist_set_id, product } = record.data!
    const { data } = await buyNowApi({
      product_id: product_assist_set_id,
      product_attr_unique: product.unique,
      cart_num: 1,
      product_type: 3,
    })
    await page.open('packages/mall/views/pages/users/order_confirm/index', { new: 1, cartId: data.cart_id })
  }

  return reactive({ id, record, helpers, help, start, stillRuns, buy })
}

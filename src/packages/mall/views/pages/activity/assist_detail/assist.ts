// One assist: a buyer gets goods for less when enough friends help.
import { reactive, ref } from 'vue'
import {
  createAssistApi,
  getAssistApi,
  getAssistHelpersApi,
  helpAssistApi,
  type AssistHelper,
  type AssistRecord,
} from '@/api/mall/activities'
import { buyNowApi } from '@/api/mall/products'
import { failureText, tellFailure } from '@/infrastructure/request/failure'
import { SessionOver } from '@/infrastructure/request/session'
import { welcomeFrom } from '@/infrastructure/utils/mall-links'
import { onShow, usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { usePagedList } from '@/views/lists/paged-list'
import { forBuyers } from '../activity'

export function useAssist() {
  const page = usePage()
  const { id = '', spid } = page.query
  const record = ref<AssistRecord>()

  const helpers = usePagedList<AssistHelper>(
    async ({ page: number, pageSize }) => {
      const { data } = await getAssistHelpersApi(id, { offset: (number - 1) * pageSize, limit: pageSize })
      return { items: data.list, more: data.list.length === pageSize }
    },
    { pageSize: 20, key: () => undefined },
  )

  async function load() {
    record.value = (await getAssistApi(id)).data
    await helpers.refresh()
  }

  welcomeFrom(spid)
  onShow(() => {
    if (!forBuyers()) return
    load().catch((failure) => {
      if (failure instanceof SessionOver) return
      toast(failureText(failure))
      if (!record.value) page.later(1500, page.back)
    })
  })

  async function help() {
    try {
      toast((await helpAssistApi(record.value!.product_assist_set_id)).message)
    } catch (failure) {
      tellFailure(failure)
    }
    await load()
  }
  async function start() {
    const { data } = await createAssistApi(record.value!.product_assist_id)
    await page.open('packages/mall/views/pages/activity/assist_detail/index', { id: data.product_assist_set_id })
  }
  async function buy() {
    const { product_assist_set_id, product } = record.value!
    const { data } = await buyNowApi({
      product_id: product_assist_set_id,
      product_attr_unique: product.unique,
      cart_num: 1,
      product_type: 3,
    })
    await page.open('packages/mall/views/pages/users/order_confirm/index', { new: 1, cartId: data.cart_id })
  }

  return reactive({ id, record, helpers, help, start, buy })
}

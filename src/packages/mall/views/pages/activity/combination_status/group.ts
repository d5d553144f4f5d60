// A group of buyers, and how one joins or leaves it.
import { computed, reactive, ref } from 'vue'
import { cancelGroupBuyApi, getGroupBuyDetailApi, getGroupBuyStatusApi } from '@/api/mall/activities'
import { buyNowApi } from '@/api/mall/products'
import { quietly } from '@/infrastructure/request/failure'
import { onShow, usePage } from '@/platform/pages'
import { dialog, toast } from '@/platform/ui'
import { applySkuKey, emptyChoice, refusalOf, renewSku, type SkuKey } from '@/views/goods/skus'
import { useRecord } from '@/views/lists/record'
import { usePoll } from '@/views/page/timing'
import { placesLeft } from '../activity'
import { stepQuantity, typedQuantity } from '../quantities'

export function useBuyingGroup() {
  const page = usePage()
  const { id = '' } = page.query
  /** The most that one buyer may take. Who follows a shared code doesn't bring it along. */
  const max = ref(Number(page.query.max) || 0)
  const choice = reactive(emptyChoice())
  const record = useRecord(
    async () => (await getGroupBuyStatusApi(id)).data,
    (group) => {
      const isOpen = group.status === 0 && !group.create_status && placesLeft(group) > 0
      if (!isOpen) choice.cartAttr = false
      if (group.status === 0) others.start()
      else others.stop()
      renewSku(group.product, choice)
      showQuota()
      if (max.value) return
      quietly(getGroupBuyDetailApi(group.product_group_id), ({ data }) => {
        max.value = data.pay_count ?? 0
      })
    },
    () => page.leave(1500, () => page.replace('packages/mall/views/pages/index/index')),
  )
  const group = computed(() => record.data)
  /** It fills up while people look at it. */
  const others = usePoll(record.poll, 10_000)
  onShow(record.refresh)
  const limits = () => ({ least: group.value!.product.once_min_count, most: max.value })

  /** In a group what the activity has left counts. */
  function showQuota() {
    const { productSelect: select } = choice
    select.quota_show = select.product_stock = select.stock
  }

  async function join() {
    const reason = refusalOf(group.value!.product, choice)
    if (reason) return toast(reason)
    const { product_group_id, group_buying_id } = group.value!
    const { data } = await buyNowApi({
      product_id: product_group_id,
      product_attr_unique: choice.productSelect.unique,
      cart_num: Number(choice.productSelect.cart_num),
      product_type: 4,
      group_buying_id,
    })
    choice.cartAttr = false
    await page.open('packages/mall/views/pages/users/order_confirm/index', { new: 1, cartId: data.cart_id })
  }

  async function cancel() {
    if (!(await dialog({ title: '提示', content: '确定取消拼团？' }))) return toast('已取消')
    const { message } = await cancelGroupBuyApi({ group_buying_id: id })
    toast(message)
    await page.back()
  }

  return reactive({
    id,
    max,
    record,
    group,
    choice,
    join,
    cancel,
    applySkuKey(key: SkuKey) {
      applySkuKey(key, group.value!.product, choice)
      showQuota()
    },
    step(up: boolean) {
      const reason = stepQuantity(up, group.value!.product, choice, limits(), { period: '拼团' })
      if (reason) toast(reason)
    },
    settleTyped() {
      const { productSelect: select } = choice
      select.cart_num = typedQuantity(select.cart_num, select.stock, limits())
    },
  })
}

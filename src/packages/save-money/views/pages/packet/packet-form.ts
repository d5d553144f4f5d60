// Sending red packets: ordinary ones, rain for a thousand people and more, and packets that carry a product. The forms share
// everything but what the packet holds.
import { computed, reactive, ref, watch } from 'vue'
import { packetApi, type PacketKind } from '@/api/earning/packet'
import type { Id } from '@/api/shared'
import type { ReceiveRange } from '@/api/earning/shared'
import type { MediaTile } from '@/app/storage-keys'
import { add, div, mul } from '@/infrastructure/utils/decimals'
import { knownArea, useLocation } from '@/infrastructure/utils/location'
import { onEnter, onShow, switchTab, usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { hasEarningRole, useEarnMineStore } from '@/store/modules/earn-mine'
import { useMyHomeStore } from '@/store/modules/my-home'
import { usePacketStore } from '@/store/modules/packet'
import { useDraft } from '@/views/forms/draft'
import { holds, type Check } from '@/views/forms/checks'
import { allUploaded } from '@/views/forms/uploads'
import { useEarningPayment } from '@/views/paying/earning-payment'
import type { Ask } from '../../components/ask-dialog.vue'

export interface PacketDraft {
  money: string
  num: string
  receive_rule: ReceiveRange
  /** A link to go with it. */
  network_info: { title: string; network: string }
  content: string
  imgList: MediaTile[]
  /** Made and not paid yet. */
  order?: { order_id: Id }
}

declare module '@/platform/storage' {
  interface StorageValues {
    send_packet_data: PacketDraft
    packet_rain_data: PacketDraft
    advert_send_packet_data: PacketDraft
  }
}

interface Kind {
  type: PacketKind
  title: string
  draft: 'send_packet_data' | 'packet_rain_data' | 'advert_send_packet_data'
  question: string
  done: string
  /** The fewest pieces. */
  least: number
}

const question = '确定发布红包信息？发布后不可修改，撤回！！'
export const kinds = {
  plain: { type: 1, title: '发红包', draft: 'send_packet_data', question, done: '红包发布成功', least: 1 },
  rain: { type: 2, title: '发布红包雨', draft: 'packet_rain_data', question, done: '红包雨发布成功', least: 1000 },
  advert: {
    type: 4,
    title: '发引流广告红包',
    draft: 'advert_send_packet_data',
    question: '确定发布引流广告红包信息？发布后不可修改，撤回！！',
    done: '红包发布成功',
    least: 1,
  },
} as const satisfies Record<string, Kind>

/** Two decimals at the most, and no zeros in front. */
export const amountText = /^(?:(?:0|[1-9]\d{0,7})(?:\.\d{0,2})?)?$/

/** The amount that so many pieces need: what stands there, or the least that they may cost, rounded up to the cent. */
export function amountFor(money: string, num: number, least: number) {
  const price = div(Math.max(0, Number(money)), num)
  return price < least ? String(div(Math.ceil(mul(mul(least, num), 100)), 100)) : money
}

/** What the server wants to know of who may open it: of a place only its own code. */
export const ruleToSend = ({ range_value, ...rule }: ReceiveRange): ReceiveRange => ({
  ...rule,
  ...(range_value && { range_value: range_value.split(',').at(-1) }),
})

type Fields = Omit<
  Parameters<typeof packetApi.createApi>[0],
  'price' | 'num' | 'type' | 'location' | 'location_area_code' | keyof ReceiveRange
>

interface Own {
  /** What this kind of packet needs besides, and what it holds. */
  checks: (draft: PacketDraft) => Check[]
  fields: (draft: PacketDraft) => Fields
}

export function usePacketForm(name: keyof typeof kinds, ask: Ask, { checks, fields }: Own) {
  const page = usePage()
  const mine = useEarnMineStore()
  const packets = usePacketStore()
  const home = useMyHomeStore()
  const kind: Kind = kinds[name]
  const draft = useDraft(kind.draft, {
    money: '',
    num: '',
    receive_rule: {},
    network_info: { title: '', network: '' },
    content: '',
    imgList: [],
  })
  const { data } = draft

  const explanation = ref({ content: '', prices: {} as Record<string, unknown> })
  const privileged = computed(hasEarningRole)
  /** For one piece, in yuan. */
  const least = computed(() =>
    Number(
      explanation.value.prices[
        name === 'rain' ? 'member_rain_price' : privileged.value ? 'member_price' : 'user_price'
      ] ?? 0,
    ),
  )

  /** What the user has typed, and what the least price has made of it: that follows the count, and the price. */
  let filled = { from: '', to: '' }
  function fillAmount() {
    const from = data.money === filled.to ? filled.from : data.money
    data.money = amountFor(from, Number(data.num), least.value)
    filled = { from, to: data.money }
  }
  // Whoever has become a member meanwhile needn't pay what only others have to.
  watch(least, (now, before) => {
    if (now < before && data.num) fillAmount()
  })

  /** They are asked once for each visit. */
  let asked = false
  /** Chosen once, until an order has been made. */
  let method = ''
  onEnter(() => {
    asked = false
    void useLocation()
  })
  onShow(async () => {
    void mine.getUserMyInfo()
    const { content, dict_data = {} } = await packets.explainConfig('red_packet_explain')
    explanation.value = { content, prices: dict_data }
  })

  async function create() {
    const { location, area_code: location_area_code } = home.address_info
    const reply = await packets.create({
      price: data.money,
      num: Number(data.num),
      type: kind.type,
      location,
      location_area_code,
      ...ruleToSend(data.receive_rule),
      ...fields(data),
    })
    if (reply.code === 200) {
      method = ''
      return reply.data
    }
    // The role that the price was for has run out meanwhile.
    if (reply.code === 600101) await mine.getUserMyInfo()
    if (reply.code !== 600101) toast(reply.message, { ms: 1000 })
    else if (name !== 'rain') toast('发布特权已失效，请重试', { ms: 1000 })
    else {
      toast('红包雨权益已失效', { ms: 1000 })
      page.later(1000, () => switchTab('packages/save-money/views/pages/tabbar/index'))
    }
    return undefined
  }

  const form = reactive({
    kind,
    data,
    privileged,
    least,
    explanation,
    agreed: false,
    /** It has been paid. */
    sent: false,
    payment: useEarningPayment({
      // One draft serves all products, an order only its own.
      from: page.query.product_id ? `packet with ${page.query.product_id}` : draft,
      create,
      paid: () => {
        draft.clear()
        form.sent = true
      },
    }),
    /** Half of it, to the cent. */
    saving: computed(() => Number(div(data.money, 2).toFixed(2))),
    setNum(num: string) {
      data.num = num
      if (num) fillAmount()
    },
    setRule(rule: ReceiveRange) {
      data.receive_rule = Object.fromEntries(Object.entries(rule).filter(([, value]) => value !== undefined))
    },
    async validateAndCreatePacket() {
      const num = Number(data.num)
      if (
        !holds(
          [add(data.money, 0) > 0, '请输入红包金额'],
          [num, '请选择红包数量'],
          [num >= kind.least, `红包雨${kind.least}个红包起发`],
          [num && div(data.money, num) >= least.value, `红包单价不能低于${least.value}元`],
          ...checks(data),
          allUploaded(data),
        ) ||
        !holds([await knownArea(), '获取位置失败'], [form.agreed, '请勾选协议'])
      )
        return
      if (!asked) {
        asked = true
        if (
          !(await ask({
            title: '温馨提示',
            content: kind.question,
            cancelText: '修改',
            mask_click: false,
          }))
        )
          return
      }
      if (method) await form.payment.pay(method)
      else form.payment.choosing = true
    },
    pay(chosen: string) {
      method = chosen
      return form.payment.pay(chosen)
    },
  })
  return form
}

export type PacketForm = ReturnType<typeof usePacketForm>

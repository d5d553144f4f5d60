// What can be done with goods that a seller keeps, what is asked before, and what is said after it.
import type { KeptProduct, MerchantProductRow } from '@/api/mall/merchant-goods'
import { isRefusal, told } from '@/infrastructure/request/failure'
import { dialog, toast, whileLoading, type DialogOptions } from '@/platform/ui'

/** Stations learn less of their goods than stores do. */
export type KeptRow = KeptProduct & Partial<MerchantProductRow>

/** What changes their place: off and on the shelf, into the recycle bin, back from there, or deleted for good. */
export type Move = 'off' | 'on' | 'recycle' | 'restore' | 'destroy'
export type Act = Move | 'more' | 'stock' | 'price' | 'reason' | 'edit' | 'preview' | 'good' | 'advertise'

const names: Record<Act, string> = {
  more: '更多',
  stock: '改库存',
  price: '改售价',
  off: '下架',
  on: '上架',
  reason: '查看原因',
  recycle: '删除',
  destroy: '删除',
  restore: '恢复',
  edit: '编辑',
  preview: '预览',
  good: '推荐',
  advertise: '去引流',
}
export const nameOf = (act: Act, row?: KeptRow) => (act === 'good' && row?.is_good ? '取消推荐' : names[act])

const fits: Partial<Record<Act, (row: KeptRow) => boolean>> = {
  off: ({ is_show, status }) => is_show === 1 && status === 1,
  on: ({ is_show, status }) => is_show === 0 && status === 1,
  reason: ({ refusal }) => Boolean(refusal) && refusal !== '1',
}
export const offersOf = (acts: readonly Act[], row: KeptRow) => acts.filter((act) => fits[act]?.(row) ?? true)

// Tabs of a list

export interface Tab {
  name: string
  type: number
  acts: readonly Act[]
  /** What can be done with several at once. */
  batch: readonly Move[]
}

type Rules = Pick<Tab, 'acts' | 'batch'>
/**
 * The server names the tabs of a store; what they offer goes by their place: on sale, off the shelf, sold out, few left,
 * under review, refused, thrown away.
 */
const storeRules: readonly Rules[] = [
  { acts: ['more', 'stock', 'price', 'off', 'on', 'edit'], batch: ['off'] },
  { acts: ['stock', 'price', 'off', 'on', 'recycle', 'edit'], batch: ['on'] },
  { acts: ['stock', 'price', 'off', 'on', 'edit'], batch: ['off'] },
  { acts: ['stock', 'price', 'off', 'recycle', 'edit'], batch: ['off', 'recycle'] },
  { acts: ['on', 'recycle', 'edit'], batch: ['recycle'] },
  { acts: ['on', 'reason', 'recycle', 'edit'], batch: ['recycle'] },
  { acts: ['restore', 'destroy'], batch: ['restore', 'destroy'] },
]
export const storeTab = (tab: Pick<Tab, 'name' | 'type'>, at: number): Tab => ({
  ...tab,
  ...(storeRules[at] ?? storeRules[4]!),
})

const stationTab = (name: string, type: number, ...more: Act[]): Tab => ({
  name,
  type,
  acts: ['off', 'on', ...more, 'edit'],
  batch: [],
})
export const stationTabs: readonly Tab[] = [
  stationTab('出售中', 1),
  stationTab('仓库中', 2, 'recycle'),
  stationTab('已售罄', 3),
  stationTab('待审核', 4, 'recycle'),
  stationTab('审核未通过', 5, 'recycle'),
  { name: '回收站', type: 6, acts: ['destroy', 'restore'], batch: [] },
]

// Questions and answers

export type Questions = Partial<Record<Move, (name: string) => DialogOptions>>

/** Before something happens to some goods, by their name in quotes, or without one to several. */
export const questions = {
  off: (name) => ({
    title: '下架选中的商品',
    content: `下架${name && `商品${name}`}后${name ? '' : '商品'}不可在前台继续售卖，是否继续?`,
  }),
  on: (name) => ({ title: '上架选中的商品', content: `上架商品${name}后可在前台继续售卖，是否继续?` }),
  recycle: (name) => ({ content: `商品${name}将被加入回收站，请问是否继续?` }),
  restore: (name) => ({ content: `商品${name}${name && '，'}将被还原，请问是否继续?` }),
  destroy: (name) => ({ content: `商品${name}将被删除，请问是否继续?` }),
} satisfies Questions

const outcomes: Partial<Record<Move, string>> = { recycle: '已加入回收站', destroy: '删除成功', restore: '恢复成功' }

/** Asks where there is something to ask, does it and says so. Tells whether it has been done. */
export async function moveGoods(
  move: Move,
  ask: Questions,
  goods: readonly KeptRow[],
  work: () => Promise<{ message: string }>,
) {
  const question = ask[move]?.(goods.length === 1 ? `"${goods[0]!.store_name}"` : '')
  if (question && !(await dialog({ title: '温馨提示', confirmText: '确认', ...question }))) return false
  try {
    const { message } = await whileLoading('请稍候', work)
    toast(outcomes[move] ?? message)
    return true
  } catch (failure) {
    // Without an answer nobody knows that it has failed.
    if (move !== 'recycle' || !isRefusal(failure)) throw failure
    toast(`${failure}, 加入回收站失败`)
    throw told(failure)
  }
}

// Pages that operators and stores design: a record from the server lists blocks, and the app draws those that it knows.
import { ref, type Ref } from 'vue'
import type { DiyBlockConfig, DiyPageDesign, MallFooterConfig } from '@/api/mall/design'
import type { Id } from '@/api/shared'
import { on } from '@/platform/events'
import { onRenewal } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useCountdown } from '@/views/page/timing'
import { joinGathering } from './gathering'

declare module '@/platform/storage' {
  interface StorageValues {
    // The mall's own tab bar in its home's design: whether it shows, and which of its entries is the cart.
    FOOTER_BAR: boolean
    FOOTER_ADDCART: number
  }
}

export type FooterBlock = DiyBlockConfig & MallFooterConfig

const cart = '/packages/mall/views/pages/order_addcart/order_addcart'

/** The blocks of a page in their order: by the texts of their keys, so that "10" comes before "9". */
export const blocksOf = ({ id, value }: Partial<Pick<DiyPageDesign, 'id' | 'value'>>): DiyBlockConfig[] =>
  value && typeof value === 'object'
    ? Object.keys(value)
        .sort()
        .map((key) => ({ ...value[key]!, did: id }))
    : []

/** The tab bar is no block of the mall's home: it is taken out and kept. */
export function takeFooter(blocks: DiyBlockConfig[]) {
  const isFooter = (block: DiyBlockConfig): block is FooterBlock => block.name === 'pageFoot'
  const footers = blocks.filter(isFooter)
  for (const { status, menuList = [] } of footers) {
    storage.set('FOOTER_BAR', Boolean(status?.status))
    const at = menuList.findLastIndex(({ link }) => link === cart)
    if (at >= 0) storage.set('FOOTER_ADDCART', at)
  }
  return {
    footer: footers.findLast(({ status }) => status?.status),
    blocks: blocks.filter((block) => !isFooter(block)),
  }
}

/** What every component of a block is given. `merId` is the store whose page it stands on. */
export interface BlockProps {
  dataConfig: DiyBlockConfig
  merId?: Id
}

/** How the requests of a block name it. */
export const blockKey = ({ dataConfig: { did, timestamp }, merId = '' }: BlockProps) => ({
  diy_id: did ?? 0,
  unique: timestamp,
  mer_id: merId,
})

export const colourOf = (setting: { color?: { item: string }[] } | undefined) => setting?.color?.[0]?.item || undefined

/** Lengths of a design are half the app's units. */
export const lengthOf = (setting: { val?: number } | undefined) =>
  `calc(${2 * (Number(setting?.val) || 0)} * var(--rpx))`

/**
 * What a block shows. Nothing when it can't be had: a page does without one of its blocks. What holds only `until` some moment, in ms,
 * is asked for anew after it.
 */
export function useBlockData<Data>(ask: () => Promise<{ data: Data }>, until?: (data: Data) => number | undefined) {
  const data = ref() as Ref<Data | undefined>
  const due = ref<number>()
  const hasCome = ref(false)
  joinGathering(() => hasCome.value)
  async function load() {
    const reply = await ask().catch(() => undefined)
    hasCome.value = true
    if (reply) data.value = reply.data
    const end = data.value && until?.(data.value)
    // The phone's clock may be ahead of the server's: then the same comes once more.
    due.value = end && Math.max(end, Date.now() + 30_000)
  }
  void load()
  on('user-came', load)
  onRenewal(load)
  if (until) useCountdown(due, load)
  return data
}

/** A short list several times over, so that what turns by itself doesn't repeat at each turn; in pages of three. */
export function turning<Item>(list: readonly Item[], enough: number, times: number) {
  const items = list.length < enough ? Array.from({ length: times }, () => list).flat() : list
  const pages = Array.from({ length: Math.ceil(items.length / 3) }, (_, at) => items.slice(at * 3, at * 3 + 3))
  return { items, pages }
}

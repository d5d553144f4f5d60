// The back offices that an account works in, and what each offers.
import type { Component } from 'vue'
import Award from '~icons/fluent-emoji-flat/trophy'
import Customers from '~icons/fluent-emoji-flat/busts-in-silhouette'
import Finance from '~icons/fluent-emoji-flat/money-bag'
import Goods from '~icons/fluent-emoji-flat/package'
import Info from '~icons/fluent-emoji-flat/convenience-store'
import Orders from '~icons/fluent-emoji-flat/clipboard'
import Pickup from '~icons/fluent-emoji-flat/admission-tickets'
import Poster from '~icons/fluent-emoji-flat/framed-picture'
import Service from '~icons/fluent-emoji-flat/headphone'
import type { MerchantServiceEntry, ServedStore } from '@/api/mall/merchant'
import type { PageRoute } from '@/app/page-table'
import type { QueryRecord } from '@/platform/pages'
import type { OfficeEntry } from '../../../components/office-menu.vue'

export type Office = MerchantServiceEntry & { merchant: ServedStore }

export const officesIn = (entries: readonly MerchantServiceEntry[]) =>
  entries.filter((entry): entry is Office => Boolean(entry.merchant))

/** Which one opens first. `is_sys` is 0 from most entries, 1 for the mall's own office. */
export function firstOffice(entries: readonly Office[], is_sys: string | undefined) {
  const wanted =
    is_sys === '0' ? undefined : entries.find(({ merchant }) => Boolean(merchant.mer_id) !== Boolean(is_sys))
  return wanted ?? entries[0]
}

export const isPlatform = ({ merchant, mer_id }: Office) => !merchant.mer_id && !mer_id

export interface OfficeTile extends OfficeEntry {
  /** The server or the account's state has a say first. */
  kind?: 'customer' | 'goodsadmin'
}

/** The mall itself has nothing but its customer service. */
export function tilesOf(entry: Office): OfficeTile[] {
  const {
    mer_id = 0,
    uid,
    merchant: { mer_name, is_authorization_share_benefit: authorization },
  } = entry
  const service: OfficeTile = {
    title: '客服记录',
    about: '回复买家的咨询',
    icon: Service,
    kind: 'customer',
    route: 'packages/mall/views/pages/chat/customer_list/index',
    query: { type: 1, mer_id },
  }
  if (isPlatform(entry)) return [service]

  const tile = (title: string, about: string, icon: Component, path: string, query: QueryRecord = {}): OfficeTile => ({
    title,
    about,
    icon,
    route: `packages/mall/views/pages/${path}/index` as PageRoute,
    query: { mer_id, ...query },
  })
  return [
    tile('商户信息管理', '资料、分账与营销配置', Info, 'product/commercial_tenant'),
    ...(entry.customer ? [tile('订单管理', '发货、改价与售后', Orders, 'admin/order')] : []),
    ...(entry.is_verify ? [tile('订单核销', '扫码核销到店订单', Pickup, 'admin/order_cancellation')] : []),
    ...(entry.is_goods
      ? [
          {
            ...tile('商品管理', '上架、库存与价格', Goods, 'product', { authorization, flag: 1 }),
            kind: 'goodsadmin' as const,
          },
        ]
      : []),
    service,
    tile('海报管理', '把店铺分享给更多人', Poster, 'admin/store_spread_code', { mer_name }),
    tile('财务管理', '账单与结算', Finance, 'finance'),
    tile('用户管理', '来过店里的人', Customers, 'userManage', { uid, authorization }),
    ...(authorization === 1 ? [tile('店铺奖励配置', '奖励分配与统计', Award, 'award')] : []),
  ]
}

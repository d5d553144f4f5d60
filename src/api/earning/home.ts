// The earning tab: its map, gold coins, prompts, and the channel through which a mini program takes a payment.
import { EarnHttp } from '@/infrastructure/request/content'
import type { AreaQuery, EarnPerson } from './shared'
import type { CoinTask } from './task-center'
import type { WelfarePost } from '../mall/stations'
import type { Amount, Id, PagedList, PageQuery } from '../shared'

const { get, ask } = EarnHttp

/** A red packet on the map. Those of members lie at a place, the others float. */
export interface MapPacket {
  rpk_id: number
  user_id: number
  avatar: string
  nickname: string
  /** Longitude and latitude, joined by a comma. */
  location?: string
  member_level?: number
}

export interface MapTask extends EarnPerson {
  task?: {
    id: number
    unit_price: Amount
    category_title: string
    task_num: number
    role: number[]
  }
}

export type MapPostStation = Pick<
  WelfarePost,
  'id' | 'mer_id' | 'name' | 'logo' | 'address' | 'location' | 'open_day' | 'open_time'
>

export interface HomepageInfo {
  user?: { gold: number; star?: number }
  red_packet: MapPacket[]
  member_red_packet: MapPacket[]
  welfare_post: MapPostStation[]
  reward_task: MapTask[]
  landlord: {
    /** 1: the district has one. */
    status: number
    area_code: string
    user: { avatar: string; nickname: string }
  }
}

export interface NearbyFriend {
  id: number
  avatar: string
  /** Longitude and latitude, joined by a comma. */
  location: string
  video_id?: number
}

export interface GoldRow {
  /** 1 income. */
  type: number
  remark: string
  num: number
  created_at: string
}

export interface GoldList extends PagedList<GoldRow> {
  gold_num: number
  gold_text: { title: string; content: string }
}

export type LuckyStarTask = Pick<CoinTask, 'icon' | 'title' | 'desc' | 'is_finish' | 'jump_url'>

export interface EarnActivityPrompt {
  is_popup: boolean
  activity: { icon: string; content: string; images: string[] }
}

export interface PayChannel {
  /** Names the mini program that takes the payment. */
  mini_appid?: string
}

export const moneyHomeApi = {
  moneyHomepageApi: get<HomepageInfo, AreaQuery>('money/homepage'),
  nearbyUserLocationApi: get<{ make_friend: NearbyFriend[] }, { location: string }>('money/nearbyUserLocation'),
  goldListApi: get<GoldList, PageQuery>('gold/list'),
  taskCenterLuckyStarListApi: get<LuckyStarTask[]>('task/center/luckyStarList'),
  activityApi: get<EarnActivityPrompt, { activity_tag: 'invite_new_register' }>('activity/prompt'),
  getOrderPayChannelApi: ask<PayChannel, { order_id: Id; pay_type: string }>('pay/getOrderPayChannel'),
}

// Team rooms: seven seats each, taken with the points that somebody has gathered at a store.
import { at } from '@/infrastructure/request/catalogue'
import { MallHttp } from '@/infrastructure/request/mall'
import type { MallList, Paging } from './shared'
import type { Amount, Id } from '../shared'

const { get, post } = MallHttp

export interface MerchantRoomType {
  mer_room_id: number
  name: string
  /** Points that one seat costs. */
  integral: Amount
  /** With no room yet, joining makes the first. */
  team_num: number
  join_team: boolean
}

/** The user's points at a store: earned by buying there, and by leaving a full room as its owner. */
export interface StorePoints {
  order_integral: Amount
  out_integral: Amount
}

export interface MerchantRooms extends StorePoints {
  team: MerchantRoomType[]
  user_integral: Amount
  total_integral: Amount
}

/** Joins a store's rooms by itself as points come in. */
export interface AutoTeam {
  id: number
  /** 1 running, 2 ended. */
  status: 0 | 1 | 2
  mer_room_id: number
  integral: Amount
  /** Joins asked for, 0 for no limit, and made so far. */
  auto_num?: number
  join_num?: number
}

export interface MerchantRoomRow extends StorePoints {
  mer_id: number
  mer_name: string
  mer_avatar: string
  /** Room types of the store. */
  count: number
  team: MerchantRoomType[]
  setup_auto_team: { auto_team?: Pick<AutoTeam, 'status'> }
}

/** Something that the user should be told, until `roomPromptApi` says that it has been read. */
export interface RoomPrompt {
  is_prompt: boolean
  prompt_msg: string
}

export interface ExplosiveRoom {
  room_id: number
  integral: Amount
  /** The number that people read. */
  room_code: string
  start_time: string
  end_time: string
  /** 1 in progress, 2 completed. */
  status?: 0 | 1 | 2
  /** The owner's. */
  nickname: string
}

export interface RoomSeat {
  /** 1 to 7. */
  location: number
  uid: number
  user_code: string
  avatar: string
  nickname: string
  /** The number that the user goes by. */
  unique_tag: string
  card_num?: number
  phone: string
  create_time: string
}

export interface RoomGroup extends StorePoints {
  mer_id: number
  mer_name: string
  /** Rooms at the store; `room` has the first of them. */
  count: number
  room: ExplosiveRoom[]
}

/** What somebody got when their rooms were full and split. */
export interface RoomSplitRecord {
  unique_tag: string
  reward: { room_id: number; room_code: string; create_time: string; times: number; price: Amount }[]
}

export type RoomStatus = 1 | 2
type OfStatus = Paging & { status: RoomStatus }

export const getMerchantRoomListApi = get<MerchantRooms, { mer_id: Id }>('explosive/merchantRoom/list')
export const getRoomTeamListApi = get<
  MallList<MerchantRoomRow> & { out_prompt?: RoomPrompt & { merchant: string[] } },
  Paging
>('explosive/room/teamList')
export const createJoinRoomApi = post<{ room_id: number }, { mer_room_id: Id }>('explosive/userRoom/createJoin')
export const getAutoTeamDetailApi = get<{ auto_team?: AutoTeam }, { mer_id: Id }>('explosive/autoTeam/detail')
/** Without `auto_num` there is no limit. */
export const setupAutoTeamApi = post<null, { mer_room_id: Id; auto_num?: Id }>('explosive/autoTeam/setup')
export const updateAutoTeamApi = post<null, { id: Id; status: 1 | 2 }>('explosive/autoTeam/updateStatus')

export const getRoomSeatsApi = get<{ room: Omit<ExplosiveRoom, 'room_id'>; users: RoomSeat[] }, { room_id: Id }>(
  'explosive/userRoom/users',
)
/** The user's rooms, by store, or of one type. */
export const getMyRoomsApi = get<MallList<RoomGroup>, OfStatus>('explosive/room/pageList')
export const getMoreRoomsApi = get<{ list: ExplosiveRoom[] }, OfStatus & { mer_id: Id }>('explosive/room/more')
export const getTypeRoomsApi = get<MallList<ExplosiveRoom>, OfStatus & { mer_room_id: Id }>(
  'explosive/merchantRoom/team',
)

export const getRoomRewardsApi = get<MallList<RoomSplitRecord> & { prompt?: RoomPrompt }, Paging & { mer_room_id: Id }>(
  'explosive/room/RewardList',
)
/** Says that the notice about exits or about rewards has been read. */
export const roomPromptApi = post<null, { type: 'out' | 'reward' }>('explosive/room/prompt')

interface PointsLogEntry {
  id: number
  /** The day that it belongs to. */
  date: string
  title: string
  create_time: string
  integral: Amount
  /** Number of the room or of the order; empty for gifts. */
  sn: string
}

export interface StorePointsLogEntry extends PointsLogEntry {
  /** "out": points of full rooms, else those earned by buying. */
  integral_type: string
  link_table?: 'explosive_room' | 'store_order_product'
  price?: Amount
}

type AfterEntry = { last_id: number; limit: number }
const pointsLog = (kind: 'expIncomeList' | 'expOutList') => (merchantId: Id, query: AfterEntry) =>
  get<{ list: StorePointsLogEntry[] }, AfterEntry>(at`explosive/integralLog/${kind}/${merchantId}`)(query)
export const getStorePointsGainedApi = pointsLog('expIncomeList')
export const getStorePointsSpentApi = pointsLog('expOutList')

/** Exchange points that came in from a room, or were spent on an order. */
export interface ExchangePointsLogEntry extends PointsLogEntry {
  /** Where they came from. */
  remark: string
  mer_name: string
}

/** `super_integral`: what there is now. */
type ExchangePointsLog = { list: ExchangePointsLogEntry[]; super_integral?: Amount }
export const getExchangePointsGainedApi = get<ExchangePointsLog, AfterEntry>('explosive/integralLog/superIncomeList')
export const getExchangePointsSpentApi = get<ExchangePointsLog, AfterEntry>('explosive/integralLog/superOutlayList')

// What the treasure hunt tells: treasures, competitions, maps, rankings.
import type { Amount, Degrees, Id } from '../shared'

export interface InCity {
  city_code: string
}
export interface Player {
  user_name: string
  avatar: string
}

// Treasures

export type TreasureType = 'entity' | 'coupon' | 'voucher' | 'red_packet'
export type SponsorKind = 'personal' | 'merchant'

/** What a sponsor gives away. */
export interface Treasure {
  id: number
  cate: SponsorKind
  type: TreasureType
  name: string
  describe: string
  unit_price: Amount
  /** Pieces made, and pieces left. */
  amount: number
  stock: number
  /** How to redeem it. */
  remark: string
  /** Of a coupon, from `full` yuan on: 1 that much less, 2 so many tenths of the price. */
  discount: { type: 1 | 2; full: Amount; discount: Amount }[]
  /** 0 under review, 1 approved, 2 refused. */
  status: 0 | 1 | 2
  reason?: string
  created_at: string
}

export interface Shop {
  mer_name: string
  mer_address: string
  long: Degrees
  lat: Degrees
}

/** A treasure that a player has won. */
export interface WinTreasure {
  id: number
  /** From a box, or as the prize of a competition. */
  type: 'treasure' | 'game'
  win_treasure_type: TreasureType
  treasure: { name: string; unit_price?: Amount }
  win_treasure_sponsor?: { cate: SponsorKind; user?: Player; merchant?: Shop; activity: { name: string } }
  game?: { merchant: Shop; activity: { name: string } }
  /** 0 to be redeemed, 1 received, 2 used, 3 expired. */
  status: 0 | 1 | 2 | 3
  created_at: string
  write_off_at: string
  failure_at: string
  /** The code to redeem it with, when asked for. */
  qrcode_url?: string
  /** The winner, for the shop that redeems it. */
  user?: Player
}

// Sponsors

export type TreasureTaskTag = 'location-sign' | 'watch-video' | 'reach-store-card'

/** What a player has to do for a box. */
export interface TreasureTask {
  task_name: string
  task_tag: TreasureTaskTag
  video_url?: string
  task_addr?: string
  /** Longitude and latitude, joined by a comma. */
  location?: string
  verify_user_name?: string
  verify_user_mobile?: string
}

export interface TreasureSponsor {
  id: number
  cate: SponsorKind
  merchant?: { mer_name: string }
  treasure: Pick<Treasure, 'type'>
  sum_value: Amount
  treasure_amount: number
  /** Not found yet. */
  treasure_stock?: number
  address: string
  created_at: string
}

export interface SponsorAward {
  user: Player
  created_at: string
}

/** A prize that was redeemed at the sponsor's. */
export interface SponsorAwardVerify {
  award: SponsorAward & { treasure: Pick<Treasure, 'type' | 'name'> }
  created_at: string
}

// Activities and competitions

/** 0 not started, 1 running, 2 over. */
export type Stage = 0 | 1 | 2

interface Activity extends InCity {
  id: number
  name: string
  image: string
  apply_num: number
}

export interface TreasureActivity extends Activity {
  treasure_num: number
  is_apply: boolean
}

/** It can be signed up for in advance. */
export interface ComingActivity extends Activity {
  /** 0 for no limit. */
  total_apply_num: number
  is_apply: boolean
}

export interface AppliedActivity extends Activity {
  city_name: string
  status: Stage
}

export interface ActivityCity extends InCity {
  city_name: string
  image: string
  make_time: string
  start_time: string
}

export interface GameType {
  activity_id: number
  activity_name: string
}

interface Game {
  id: number
  name: string
  mer_name: string
  mer_avatar: string
  status: Stage
}

export interface GameCard extends Game {
  /** Sizes of its groups, 0 for no limit. */
  num_group: number[]
}

/** The user's part in a competition. */
interface Joined extends GameType, InCity {
  is_apply: boolean
  /** The user's group can play now. */
  is_hunt: boolean
  /** Its size, 0 for no limit. */
  apply_group_num: number
}

export interface TreasureGame extends GameCard, Joined {
  reward_treasure: string
  apply_num?: number
}

/** A competition with its groups. */
export interface GameGroupInfo extends Game, Joined {
  num_group: { num: number; apply_num: number; is_apply: boolean }[]
}

export interface GameGroupSetting {
  /** Players in a group, 0 for no limit. */
  num: number
  reward: { position: number; treasure_id: Id; treasure_name: string }[]
  /** Ranked by 1 the number, 2 the value of the treasures; the least of it that counts follows. */
  rank_type: 1 | 2
  rank_min_num?: Amount
  rank_min_price?: Amount
  people_min_num: Amount
}

export interface GameGroupOption {
  num: number
  name: string
  /** The most places with a prize, 0 for no limit. */
  rank_num: number
}

export interface GameRank {
  game_end_time: string
  status: Stage
  rank_type: 1 | 2
  /** The least that puts a player on the list. */
  rank_amount: Amount
  reward_treasure: string
  rank_list: { avatar: string; nickname: string; rank_amount: Amount }[]
}

// The player's map

export interface RoadmapShop {
  id: number
  /** Below 2 still to be hunted. */
  status: number
  cate: SponsorKind
  merchant?: { mer_name: string }
  user?: { nickname: string }
}

export interface RoadmapTreasure {
  id: number
  /** 1 closed. */
  status: number
  /** 1: a task for it is running. */
  task_status: number
}

export interface BoxTaskInfo {
  task_user: {
    id: number
    task_data: TreasureTask[]
    /** 1 done, 2 to do. */
    verify_code: Partial<Record<TreasureTaskTag, { status: 1 | 2 }>>
  }
  roadmapTreasureInfo: { sponsor: { merchant?: Pick<Shop, 'mer_name' | 'mer_address'> } }
}

// Rankings and their prizes

/** The places that are taken, in order, and how many there are. */
export interface RankBoard<Row> {
  list: Row[]
  num?: number
}

export type BoardKind = SponsorKind | 'hunt'
export type RankPeriod = 'day' | 'week' | 'month' | 'year'

export interface LeaderboardRow {
  id: number
  treasure_value: Amount
  /** Time on the board. */
  rank_seconds: number
  merchant?: { mer_name: string; mer_avatar: string; nickname: string }
  user?: { nickname: string; avatar: string }
}

export type TreasureRankRow = Pick<Treasure, 'id' | 'name' | 'describe'> &
  Partial<Pick<Treasure, 'unit_price' | 'amount' | 'stock'>> & { user: { avatar: string } }

export interface RankingAward {
  id: number
  award_type: 'entity' | 'ticket' | 'red_packet'
  award_value: Amount
  award_count: number
  ext: { desc: string; item: string }
  /** 0 to be claimed, 1 not issued yet, 2 issued, 3 expired. */
  status: 0 | 1 | 2 | 3
  created_at: string
  issued_at: string
  failure_at: string
}

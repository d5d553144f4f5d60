// The treasure hunt: boxes on a map of shops, the competitions around it, and the sponsors who fill the boxes.
import { at } from '@/infrastructure/request/catalogue'
import { EarnHttp } from '@/infrastructure/request/content'
import type { Explanation, Price } from './earn-shared'
import type { Id, PagedList, PageQuery } from './shared'

const { get, post, delete: remove } = EarnHttp

interface Page { page: number, page_size: number }
interface ById { id: Id }
interface InCity { city_code: string }
interface User { user_name: string, avatar: string }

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
  unit_price: Price
  /** Pieces made, and pieces left. */
  amount: number
  stock: number
  /** How to redeem it. */
  remark: string
  /** Of a coupon, from `full` yuan on: 1 that much less, 2 so many tenths of the price. */
  discount: { type: 1 | 2, full: Price, discount: Price }[]
  /** 0 under review, 1 approved, 2 refused. */
  status: 0 | 1 | 2
  reason?: string
  created_at: string
}

type NewTreasure = Pick<Treasure, 'cate' | 'type' | 'name'> & Partial<Pick<Treasure, 'describe' | 'remark' | 'discount'>>
  & { unit_price: Price, amount: Price }

interface Shop { mer_name: string, mer_address: string, long: Price, lat: Price }

/** A treasure that a player has won. */
export interface WinTreasure {
  id: number
  /** From a box, or as the prize of a competition. */
  type: 'treasure' | 'game'
  win_treasure_type: TreasureType
  treasure: Pick<Treasure, 'name' | 'unit_price'>
  win_treasure_sponsor?: { cate: SponsorKind, user?: User, merchant?: Shop, activity: { name: string } }
  game?: { merchant: Shop, activity: { name: string } }
  /** 0 to be redeemed, 1 received, 2 used, 3 expired. */
  status: 0 | 1 | 2 | 3
  created_at: string
  write_off_at: string
  failure_at: string
  /** The code to redeem it with, when asked for. */
  qrcode_url?: string
  /** The winner, for the shop that redeems it. */
  user?: User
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

interface Placement extends InCity {
  cate: SponsorKind
  mer_id?: Id
  activity_id: Id
  treasure_set_id: Id
  treasure_amount: Price
  address: string
  /** Longitude and latitude, joined by a comma. */
  location: string
  // Who may find it: 0 for anyone, and the distance in metres
  sex: 0 | 1 | 2
  age: 0 | 1 | 2 | 3
  distance: number
  /** 2: nothing has to be done for it. */
  is_task: 1 | 2
  task_data: TreasureTask[]
}

export interface TreasureSponsor {
  id: number
  cate: SponsorKind
  merchant?: { mer_name: string }
  treasure: Pick<Treasure, 'type'>
  sum_value: Price
  treasure_amount: number
  /** Not found yet. */
  treasure_stock: number
  address: string
  created_at: string
}

export interface SponsorAward {
  user: User
  created_at: string
}

/** A prize that was redeemed at the sponsor's. */
export interface SponsorAwardVerify {
  award: SponsorAward & { treasure: Pick<Treasure, 'type' | 'name'> }
  created_at: string
}

// Activities and competitions

/** 0 not started, 1 running, 2 over. */
type Stage = 0 | 1 | 2

export interface TreasureActivity extends InCity {
  id: number
  name: string
  image: string
  treasure_num: number
  apply_num: number
  /** 0 for no limit. */
  total_apply_num: number
  is_apply: boolean
}

export interface AppliedActivity extends TreasureActivity {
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

interface Game extends GameType, InCity {
  id: number
  name: string
  mer_name: string
  mer_avatar: string
  status: Stage
  /** The user's group can play now. */
  is_hunt: boolean
  /** Size of the user's group, 0 for no limit. */
  apply_group_num: number
}

export interface TreasureGame extends Game {
  /** Sizes of its groups, 0 for no limit. */
  num_group: number[]
  reward_treasure: string
  apply_num: number
  is_apply: boolean
}

/** A competition with its groups and the user's part in them. */
export interface GameGroupInfo extends Game {
  is_apply: boolean
  num_group: { num: number, apply_num: number, is_apply: boolean }[]
}

export interface GameGroupSetting {
  /** Players in a group, 0 for no limit. */
  num: number
  reward: { position: number, treasure_id: Id, treasure_name: string }[]
  /** Ranked by 1 the number, 2 the value of the treasures; the least of it that counts follows. */
  rank_type: 1 | 2
  rank_min_num?: Price
  rank_min_price?: Price
  people_min_num: Price
}

interface NewGame extends InCity {
  mer_id: Id
  activity_id: Id
  name: string
  /** How many days it runs. */
  week_day: Price
  group: GameGroupSetting[]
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
  rank_amount: Price
  reward_treasure: string
  rank_list: { avatar: string, nickname: string, rank_amount: Price }[]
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

interface Where extends InCity { activity_id: Id, long: Price, lat: Price }
interface OfBox { roadmap_treasure_id: Id }
interface OfTask extends OfBox { task_tag: TreasureTaskTag }

// Rankings and their prizes

/** The places that are taken, in order, and how many there are. */
export interface RankBoard<Row> {
  list?: Row[]
  num?: number
}

export type BoardKind = SponsorKind | 'hunt'
export type RankPeriod = 'day' | 'week' | 'month' | 'year'

export interface LeaderboardRow {
  id: number
  treasure_value: Price
  /** Time on the board. */
  rank_seconds: number
  merchant?: { mer_name: string, mer_avatar: string, nickname: string }
  user?: { nickname: string, avatar: string }
}

export type TreasureRankRow = Pick<Treasure, 'id' | 'name' | 'describe' | 'unit_price' | 'amount' | 'stock'> & { user: { avatar: string } }

export interface RankingAward {
  id: number
  award_type: 'entity' | 'ticket' | 'red_packet'
  award_value: Price
  award_count: number
  ext: { desc: string, item: string }
  /** 0 to be claimed, 1 not issued yet, 2 issued, 3 expired. */
  status: 0 | 1 | 2 | 3
  created_at: string
  issued_at: string
  failure_at: string
}

interface AwardClaim {
  award_id: Id
  shipping_info: Record<
    'shipping_name' | 'shipping_phone' | 'shipping_province' | 'shipping_city' | 'shipping_district' | 'shipping_address', string>
}

/** The kinds of activity in a city, which pages ask for under two names. */
const getActivityApi = get<GameType[], InCity>('hunt/game/activity')

export const huntApi = {
  // Treasures, and redeeming them
  treasureMyListApi: get<PagedList<WinTreasure>, Page & { status: '' | WinTreasure['status'] }>('hunt/treasure/myList'),
  getQrCodeApi: get<WinTreasure, ById>('hunt/treasure/getQrCode'),
  getChargeOffInfoApi: get<WinTreasure, { verify_code: string }>('hunt/treasure/getChargeOffInfo'),
  chargeOffApi: post<null, { verify_code: string }>('hunt/treasure/chargeOff'),
  getTreasureTypesApi: get<{ type: TreasureType, name: string }[]>('hunt/treasure/getTreasureType'),
  /** A red packet has to be paid: then there is an order. */
  addTreasureApi: post<{ order_id?: number }, NewTreasure>('hunt/treasure/addTreasure'),
  increaseStockApi: post<{ order_id?: number }, ById & { stock: Price }>('hunt/treasure/increaseStock'),
  listApi: get<PagedList<Treasure>, Page & { status: '' | Treasure['status'] }>('hunt/treasure/list'),
  detailApi: get<Treasure, Id>((id) => at`hunt/treasure/details?id=${id}`),
  delTreasureSetApi: remove<null, ById>('hunt/treasure/del'),

  // Sponsors
  sponsorListApi: get<PagedList<TreasureSponsor>, Page>('hunt/sponsor/list'),
  getSponsorAwardListApi: get<PagedList<SponsorAward>, Page & { win_sponsor_id: Id }>('hunt/sponsor/getSponsorAwardList'),
  getSponsorAwardVerifyListApi:
    get<PagedList<SponsorAwardVerify>, Page & { win_sponsor_id?: Id }>('hunt/sponsor/getSponsorAwardVerifyList'),
  addSponsorApi: post<unknown, Placement>('hunt/sponsor/addSponsor'),
  sponsorDeleteApi: remove<null, { sponsor_id: Id }>('hunt/sponsor/del'),
  getSponsorQrCodeApi: get<{ qrcode_url: string }>('hunt/sponsor/getSponsorQrCode'),
  existsTreasureApi: post<{ exists: boolean }>('hunt/sponsor/existsTreasure'),
  getMerListApi: get<{ mer_id: number, mer_name: string }[]>('hunt/sponsor/getMerList'),
  getSponsorTreasureListApi:
    get<PagedList<Pick<Treasure, 'id' | 'name' | 'stock'>>, Page & { name?: string, type?: TreasureType }>('hunt/sponsor/getSponsorTreasureList'),
  getActivityListApi: get<PagedList<{ id: number, name: string }>, Page & InCity & { name?: string }>('hunt/activity/sponsorActivityList'),

  // Activities and competitions
  getActivityHomePageApi: get<PagedList<TreasureActivity>, PageQuery & InCity>('hunt/activity/homepage'),
  getActivityCityApi: get<PagedList<ActivityCity>, PageQuery & InCity & { status: Id }>('hunt/activity/city'),
  getPreActivityCityApi: get<{ city_name: string, list: TreasureActivity[] }, InCity>('hunt/activity/cityList'),
  getActivityApi,
  getGameTypeApi: getActivityApi,
  getActivityTypeApi: get<unknown>('hunt/game/activityType?'),
  getGameListApi:
    get<PagedList<TreasureGame>, PageQuery & InCity & ({ activity_id: Id } | { type_id: Id })>('hunt/game/list'),
  /** `status`: -1 for any. */
  gameListsApi: get<PagedList<TreasureGame>, PageQuery & InCity & { activity_id: Id, status?: -1 | Stage }>('hunt/game/gameList'),
  getGameGroupApi: get<GameGroupInfo, { game_id: Id }>('hunt/game/getGameGroup'),
  activityApplyApi: post<unknown, ById>('hunt/apply/activity'),
  gameApplyApi: post<{ is_hunt: boolean }, ById & { num: number }>('hunt/apply/game'),
  myActivityApi: get<PagedList<AppliedActivity>, PageQuery & { status: -1 | Stage }>('hunt/apply/myActivity'),
  applyMyGameApi: get<PagedList<TreasureGame>, PageQuery & { status: -1 | Stage }>('hunt/apply/myGame'),
  getGameRankApi: get<GameRank, ById & { num: Id }>('hunt/game/rank'),

  // Running a competition
  getGameMumberApi: get<GameGroupOption[]>('hunt/game/number'),
  getGameMyAddGameApi: post<unknown, NewGame>('hunt/game/addGame'),
  getGameMyListApi: get<PagedList<TreasureGame>, Page>('hunt/game/adminMyList'),
  getGameDetailsApi:
    get<Pick<NewGame, 'name' | 'week_day' | 'group'> & { activity_name: string }, { game_id: Id }>('hunt/game/details'),
  DeleteGameApi: remove<null, { game_id: Id }>('hunt/game/delete'),

  // The player's map
  getUserRoadmapApi: get<RoadmapShop[], Where>('hunt/roadmap/getUserRoadmap'),
  getUserRoadmapHistoryApi: get<PagedList<RoadmapShop>, Where & Page>('hunt/roadmap/getUserRoadmapHistory'),
  getTreasureTotalApi:
    get<{ sumTreasure: number, countUserTreasure: number }, InCity & { activity_id: Id }>('hunt/roadmap/getTreasureTotal'),
  getRoadmapTreasureApi: get<RoadmapTreasure[], { roadmap_id: Id }>('hunt/roadmap/getRoadmapTreasure'),
  /** Rejects with code 8111 while a task for another box is running. */
  openTreasureApi: post<{ is_win: 0 | 1, is_task: 1 | 2 }, OfBox>('hunt/roadmap/openTreasure'),
  getUserTaskApi: get<BoxTaskInfo, OfBox>('hunt/roadmap/getUserTask'),
  /** The position is empty where the task needs none. */
  obtainThePasswordApi: post<{ verify_code: string }, OfTask & { u_long: string, u_lat: string }>('hunt/roadmap/obtainThePassword'),
  submitTaskApi: post<unknown, OfTask & { verify_code: string }>('hunt/roadmap/submitTask'),
  getReachStoreCardVerifyCodeApi:
    post<{ command: { verify_code: string } }, { verify_code: string, user_task_id: Id }>('hunt/userTask/getReachStoreCardVerifyCode'),
  getTreasureInfoApi: post<unknown, OfBox>('hunt/roadmap/getTreasureInfo'),
  extractTreasureApi: post<{ type: TreasureType | 'empty' }, OfBox>('hunt/roadmap/extractTreasure'),
  cancelUserTaskApi: post<null, OfBox>('hunt/roadmap/cancelUserTask'),

  // Rankings, prizes, texts
  getLeaderboardApi: get<RankBoard<LeaderboardRow>, { type: BoardKind, rank_type: RankPeriod }>('hunt/rank/leaderboard'),
  getRankTreasureApi: get<RankBoard<TreasureRankRow>>('hunt/rank/treasure'),
  /** `date`: a year, or year and month; `week`: 1 to 5. */
  getArchivedApi:
    get<(LeaderboardRow & { type: BoardKind })[], { type: BoardKind, rank_type: RankPeriod, date: string, week: number }>('hunt/rank/archived'),
  getAwardListApi:
    get<PagedList<RankingAward>, { page: number, limit: number, status?: RankingAward['status'] }>('hunt/ranking/award/list'),
  getAwardDetailApi: get<RankingAward, { award_id: Id }>('hunt/ranking/award/getAwardDetail'),
  /** Not empty when the claim was accepted. */
  submitReceiveAwardApi: post<unknown, AwardClaim>('hunt/ranking/award/claimEntity'),
  getExplainApi: get<Explanation, { id?: Id, tag: 'treasure_explain' | 'treasure_activity' }>('knowledge/explain'),
}

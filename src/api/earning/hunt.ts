// The treasure hunt: boxes on a map of shops, the competitions around it, and the sponsors who fill the boxes.
import { at } from '@/infrastructure/request/catalogue'
import { EarnHttp } from '@/infrastructure/request/content'
import type { EarningOrder, Explanation } from './shared'
import type {
  ActivityCity,
  AppliedActivity,
  BoardKind,
  BoxTaskInfo,
  ComingActivity,
  GameCard,
  GameGroupInfo,
  GameGroupOption,
  GameGroupSetting,
  GameRank,
  GameType,
  InCity,
  LeaderboardRow,
  RankBoard,
  RankingAward,
  RankPeriod,
  RoadmapShop,
  RoadmapTreasure,
  SponsorAward,
  SponsorAwardVerify,
  SponsorKind,
  Stage,
  Treasure,
  TreasureActivity,
  TreasureGame,
  TreasureRankRow,
  TreasureSponsor,
  TreasureTask,
  TreasureTaskTag,
  TreasureType,
  WinTreasure,
} from './hunt-records'
import type { Amount, Degrees, Id, PagedList, PageQuery, SizedPage } from '../shared'

/**
 * `delete` is a reserved word and can't name a variable, so the method is called `remove` here.
 */
const { get, ask, post, delete: remove } = EarnHttp

/**
 * One shape for several kinds of id: a treasure in `increaseStockApi`, an activity in
 * `activityApplyApi`, a competition in `gameApplyApi`. The compiler can't tell them apart, so it
 * accepts an id of the wrong kind.
 */
interface ById {
  id: Id
}

/**
 * Built from `Treasure`, so renaming a picked field there causes a compile error here. `id`,
 * `stock`, `status` and `created_at` are not among the fields a caller sends, and `amount` is
 * declared anew as `Amount` where `Treasure` has a plain number.
 */
type NewTreasure = Pick<Treasure, 'cate' | 'type' | 'name'> &
  Partial<Pick<Treasure, 'describe' | 'remark' | 'discount'>> & { unit_price: Amount; amount: Amount }

/**
 * The compiler doesn't tie related fields to each other: `mer_id` stays optional when `cate` is
 * 'merchant', and `task_data` may be filled when `is_task` is 2. The caller has to keep such pairs
 * consistent.
 */
interface Placement extends InCity {
  cate: SponsorKind
  mer_id?: Id
  activity_id: Id
  activity_name: string
  /** The same twice. */
  treasure_id: Id
  treasure_set_id: Id
  treasure_name: string
  treasure_amount: Amount
  address: string
  /** Longitude and latitude, joined by a comma; empty with an address that was typed by hand. */
  location: string
  /**
   * Longitude and latitude once more, as two separate texts. Both are required, also for an
   * address typed by hand, when `location` is empty.
   */
  long: string
  lat: string
  // Who may find it: 0 for anyone, and the distance in metres
  sex: 0 | 1 | 2
  /**
   * Codes for age groups, not years: a number such as 18 doesn't compile.
   */
  age: 0 | 1 | 2 | 3
  distance: number
  /** 2: nothing has to be done for it. */
  is_task: 1 | 2
  /**
   * The key is required even when nothing has to be done, and an empty list satisfies it.
   * `getUserTaskApi` returns records of the same type to the player.
   */
  task_data: TreasureTask[]
}

/**
 * `getGameDetailsApi` picks `name`, `week_day` and `group` from this type, so a change to one of
 * them alters both what is sent and what is read back.
 */
interface NewGame extends InCity {
  mer_id: Id
  activity_id: Id
  name: string
  /** How many days it runs. */
  week_day: Amount
  /**
   * One entry for each group size, with its own prizes and ranking rule. With `num` 10,
   * `rank_type` 1 and `rank_min_num` 3, a group has ten players and is ranked by the number of
   * treasures, and a player with two of them doesn't count. For `rank_type` 2 the threshold is
   * `rank_min_price`. Both thresholds are optional, so the compiler won't ask for the matching
   * one.
   */
  group: GameGroupSetting[]
}

/**
 * `getUserRoadmapHistoryApi` adds the page fields and gets a `PagedList`, while
 * `getUserRoadmapApi` gets a bare array, so the two results can't be handled alike.
 */
interface Where extends InCity {
  activity_id: Id
  long: Degrees
  lat: Degrees
}

/**
 * The box is the key from opening it to extracting the treasure or cancelling the task.
 * `getReachStoreCardVerifyCodeApi` departs from this and takes a `user_task_id`.
 */
interface OfBox {
  roadmap_treasure_id: Id
}
/**
 * A box can carry several tasks, so the tag is needed to say which one is meant. `BoxTaskInfo`
 * keeps progress by tag as well, so two tasks of one box with the same tag would share one status.
 */
interface OfTask extends OfBox {
  task_tag: TreasureTaskTag
}

/**
 * The `Record` makes each of the six names required, so a claim without `shipping_district`
 * doesn't compile. An empty text does compile, so that has to be checked before the call.
 */
interface AwardClaim {
  award_id: Id
  shipping_info: Record<
    | 'shipping_name'
    | 'shipping_phone'
    | 'shipping_province'
    | 'shipping_city'
    | 'shipping_district'
    | 'shipping_address',
    string
  >
}

/** The kinds of activity in a city, which pages ask for under two names. */
const getActivityApi = get<GameType[], InCity>('hunt/game/activity')

/**
 * A box is opened with `openTreasureApi`. If `is_task` is 1, `getUserTaskApi` lists its tasks,
 * `obtainThePasswordApi` gives a `verify_code` for a tag, and `submitTaskApi` takes one with that
 * tag. `extractTreasureApi` tells the kind of treasure, or 'empty'. Compare `is_task` with 1 or 2:
 * in a plain truth test 2, nothing to do, would count as yes, whereas `is_win` is 0 or 1.
 * `detailApi` takes the bare id instead of an object, because a function builds its path.
 */
export const huntApi = {
  // Treasures, and redeeming them
  treasureMyListApi: get<PagedList<WinTreasure>, SizedPage & { status: '' | WinTreasure['status'] }>(
    'hunt/treasure/myList',
  ),
  getQrCodeApi: get<WinTreasure, ById>('hunt/treasure/getQrCode'),
  getChargeOffInfoApi: get<WinTreasure, { verify_code: string }>('hunt/treasure/getChargeOffInfo'),
  chargeOffApi: post<null, { verify_code: string }>('hunt/treasure/chargeOff'),
  getTreasureTypesApi: get<{ type: TreasureType; name: string }[]>('hunt/treasure/getTreasureType'),
  /** A red packet has to be paid: then there is an order. */
  addTreasureApi: post<Partial<EarningOrder>, NewTreasure>('hunt/treasure/addTreasure'),
  increaseStockApi: post<Partial<EarningOrder>, ById & { stock: Amount }>('hunt/treasure/increaseStock'),
  listApi: get<PagedList<Treasure>, SizedPage & { status: '' | Treasure['status'] }>('hunt/treasure/list'),
  detailApi: get<Treasure, Id>((id) => at`hunt/treasure/details?id=${id}`),
  delTreasureSetApi: remove<null, ById>('hunt/treasure/del'),

  // Sponsors
  sponsorListApi: get<PagedList<TreasureSponsor>, SizedPage>('hunt/sponsor/list'),
  getSponsorAwardListApi: get<PagedList<SponsorAward>, SizedPage & { win_sponsor_id: Id }>(
    'hunt/sponsor/getSponsorAwardList',
  ),
  getSponsorAwardVerifyListApi: get<PagedList<SponsorAwardVerify>, SizedPage & { win_sponsor_id?: Id }>(
    'hunt/sponsor/getSponsorAwardVerifyList',
  ),
  addSponsorApi: post<unknown, Placement>('hunt/sponsor/addSponsor'),
  sponsorDeleteApi: remove<null, { sponsor_id: Id }>('hunt/sponsor/del'),
  getSponsorQrCodeApi: get<{ qrcode_url: string }>('hunt/sponsor/getSponsorQrCode'),
  existsTreasureApi: ask<{ exists: boolean }>('hunt/sponsor/existsTreasure'),
  getMerListApi: get<{ mer_id: number; mer_name: string }[]>('hunt/sponsor/getMerList'),
  getSponsorTreasureListApi: get<
    PagedList<Pick<Treasure, 'id' | 'name' | 'stock'>>,
    SizedPage & { name?: string; type?: TreasureType }
  >('hunt/sponsor/getSponsorTreasureList'),
  getActivityListApi: get<PagedList<{ id: number; name: string }>, SizedPage & InCity & { name?: string }>(
    'hunt/activity/sponsorActivityList',
  ),

  // Activities and competitions
  getActivityHomePageApi: get<PagedList<TreasureActivity>, PageQuery & InCity>('hunt/activity/homepage'),
  getActivityCityApi: get<PagedList<ActivityCity>, PageQuery & InCity & { status?: Id }>('hunt/activity/city'),
  getPreActivityCityApi: get<{ city_name: string; list: ComingActivity[] }, InCity>('hunt/activity/cityList'),
  getActivityApi,
  getGameTypeApi: getActivityApi,
  getActivityTypeApi: get<unknown>('hunt/game/activityType?'),
  getGameListApi: get<PagedList<GameCard>, PageQuery & InCity & ({ activity_id: Id } | { type_id: Id })>(
    'hunt/game/list',
  ),
  /** `status`: -1 for any. */
  gameListsApi: get<PagedList<TreasureGame>, PageQuery & InCity & { activity_id: Id; status?: -1 | Stage }>(
    'hunt/game/gameList',
  ),
  getGameGroupApi: get<GameGroupInfo, { game_id: Id }>('hunt/game/getGameGroup'),
  activityApplyApi: post<unknown, ById>('hunt/apply/activity'),
  gameApplyApi: post<{ is_hunt: boolean }, ById & { num: number }>('hunt/apply/game'),
  myActivityApi: get<PagedList<AppliedActivity>, PageQuery & { status: -1 | Stage }>('hunt/apply/myActivity'),
  applyMyGameApi: get<PagedList<TreasureGame>, PageQuery & { status: -1 | Stage }>('hunt/apply/myGame'),
  getGameRankApi: get<GameRank, ById & { num: Id }>('hunt/game/rank'),

  // Running a competition
  getGameMumberApi: get<GameGroupOption[]>('hunt/game/number'),
  getGameMyAddGameApi: post<unknown, NewGame>('hunt/game/addGame'),
  getGameMyListApi: get<PagedList<GameCard>, SizedPage>('hunt/game/adminMyList'),
  getGameDetailsApi: get<Pick<NewGame, 'name' | 'week_day' | 'group'> & { activity_name: string }, { game_id: Id }>(
    'hunt/game/details',
  ),
  DeleteGameApi: remove<null, { game_id: Id }>('hunt/game/delete'),

  // The player's map
  getUserRoadmapApi: get<RoadmapShop[], Where>('hunt/roadmap/getUserRoadmap'),
  getUserRoadmapHistoryApi: get<PagedList<RoadmapShop>, Where & SizedPage>('hunt/roadmap/getUserRoadmapHistory'),
  getTreasureTotalApi: get<{ sumTreasure: number; countUserTreasure: number }, InCity & { activity_id: Id }>(
    'hunt/roadmap/getTreasureTotal',
  ),
  getRoadmapTreasureApi: get<RoadmapTreasure[], { roadmap_id: Id }>('hunt/roadmap/getRoadmapTreasure'),
  /** Rejects with code 8111 while a task for another box is running. */
  openTreasureApi: post<{ is_win: 0 | 1; is_task: 1 | 2 }, OfBox>('hunt/roadmap/openTreasure'),
  getUserTaskApi: get<BoxTaskInfo, OfBox>('hunt/roadmap/getUserTask'),
  /** The position is empty where the task needs none. */
  obtainThePasswordApi: ask<{ verify_code: string }, OfTask & { u_long: string; u_lat: string }>(
    'hunt/roadmap/obtainThePassword',
  ),
  submitTaskApi: post<unknown, OfTask & { verify_code: string }>('hunt/roadmap/submitTask'),
  getReachStoreCardVerifyCodeApi: ask<{ command: { verify_code: string } }, { verify_code: string; user_task_id: Id }>(
    'hunt/userTask/getReachStoreCardVerifyCode',
  ),
  getTreasureInfoApi: post<unknown, OfBox>('hunt/roadmap/getTreasureInfo'),
  extractTreasureApi: post<{ type: TreasureType | 'empty' }, OfBox>('hunt/roadmap/extractTreasure'),
  cancelUserTaskApi: post<null, OfBox>('hunt/roadmap/cancelUserTask'),

  // Rankings, prizes, texts
  getLeaderboardApi: get<RankBoard<LeaderboardRow>, { type: BoardKind; rank_type: RankPeriod }>(
    'hunt/rank/leaderboard',
  ),
  getRankTreasureApi: get<RankBoard<TreasureRankRow>>('hunt/rank/treasure'),
  /** `date`: a year, or year and month; `week`: 1 to 5. */
  getArchivedApi: get<
    (LeaderboardRow & { type: BoardKind })[],
    { type: BoardKind; rank_type: RankPeriod; date: string; week: number }
  >('hunt/rank/archived'),
  getAwardListApi: get<PagedList<RankingAward>, { page: number; limit: number; status?: RankingAward['status'] }>(
    'hunt/ranking/award/list',
  ),
  getAwardDetailApi: get<RankingAward, { award_id: Id }>('hunt/ranking/award/getAwardDetail'),
  /** Not empty when the claim was accepted. */
  submitReceiveAwardApi: post<unknown, AwardClaim>('hunt/ranking/award/claimEntity'),
  getExplainApi: get<Explanation, { id?: Id; tag: 'treasure_explain' | 'treasure_activity' }>('knowledge/explain'),
}

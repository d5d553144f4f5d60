// Red packets with their comments, and the bank cards that money is paid out to.
import { at } from '@/infrastructure/request/catalogue'
import { EarnHttp } from '@/infrastructure/request/content'
import type { EarningOrder, EarnPerson, Explanation, ReceiveRange } from './shared'
import type { PostComment } from '../content/home'
import type { Amount, Flag, Id, PagedList, PageQuery } from '../shared'

const { get, post } = EarnHttp

/** 1 ordinary, 2 packet rain, 4 carries a product. */
export type PacketKind = 1 | 2 | 4

export interface RedPacket {
  rpk_id: number
  type: PacketKind
  user: { user_id: number; nickname: string; user_name: string; avatar: string }
  pay_time: string
  draw_rule?: ReceiveRange
  /** 1 drawn, 2 too few coins. */
  user_draw_status: number
  /** Exchange coupons in it. */
  ticket: Amount
  draw_user: { avatar: string }[]
  /** Rich text when it carries a product. */
  content: string
  image_urls: string[]
  website_title: string
  /** Typed by the sender: to be opened as any stranger's link. */
  website_url: string
  mount_product?: { product_id: number; image: string; store_name: string; price: Amount; ot_price: Amount }
  /** Coins that a reward for the sender costs. */
  reward_gold_num: number
  is_like: Flag
  like_nums: number | string
  is_reward: boolean
}

interface PacketRow {
  rpk_id: number
  type: PacketKind
  content: string
  image_urls: string[]
}

export interface DrawnPacket extends PacketRow, EarnPerson {
  /** Exchange coupons that it has brought. */
  ticket?: Amount
  vip: number
  signature: string
  created_at: string
}

export interface SentPacket extends PacketRow {
  pay_time: string
  num: number
  /** Not drawn yet. */
  stock_num: number
}

export interface PacketComment extends EarnPerson, Omit<PostComment, keyof EarnPerson | 'is_tread' | 'level_comment'> {
  level_comment?: PacketComment[]
}

interface NewComment {
  rpk_id: Id
  content: string
  image: string
  comment_pid: Id
  comment_rid?: Id
}

interface NewPacket extends ReceiveRange {
  price: string
  num: number
  type: PacketKind
  location: string
  location_area_code: string
  /** Of a product: its page, HTML or an album. */
  content?: string | { title: string; image: string[] }
  /** Joined by commas. */
  image_urls?: string
  website_title?: string
  website_url?: string
  mall_product_id?: Id
}

export interface Bank {
  id: number
  bank_name: string
}

export interface UserBankCard extends Bank {
  card_number: string
}

interface NewBankCard {
  real_name: string
  card_phone: string
  card_number: string
  id_card: string
  bank_id: number
  /** Name of the branch. */
  bank_card_address: string
}

type ExplanationTag = 'red_packet_explain' | 'experience_rights_explain' | 'experience_earnings_explain'
interface OfPacket {
  rpk_id: Id
}

export const packetApi = {
  drawListApi: get<PagedList<DrawnPacket>, PageQuery & { status: number }>('hongbao/drawList'),
  distributeListApi: get<PagedList<SentPacket>, PageQuery & { status: number }>('hongbao/list'),
  packetDetailApi: get<RedPacket, OfPacket>('hongbao/detail'),
  drawUsersApi: get<{ avatar: string; nickname: string }[], OfPacket>('hongbao/drawUsers'),
  createApi: post<EarningOrder & { id: number }, NewPacket>('hongbao/create'),
  payApi: post<unknown, { order_id: Id }>('hongbao/finishPay'),
  drawApi: post<null, OfPacket>('hongbao/draw'),
  rewardApi: post<unknown, OfPacket>('hongbao/reward', { repeats: true }),
  explainConfigApi: get<Explanation, ExplanationTag>((tag) => at`knowledge/explain?tag=${tag}`),

  commentListApi: get<PagedList<PacketComment>, PageQuery & OfPacket>('hongbao/commentList'),
  levelCommentApi: get<PagedList<PacketComment>, PageQuery & { comment_pid: Id }>('hongbao/levelComment'),
  commentApi: post<null, NewComment>('hongbao/comment'),
  /** `type`: 1 the packet, 2 a comment. */
  likeApi: post<{ status: Flag; like_nums: number }, { id: Id; type: 1 | 2 }>('hongbao/like', { repeats: true }),
  getQuickSendApi: get<{ value: string }[]>('help/quick_send'),
  attentionAPI: post<null, { type: 'focus' | 'cancel'; focused_user_id: Id }>('user/attention'),
  /** 1: the viewer follows the user. */
  attentionStatus: get<{ status: number }, { user_id: Id }>('user/attentionStatus'),

  getUserBankCardListApi: get<PagedList<UserBankCard>, PageQuery>('userBank/getUserBankCardList'),
  getBankCardDetailAPi: get<UserBankCard, { id: Id }>('userBank/getBankCardDetail'),
  saveBankCardApi: post<null, NewBankCard>('userBank/saveBankCard'),
  editBanCardApi: post<null, NewBankCard & { id: Id }>('userBank/editBanCard'),
  delBankApi: post<null, { id: Id }>('userBank/delBank'),
  getBankListApi: get<PagedList<Bank>, PageQuery & { bank_name: string }>('userBank/getBankList'),
}

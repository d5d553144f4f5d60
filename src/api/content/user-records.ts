// What users keep with the content server besides their account, and the texts and files that they find there.
import type { Amount, Flag, Id, Named } from '../shared'

// Addresses, feedback and reports

export interface NewAddress {
  user_name: string
  mobile: string
  province: string
  province_code: string
  city: string
  city_code: string
  area: string
  area_code: string
  /** The server wants it filled: a single blank. */
  street: string
  address: string
  is_default: Flag
}

export interface UserAddress extends NewAddress {
  id: number
  /** The whole address as one text. */
  user_addr: string
}

export interface Feedback {
  id: number
  /** 1: a suggestion for the product. */
  type: number
  content: string
  /** 1 submitted, 2 handled, 3 finished. */
  status: number
  created_at: string
  process_time: string
  finish_time: string
  media: { type: 'image' | 'video'; url: string; cover_image: string }[]
}

export interface ReportReasonGroup {
  id: number
  title: string
  children: { cid: number; title: string }[]
}

export interface ReportSubmission {
  /** The user or group that is reported. */
  link_id: Id
  reason: string
  img: string[]
  describe: string
  /** What was reported: "post", "task", "red_packet", "group_chat" or nothing. */
  classify: string
}

// The personal centre

/** What the user runs or may see besides shopping. */
export interface MerchantFlags {
  is_merchant: Flag
  /** The user runs a post station. */
  welfare_post: boolean
  is_auth_view_incub_stats: Flag
  /** The real name is certified. */
  authentication_status: boolean
}

export interface MyServiceEntry {
  name: string
  pic: string
  /** Route of a page, or of the web container with the link behind "?url=". */
  url: string
}

// Publicity material and texts

export interface PublicityShow {
  category: Named[]
  files: { id: number; title: string }[]
  /** The category itself. Id 0 is the root. */
  detail: Named & { parent_id: number }
}

export interface PublicityFile {
  url: string
  origin_name: string
}

export interface PublicityDetail {
  images: PublicityFile[]
  video_files: PublicityFile[]
  attachment_file: PublicityFile[]
}

export interface Knowledge {
  title: string
  /** HTML. */
  content: string
}

// Orders and ledgers

export interface NValueLogEntry {
  id: number
  description: string
  /** 2 is a deduction, everything else an addition. */
  type?: number
  value: Amount
  created_at: string
}

/** An order of the mall ("mall") or a subscription at the partner ("orvo"). */
export interface MiddleOrder {
  order_id: number
  order_sn: string
  channel: 'mall' | 'orvo'
  /** -1 refunded, 0 to be sent, 1 on its way, 2 to be reviewed, 3 done, 10 to be paid. */
  status: number
  order_product: { product?: { image: string; store_name: string }; product_num: number }[]
  total_price?: Amount
  block_no: string
  pay_price?: Amount
}

export interface ConsumptionRecord {
  id: number
  avatar: string
  title: string
  order_no: string
  pay_price: Amount
  pay_time: string
  remark: string
}

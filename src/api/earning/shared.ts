// Records that several catalogues of the earning area share.
import type { Amount, Id } from '../shared'

/** A person as the earning area shows them. */
export interface EarnPerson {
  avatar: string
  nickname: string
  /** 1 a man, 2 a woman; 0 and 3 do not say. */
  gender?: 0 | 1 | 2 | 3
  /** 0 no member, 1 to 3 the grades. */
  member_level?: number
}

/** What somebody has ordered in the earning area, or from another user. */
export interface EarningOrder {
  order_id: Id
  /** This user pays nothing. */
  is_whitelist?: boolean
}

/** Where the user is: codes of city and district, and longitude and latitude joined by a comma. */
export interface AreaQuery {
  city_code: string
  area_code: string
  location: string
}

/** Who may draw a red packet or take a task. What is missing or 0 excludes nobody. */
export interface ReceiveRange {
  /** 1 men, 2 women. */
  gender?: 0 | 1 | 2
  /** 1 a city, 2 a district, 3 near by. */
  range_type?: 0 | 1 | 2 | 3
  /** Division codes, joined by commas, or the kilometres. */
  range_value?: string
  age?: '' | '0' | '18-23' | '24-30' | '31-40' | '41-50' | '50+'
}

export interface Explanation {
  title?: string
  /** Rich text. */
  content: string
  /** Named values that go with the text, such as prices. */
  dict_data?: Record<string, Amount>
}

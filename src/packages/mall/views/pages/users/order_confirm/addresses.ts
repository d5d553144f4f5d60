import type { MallAddress } from '@/api/mall/user'

/** An address as one line. */
export const lineOf = ({ province = '', city = '', district = '', street = '', detail = '' }: MallAddress) => province + city + district + street + detail

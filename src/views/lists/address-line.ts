import type { MallAddress } from '@/api/mall/user'

/** An address of the mall as one line. */
export const addressLine = ({
  province = '',
  city = '',
  district = '',
  street = '',
  detail = '',
}: Partial<MallAddress>) => province + city + district + street + detail

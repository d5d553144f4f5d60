// An alliance outside of our servers that pays for what is sold by its links. Spelling and fields are its own.
import { appConfig } from '@/app/settings'
import { http } from '@/platform/network'

export interface CpsLink {
  act_name?: string
  h5?: string
  long_h5?: string
  /** A text that opens the offer in its app. */
  tkl?: string
}

export interface CpsActivity {
  act_id: number
  img: string
  desc: string
  commission_rate: string
}

async function post<Data>(path: string, fields: object) {
  const reply = await http({
    url: appConfig.allianceUrl + path,
    method: 'POST',
    data: { ...fields, apikey: appConfig.allianceKey },
  }).catch(() => undefined)
  if (reply?.status !== 200) throw '请求失败了'
  return (Object(reply.body) as { data?: Data }).data
}

export const allianceApi = {
  link: (act_id: number) => post<CpsLink>('union/act', { act_id, sid: appConfig.allianceSite }),
  activities: async () =>
    (
      await post<{ data?: CpsActivity[] }>('union/act_list', {
        api_id: 34,
        page: 1,
        pageSize: 90,
        xcx_spread: 0,
        alipay_xcx_spread: 0,
      })
    )?.data ?? [],
}

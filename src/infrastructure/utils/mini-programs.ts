// Our own mini programs in WeChat: the tasks of the expert programme, and the cashiers of two payment channels.
import { appConfig } from '@/app/settings'
import { openMiniProgram } from '@/platform/device/mini-program'
import { toQueryText } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { whileWanted } from '@/platform/ui'
import { refreshMiddleToken } from './mall-login'
import { requireLogin } from './require-login'

/** They know the user by the hand-over token. */
async function freshToken() {
  const middle_token = await whileWanted(refreshMiddleToken)
  if (!middle_token) throw '登录信息已失效，请重新登录'
  return middle_token
}

const open = (id: string, path: string) => openMiniProgram({ id, path, type: appConfig.app_env === 'prod' ? 0 : 2 })

export async function openExpertTasks() {
  if (!requireLogin()) return
  const middle_token = await freshToken()
  const query = storage.get('userInfo')?.mobile ? `?${toQueryText({ middle_token })}` : ''
  await open(appConfig.expertTaskAppletId, `views/pages/save-money/views/pages/mission/video-matrix${query}`)
}

/** A video of somebody's video account. */
export const openVideoAccount = (finderUserName: string, feedId: string) =>
  open(appConfig.expertTaskAppletId, `pages/users/helper/video?${toQueryText({ finderUserName, feedId })}`)

/** Lets the user pay an order: one of the mall on the cashier's page `index`, any other on `save_money`. */
export async function openPaymentMiniProgram(
  channel: { mini_appid?: string } | undefined,
  cashier: 'index' | 'save_money',
  order_id: string | number,
) {
  const middle_token = await freshToken()
  const id =
    channel?.mini_appid === appConfig.secondCashierAppId
      ? appConfig.breloExpertTaskAppletId
      : appConfig.expertTaskAppletId
  await open(id, `pages/users/order_details/${cashier}?${toQueryText({ middle_token, order_id })}`)
}

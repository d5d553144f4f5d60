// The address of a partner's games. The partner pays for what is played, so it wants to know who plays on which phone.
import { md5 } from 'js-md5'
import { appConfig } from '@/app/settings'

interface Player {
  user: string
  isIos: boolean
  /** What advertisers call the phone. */
  ids: readonly string[]
}

/** By the partner's numbers for the kinds of names. */
function deviceIds({ isIos, ids }: Player) {
  if (isIos) return { 4: ids[0] ?? '' }
  // Fifteen digits are an IMEI.
  if (!/^\d{15}$/.test(ids[0] ?? '')) return { 7: ids[0] ?? '' }
  return { 1: ids[0], ...(ids[1] ? { 2: ids[1] } : {}) }
}

export function gameCentreAddress(player: Player) {
  const { user, isIos, ids } = player
  const at = isIos ? 0 : 1
  const media = appConfig.gameMedia.split(',')[at] ?? ''
  const secret = appConfig.gameSecrets.split(',')[at] ?? ''
  const devices = JSON.stringify(deviceIds(player))
  const signed = `device_ids=${encodeURIComponent(devices)}&device_type=${at + 1}&media_id=${media}&user_id=${user || appConfig.gameGuest}&key=${secret}`
  return `${appConfig.gameUrl}?user_id=${user}&media_id=${media}&device_type=${at + 1}&device_ids=${isIos || ids.length ? devices : ''}&sign=${md5(signed)}`
}

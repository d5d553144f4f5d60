// Logging in with the phone's own number, which the carrier confirms in a window of its own.
import { appConfig } from '@/app/settings'
import { http } from '@/platform/network'
import { DeviceError } from './outcome'
import { attempt, playOnSheet } from './played'
import { hasPlugin, system } from './system'

/** How the carrier's window looks. Above the number it shows the app's icon. */
export interface CarrierWindow {
  title: string
  background: string
  number: { color: string; size: number }
  slogan: { color: string; size: number }
  button: { text: string; color: string; highlighted: string; disabled: string; textColor: string }
  terms: {
    ticked: boolean
    prefix: string
    suffix: string
    color: string
    linkColor: string
    size: number
    boxSize: number
    items: { text: string; url: string }[]
  }
}

/** What the carrier's service exchanges for the number. */
export interface CarrierPass {
  openid: string
  access_token: string
}

/** No plugin has the carriers' kits; a phone project brings a small one of its own with these calls. */
interface CarrierKit {
  prepare: () => Promise<void>
  login: (window: CarrierWindow) => Promise<CarrierPass>
  close: () => Promise<void>
}

/** Builds whose phone project has no such plugin go without it. */
export const hasCarrierLogin = () => !system.native || hasPlugin('CarrierLogin')

async function withKit<Result>(ask: (kit: CarrierKit) => Promise<Result>) {
  const { registerPlugin } = await import('@capacitor/core')
  return ask(registerPlugin<CarrierKit>('CarrierLogin'))
}

/** Rejects where it cannot work: no SIM card, no mobile data. */
export const prepareCarrierLogin = () =>
  attempt('prepareCarrierLogin', async () => {
    if (system.native) await withKit((kit) => kit.prepare())
  })

export const carrierLogin = (window: CarrierWindow) =>
  attempt('carrierLogin', async () => {
    if (system.native) return withKit((kit) => kit.login(window).finally(() => kit.close()))
    await playOnSheet(window.button.text, { failed: '授权失败' })
    return { openid: 'played', access_token: 'played' }
  })

export async function phoneNumberOf(pass: CarrierPass) {
  const { body } = await http({ url: appConfig.phoneNumberUrl, method: 'POST', data: pass })
  const { phoneNumber } = (body ?? {}) as { phoneNumber?: string }
  if (!phoneNumber) throw new DeviceError('failed')
  return phoneNumber
}

// The app as the phone sees it: how it was opened, how it is held, restarted and left.
import { onPlayed } from './played'
import { system } from './system'
import { wait } from '../wait'

let launchText = ''
let tell = () => {}
function arrive(link: string) {
  launchText = link
  tell()
}
onPlayed('launch', arrive)

/** Hears of a link that comes while the app is in front already. */
export const onLaunchLink = (handler: () => void) => {
  tell = handler
}

let listening: Promise<void> | undefined

/** Takes the link that the app was started with, in a browser `/?link=pexi://…`, and waits for later ones. */
async function listen() {
  if (!system.native) {
    const link = new URLSearchParams(location.search).get('link')
    // Loading the page again is no new link.
    if (link) history.replaceState(history.state, '', location.pathname)
    launchText ||= link ?? ''
    return
  }
  const { App } = await import('@capacitor/app')
  // The link of the start comes this way, too, and once. `getLaunchUrl` tells it again each time the system has loaded the page anew.
  await App.addListener('appUrlOpen', ({ url }) => arrive(url))
}

/** The link that the app was opened or brought back with, for whoever asks first; otherwise an empty text. */
export async function takeLaunchText() {
  await (listening ??= listen())
  // An iPhone tells the link a moment after the app has come to the front.
  if (system.native) await wait(100)
  const text = launchText
  launchText = ''
  return text
}

/** To be called when the first page shows. New resources that never get there are taken back at the next start. */
export async function confirmStart() {
  if (!system.native) return
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  await LiveUpdate.ready()
}

/** Also ends a full-screen video's turn to the side. Desktop browsers have no side to turn to. */
export async function keepPortrait() {
  if (!system.native) return
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  await ScreenOrientation.lock({ orientation: 'portrait' })
}

/** Starts the app anew, with the resources that were installed last. */
export async function restartApp() {
  if (!system.native) return location.reload()
  const { LiveUpdate } = await import('@capawesome/capacitor-live-update')
  await LiveUpdate.reload()
}

/** Android's back key or gesture. Who listens decides alone; without a listener the web view goes back by itself. */
export async function onBackKey(handler: () => void) {
  if (!system.native || system.name === 'ios') return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', handler)
}

/** To the phone's home screen. iPhones and browsers leave that to the user. */
export async function leaveApp() {
  if (!system.native || system.name === 'ios') return
  const { App } = await import('@capacitor/app')
  await App.minimizeApp()
}

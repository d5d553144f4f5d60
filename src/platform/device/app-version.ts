// The versions that are installed: of the app itself and of its replaceable resources, which this code is part of.
import { version } from '../../../package.json'
import { storage } from '../storage'
import { system } from './system'

const built = import.meta.env.VITE_APP_VERSION ?? version
const installed = storage.get('played_phone')

export const appVersion = {
  app: installed?.app ?? built,
  resources: installed?.resources ?? built,
}

const ask = async () => {
  const { App } = await import('@capacitor/app')
  appVersion.app = (await App.getInfo()).version
}

/** Until then the app counts as new as these resources, which may have come long after it. */
export const appVersionKnown = system.native ? ask().catch(() => {}) : Promise.resolve()

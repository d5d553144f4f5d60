// The versions that are installed: of the app itself and of its replaceable resources, which this code is part of.
import { version } from '../../../package.json'
import { storage } from '../storage'

const built = import.meta.env.VITE_APP_VERSION ?? version
const installed = storage.get('played_phone')

export const appVersion = {
  app: installed?.app ?? built,
  resources: installed?.resources ?? built,
}

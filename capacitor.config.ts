// How the phone projects are made from the built app. What their own files must say stands in phones.yaml.
import { existsSync, readFileSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'

const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: Record<string, string> }

const { packageKey, server } = JSON.parse(readFileSync('dist/build.json', 'utf8')) as {
  packageKey: string
  server: string
}

// Android's push service ends the app at the first call when Firebase's file is missing. Then the app goes without it.
const hasFirebase = existsSync('google-services.json')

const config: CapacitorConfig = {
  appId: 'com.quvaro.app',
  appName: 'Quvaro',
  webDir: 'dist',
  // A computer near by, to which development builds talk, has no certificate.
  ...(server.startsWith('http:') && { server: { androidScheme: 'http' } }),
  android: {
    includePlugins: Object.keys(dependencies).filter((name) => hasFirebase || name !== '@capacitor/push-notifications'),
  },
  plugins: {
    // The app itself leaves room for the bars above and below it, and is light.
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover', style: 'LIGHT' },
    // Resources that don't show their first page in this time are taken back, and don't come again.
    LiveUpdate: {
      readyTimeout: 15_000,
      autoBlockRolledBackBundles: true,
      autoDeleteBundles: true,
      publicKey: packageKey,
    },
    LocalNotifications: { smallIcon: 'notification', iconColor: '#1B9AFF' },
    // In front, the app decides itself which pushed messages to show.
    PushNotifications: { presentationOptions: [] },
  },
}

export default config

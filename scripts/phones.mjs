// Makes the Android and the iOS project of the app, anew each time:
//
//     npm run phones                 into android/ and ios/, with the app as it is built in dist/ (README.md tells how)
//
// Nothing is compiled here: Android Studio and Xcode do that, and fetch what they need for it.
import { execFileSync } from 'node:child_process'
import { copyFileSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { drawIcons } from './phone-icons.mjs'
import { mendPlugins } from './phone-plugins.mjs'

/** Capacitor's tools want a newer Node than the app does. Where this one is older, npm lends them another. */
const node =
  Number(process.versions.node.split('.')[0]) < 22 ? ['--yes', '--prefer-offline', '--package=node@24'] : ['--no']
const run = (command, ...args) =>
  execFileSync('npx', [...node, '--', command, ...args], { stdio: 'inherit', env: { ...process.env, ...settings } })

if (!existsSync('dist/build.json')) execFileSync('npx', ['--no', 'vite', 'build'], { stdio: 'inherit' })
const { kind, version: VERSION, server, wechat } = JSON.parse(readFileSync('dist/build.json', 'utf8'))

const settings = {
  VERSION,
  // Stores want a whole number that grows: 1.2.3 is 10203.
  BUILD: String(VERSION.split('.').reduce((number, part) => number * 100 + Number(part), 0)),
  ...(wechat && { WECHAT_APP: wechat.app, WECHAT_HOST: new URL(wechat.link).hostname }),
}

for (const platform of ['android', 'ios']) {
  rmSync(platform, { recursive: true, force: true })
  run('cap', 'add', platform)
}
run('trapeze', 'run', 'phones.yaml', '-y', '--quiet')
if (wechat) run('trapeze', 'run', 'wechat.yaml', '-y', '--quiet')

mendPlugins()
await drawIcons()

if (existsSync('google-services.json')) copyFileSync('google-services.json', 'android/app/google-services.json')

const change = (file, from, to) => {
  const text = readFileSync(file, 'utf8')
  if (!from.test(text)) throw new Error(`${file} has changed its form: ${from}`)
  writeFileSync(file, text.replace(from, to))
}

// The scanner asks for Android 8. Of Kotlin each plugin would take a version of its own.
change('android/variables.gradle', /minSdkVersion = \d+/, "minSdkVersion = 26\n    kotlin_version = '2.2.20'")

// MainActivity names a class of it.
change(
  'android/app/build.gradle',
  /(implementation "androidx\.)appcompat:appcompat:.*/,
  '$&\n    $1activity:activity:$androidxActivityVersion"',
)
// Several libraries bring this file, which means nothing on phones, and Gradle packs none that is there twice.
change(
  'android/app/build.gradle',
  /\n {4}buildTypes \{/,
  `
    packaging {
        resources {
            excludes += 'META-INF/versions/9/OSGI-INF/MANIFEST.MF'
        }
    }$&`,
)
for (const name of ['MainActivity', 'FullScreenVideo'])
  copyFileSync(`scripts/native/${name}.java`, `android/app/src/main/java/com/quvaro/app/${name}.java`)

// Apple wants to know why the app reads its own settings and the times of its files, as its plugins do.
copyFileSync('scripts/native/PrivacyInfo.xcprivacy', 'ios/App/App/PrivacyInfo.xcprivacy')
// It goes into the app as its neighbour does.
change(
  'ios/App/App.xcodeproj/project.pbxproj',
  /.*\bconfig\.xml\b.*\n/g,
  (line) => line + line.replaceAll('config.xml', 'PrivacyInfo.xcprivacy').replaceAll('2FAD976', '2FAD977'),
)

// WeChat answers by a link that its plugin hears of only here.
change(
  'ios/App/App/SceneDelegate.swift',
  /(SceneDelegateProxy\.shared\.scene\(scene, continue: userActivity\))/,
  `$1
        NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": userActivity])`,
)

// iOS tells of the notification that has opened the app only to who is there when the start ends. Capacitor comes a moment later.
change(
  'ios/App/App/AppDelegate.swift',
  /import Capacitor\n([^]*)\/\/ Override point .*/,
  'import Capacitor\nimport UserNotifications\n$1UNUserNotificationCenter.current().delegate = self',
)

// The push plugin hears of its id only through the first two methods of the app.
change(
  'ios/App/App/AppDelegate.swift',
  /\n\}\s*$/,
  `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

    // A video in full screen has a window of its own, and may be turned to the side.
    func application(_ application: UIApplication, supportedInterfaceOrientationsFor window: UIWindow?) -> UIInterfaceOrientationMask {
        return window?.rootViewController is CAPBridgeViewController ? .portrait : .allButUpsideDown
    }
}

extension AppDelegate: UNUserNotificationCenterDelegate {
    func userNotificationCenter(_ center: UNUserNotificationCenter, didReceive response: UNNotificationResponse, withCompletionHandler completionHandler: @escaping () -> Void) {
        var token: NSObjectProtocol?
        token = NotificationCenter.default.addObserver(forName: .capacitorViewDidAppear, object: nil, queue: .main) { _ in
            if let token { NotificationCenter.default.removeObserver(token) }
            // By now that is Capacitor.
            center.delegate?.userNotificationCenter?(center, didReceive: response, withCompletionHandler: completionHandler)
        }
    }
}
`,
)

console.log(
  kind === 'production'
    ? `\nPacked: a production build. It talks to ${server}`
    : `\nPacked: a DEVELOPMENT build, with tools and sample accounts, not for users. It talks to ${server}`,
)
console.log('After each `npm ci` this has to run again, or Xcode misses parts of the plugins.')
if (server.startsWith('http://localhost')) {
  console.log(
    'No phone reaches that. Build with VITE_ORIGIN=http://ADDRESS-OF-THIS-COMPUTER:5173 and serve the sandbox by `npm start -- --host`, or build with VITE_APP_ENV=prod and all settings.',
  )
}

// Makes the Android and the iOS project of the app, anew each time:
//
//     npm run phones                 into android/ and ios/, with the app as it is built in dist/ (README.md tells how)
//
// Nothing is compiled here: Android Studio and Xcode do that. Only a Mac with CocoaPods fetches the pods at once.
import { execFileSync } from 'node:child_process'
import { copyFileSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'

const run = (command, ...args) => execFileSync('npx', ['--no', command, ...args], { stdio: 'inherit', env: { ...process.env, ...version() } })

function version() {
  const VERSION = process.env.VITE_APP_VERSION ?? JSON.parse(readFileSync('package.json', 'utf8')).version
  // Stores want a whole number that grows: 1.2.3 is 10203.
  const BUILD = VERSION.split('.').reduce((number, part) => number * 100 + Number(part), 0)
  return { VERSION, BUILD: String(BUILD) }
}

if (!existsSync('dist/build.json')) execFileSync('npx', ['--no', 'vite', 'build'], { stdio: 'inherit' })

for (const platform of ['android', 'ios']) {
  rmSync(platform, { recursive: true, force: true })
  run('cap', 'add', platform)
}
run('trapeze', 'run', 'phones.yaml', '-y', '--quiet')

if (existsSync('google-services.json')) copyFileSync('google-services.json', 'android/app/google-services.json')

const change = (file, from, to) => {
  const text = readFileSync(file, 'utf8')
  if (!from.test(text)) throw new Error(`${file} has changed its form: ${from}`)
  writeFileSync(file, text.replace(from, to))
}

// The scanner asks for Android 8.
change('android/variables.gradle', /minSdkVersion = \d+/, 'minSdkVersion = 26')

// On iOS the push plugin hears of its id only through these two methods of the app.
change('ios/App/App/AppDelegate.swift', /\n\}\s*$/, `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
}
`)

const { kind, server } = JSON.parse(readFileSync('dist/build.json', 'utf8'))
console.log(kind === 'production'
  ? `\nPacked: a production build. It talks to ${server}`
  : `\nPacked: a DEVELOPMENT build, with tools and sample accounts, not for users. It talks to ${server}`)
if (server.startsWith('http://localhost')) {
  console.log('No phone reaches that. Build with VITE_ORIGIN=http://ADDRESS-OF-THIS-COMPUTER:5173, or with VITE_APP_ENV=prod and all settings.')
}

// Makes the Android and the iOS project of the app, anew each time:
//
//     npm run phones                 into android/ and ios/, with the app as it is built in dist/ (README.md tells how)
//
// Nothing is compiled here: Android Studio and Xcode do that, and fetch what they need for it.
import { execFileSync } from 'node:child_process'
import { copyFileSync, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'

/** Capacitor's tools want a newer Node than the app does. Where this one is older, npm lends them another. */
const node =
  Number(process.versions.node.split('.')[0]) < 22 ? ['--yes', '--prefer-offline', '--package=node@24'] : ['--no']
const run = (command, ...args) =>
  execFileSync('npx', [...node, '--', command, ...args], { stdio: 'inherit', env: { ...process.env, ...settings } })

if (!existsSync('dist/build.json')) execFileSync('npx', ['--no', 'vite', 'build'], { stdio: 'inherit' })
const { kind, server, wechat } = JSON.parse(readFileSync('dist/build.json', 'utf8'))

const VERSION = process.env.VITE_APP_VERSION ?? JSON.parse(readFileSync('package.json', 'utf8')).version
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

if (existsSync('google-services.json')) copyFileSync('google-services.json', 'android/app/google-services.json')

const change = (file, from, to) => {
  const text = readFileSync(file, 'utf8')
  if (!from.test(text)) throw new Error(`${file} has changed its form: ${from}`)
  writeFileSync(file, text.replace(from, to))
}

// The scanner asks for Android 8.
change('android/variables.gradle', /minSdkVersion = \d+/, 'minSdkVersion = 26')

const java = 'android/app/src/main/java/com/quvaro/app'

// Before Android 15 the app lies between the system's bars unless it asks for their room.
change(
  `${java}/MainActivity.java`,
  /import com\.getcapacitor\.BridgeActivity;\s*public class MainActivity extends BridgeActivity \{\}/,
  `import android.content.Intent;
import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {
    @Override
    protected void onCreate(Bundle savedInstanceState) {
        EdgeToEdge.enable(this);
        // Opened from the list of recent apps it would follow its last link once more.
        if ((getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0) getIntent().setData(null);
        super.onCreate(savedInstanceState);
    }
}`,
)

// WeChat answers to classes of these names, and on iOS by a link that its plugin hears of only here.
mkdirSync(`${java}/wxapi`)
for (const name of ['WXEntryActivity', 'WXPayEntryActivity']) {
  writeFileSync(
    `${java}/wxapi/${name}.java`,
    `package com.quvaro.app.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class ${name} extends WechatResponseActivity {}
`,
  )
}
change(
  'ios/App/App/SceneDelegate.swift',
  /(SceneDelegateProxy\.shared\.scene\(scene, continue: userActivity\))/,
  `$1
        NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": userActivity])`,
)

// On iOS the push plugin hears of its id only through these two methods of the app.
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
}
`,
)

console.log(
  kind === 'production'
    ? `\nPacked: a production build. It talks to ${server}`
    : `\nPacked: a DEVELOPMENT build, with tools and sample accounts, not for users. It talks to ${server}`,
)
if (server.startsWith('http://localhost')) {
  console.log(
    'No phone reaches that. Build with VITE_ORIGIN=http://ADDRESS-OF-THIS-COMPUTER:5173, or with VITE_APP_ENV=prod and all settings.',
  )
}

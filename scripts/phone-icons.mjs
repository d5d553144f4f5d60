// Draws what a phone shows of the app outside of it, from the logo that its pages show: icon, start screen and the sign on notifications.
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import { initWasm, Resvg } from '@resvg/resvg-wasm'
import { PNG } from 'pngjs'

/** Its tile fills a square of 32 units, the white sign lies on it. */
const [, tile, sign] = /<svg[^>]*>\s*(<rect.*?\/>)(.*)<\/svg>/s.exec(
  readFileSync('src/views/page/app-logo.vue', 'utf8'),
)
const [blue] = /#\w{6}/.exec(tile)

/** `room` lies around the sign's square on each side, or is cut off where it is negative. */
function draw(file, pixels, room, drawing, ground) {
  const side = 32 + 2 * room
  const picture = new Resvg(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${pixels}" height="${pixels}" viewBox="${-room} ${-room} ${side} ${side}">${drawing}</svg>`,
    { background: ground },
  ).render()
  mkdirSync(dirname(file), { recursive: true })
  // Apple's store takes no icon with an alpha channel, which the renderer always writes.
  const opaque = () => PNG.sync.write({ width: pixels, height: pixels, data: picture.pixels }, { colorType: 2 })
  writeFileSync(file, ground ? opaque() : picture.asPng())
}

const adaptive = `<?xml version="1.0" encoding="utf-8"?>
<adaptive-icon xmlns:android="http://schemas.android.com/apk/res/android">
    <background android:drawable="@color/ic_launcher_background" />
    <foreground android:drawable="@mipmap/ic_launcher_foreground" />
    <monochrome android:drawable="@mipmap/ic_launcher_foreground" />
</adaptive-icon>
`

export async function drawIcons() {
  await initWasm(readFileSync(createRequire(import.meta.url).resolve('@resvg/resvg-wasm/index_bg.wasm')))

  const res = 'android/app/src/main/res'
  for (const folder of readdirSync(res))
    if (/^(?:drawable|mipmap)/.test(folder)) rmSync(`${res}/${folder}`, { recursive: true })
  // One size will do: Android makes the others of it.
  draw(`${res}/mipmap-xxxhdpi/ic_launcher_foreground.png`, 432, 10, sign)
  mkdirSync(`${res}/mipmap-anydpi-v26`)
  for (const name of ['ic_launcher', 'ic_launcher_round'])
    writeFileSync(`${res}/mipmap-anydpi-v26/${name}.xml`, adaptive)
  draw(`${res}/drawable-xxxhdpi/start.png`, 1152, 24, tile + sign)
  draw(`${res}/drawable-xxxhdpi/notification.png`, 96, -4, sign)
  writeFileSync(
    `${res}/values/ic_launcher_background.xml`,
    `<resources><color name="ic_launcher_background">${blue}</color></resources>\n`,
  )

  const assets = 'ios/App/App/Assets.xcassets'
  draw(`${assets}/AppIcon.appiconset/AppIcon-512@2x.png`, 1024, 0, sign, blue)
  for (const end of ['', '-1', '-2'])
    draw(`${assets}/Splash.imageset/splash-2732x2732${end}.png`, 2732, 120, tile + sign, '#ffffff')
}

// Makes the sandbox's sample videos and voice messages in sandbox/media from the picture host's scenes:
//
//     node scripts/make-clips.mjs [CLIP …]
//
// Needs ffmpeg and Chromium, and espeak-ng for the voices. The made files are in the repository; run it when a scene has changed.
import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'
import { startApp } from './phone.mjs'

const folder = 'sandbox/media'
const fps = 30
const [width, height] = [540, 960]

/** Plucked notes, half a second apart, as an expression for ffmpeg. */
const melody = (notes, volume = 0.12) =>
  notes
    .map((hertz, index) => {
      const begin = index * 0.5
      return `gte(t,${begin})*${volume}*exp(-3*(t-${begin}))*sin(2*PI*${hertz}*(t-${begin}))`
    })
    .join('+')

const [c, d, e, g, a] = [261.6, 293.7, 329.6, 392, 440]
const surf = 'anoisesrc=color=brown:amplitude=0.5,lowpass=f=900,tremolo=f=0.2:d=0.8,volume=0.5'

/** Seconds and sound of every clip; its name is that of the scene. */
const clips = {
  'sunrise-over-mountains': { seconds: 7, sound: `aevalsrc='${melody([c, g, e * 2, g, a, e * 2, c * 2, g, e, c])}'` },
  'steaming-bowl': { seconds: 5 },
  'water-wave': { seconds: 7, sound: surf },
  'night-with-stars': { seconds: 6 },
  'dog-face': { seconds: 5 },
  camping: { seconds: 8, sound: `aevalsrc='${melody([a / 2, e, a, c * 2, a, e, g / 2, d, g, d * 2, g, d])}'` },
}

const voices = {
  'see-you': '收到。明天早上七点半，北门见。记得带水，别穿新鞋。',
  noodles: '面我给你留了一份，加了牛腱，快下来。',
}

function run(program, args, input) {
  const { error, status, stdout, stderr } = spawnSync(program, args.map(String), { input, maxBuffer: 2 ** 26 })
  if (error || status) throw new Error(`${program} failed: ${error?.message ?? stderr}`)
  return stdout
}

async function film(page, url, name, { seconds, sound }) {
  const frames = mkdtempSync(join(tmpdir(), 'clip-'))
  for (let frame = 0; frame < seconds * fps; frame += 1) {
    await page.goto(`${url}/sandbox/pictures/scenes/${name}.svg?w=${width}&h=${height}&t=${frame / fps}`)
    await page.screenshot({ path: join(frames, `${frame}.png`) })
  }
  const audio = sound
    ? [
        '-f',
        'lavfi',
        '-t',
        seconds,
        '-i',
        sound,
        '-af',
        `afade=t=in:d=0.4,afade=t=out:st=${seconds - 1}:d=1`,
        '-c:a',
        'aac',
        '-b:a',
        '48k',
        '-ac',
        '1',
      ]
    : []
  run('ffmpeg', [
    '-y',
    '-loglevel',
    'error',
    '-framerate',
    fps,
    '-i',
    join(frames, '%d.png'),
    ...audio,
    '-c:v',
    'libx264',
    '-preset',
    'veryslow',
    '-tune',
    'animation',
    '-crf',
    '23',
    '-pix_fmt',
    'yuv420p',
    '-movflags',
    '+faststart',
    `${folder}/${name}.mp4`,
  ])
  rmSync(frames, { recursive: true })
}

function speak(name, text) {
  const speech = run('espeak-ng', ['-v', 'cmn-latn-pinyin', '-s', 185, '-p', 42, '--stdout', text])
  run(
    'ffmpeg',
    [
      '-y',
      '-loglevel',
      'error',
      '-i',
      '-',
      '-af',
      'highpass=f=120,lowpass=f=5500,volume=1.4,silenceremove=start_periods=1:start_threshold=-45dB,areverse,silenceremove=start_periods=1:start_threshold=-45dB,areverse',
      '-ac',
      1,
      '-b:a',
      '32k',
      `${folder}/${name}.mp3`,
    ],
    speech,
  )
}

const wanted = process.argv.slice(2)
const isWanted = ([name]) => !wanted.length || wanted.includes(name)

const app = await startApp()
const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage({ viewport: { width, height } })
for (const [name, clip] of Object.entries(clips).filter(isWanted)) await film(page, app.url, name, clip)
await browser.close()
await app.stop()
for (const [name, text] of Object.entries(voices).filter(isWanted)) speak(name, text)

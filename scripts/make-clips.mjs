// Makes the sandbox's sample videos and voice messages in sandbox/media from the picture host's scenes:
//
//     node scripts/make-clips.mjs [CLIP …]
//
// Needs ffmpeg and Chromium, and espeak-ng for the voices. The made files are in the repository; run it when a scene has changed.
import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'
import { startApp } from './phone.mjs'

const folder = 'sandbox/media'
const fps = 24
const [width, height] = [540, 960]

/** Plucked notes, half a second apart, as an expression for ffmpeg. */
const melody = (notes, volume = .12) => notes.map((hertz, index) => {
  const begin = index * .5
  return `gte(t,${begin})*${volume}*exp(-3*(t-${begin}))*sin(2*PI*${hertz}*(t-${begin}))`
}).join('+')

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

async function film(page, url, name, { seconds, sound }) {
  const ffmpeg = spawn('ffmpeg', [
    '-y', '-loglevel', 'error', '-f', 'image2pipe', '-framerate', String(fps), '-c:v', 'png', '-i', '-',
    ...sound ? ['-f', 'lavfi', '-t', String(seconds), '-i', sound, '-af', `afade=t=in:d=.4,afade=t=out:st=${seconds - 1}:d=1`, '-c:a', 'aac', '-b:a', '48k', '-ac', '1'] : [],
    '-c:v', 'libx264', '-preset', 'veryslow', '-tune', 'animation', '-crf', '29', '-pix_fmt', 'yuv420p', '-movflags', '+faststart', `${folder}/${name}.mp4`,
  ], { stdio: ['pipe', 'inherit', 'inherit'] })
  for (let frame = 0; frame < seconds * fps; frame += 1) {
    const reply = await fetch(`${url}/sandbox/pictures/scenes/${name}.svg?w=${width}&h=${height}&t=${frame / fps}`)
    await page.setContent(`<body style="margin:0">${await reply.text()}`)
    if (!ffmpeg.stdin.write(await page.screenshot())) await once(ffmpeg.stdin, 'drain')
  }
  ffmpeg.stdin.end()
  const [code] = await once(ffmpeg, 'close')
  if (code) throw new Error(`ffmpeg could not make ${name}`)
}

function speak(name, text) {
  const speech = spawnSync('espeak-ng', ['-v', 'cmn', '-s', '165', '-p', '42', '--stdout', text], { maxBuffer: 2 ** 24 })
  if (speech.error) throw new Error('espeak-ng is missing (Debian: apt-get install espeak-ng)')
  spawnSync('ffmpeg', ['-y', '-loglevel', 'error', '-i', '-', '-af', 'highpass=f=120,lowpass=f=5500,volume=1.4', '-ac', '1', '-b:a', '32k', `${folder}/${name}.mp3`],
    { input: speech.stdout, stdio: ['pipe', 'inherit', 'inherit'] })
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

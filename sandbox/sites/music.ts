// The music of the treasure game: a short tune on a music box, to be played in a loop.
import { Hono } from 'hono'

const rate = 22_050
const beat = 0.24
/** Steps of a pentatonic scale, two bars a line; -1 is a rest. */
const tune = [0, 2, 4, 2, 5, 4, 2, -1, 0, 2, 4, 5, 7, -1, 5, -1, 4, 5, 7, 5, 4, 2, 0, -1, 2, 4, 2, 0, 0, -1, -1, -1]
const bass = [0, 0, 3, 2, 0, 3, 2, 0]

const pitch = (step: number) => 523.25 * 2 ** ((Math.floor(step / 5) * 12 + [0, 2, 4, 7, 9][(step + 10) % 5]!) / 12)

/** A plucked tone: it rings on while the next ones sound. */
function pluck(samples: Float32Array, at: number, frequency: number, volume: number) {
  const from = Math.round(at * rate)
  for (let i = 0; i < rate; i += 1) {
    const t = i / rate
    const tone = Math.sin(2 * Math.PI * frequency * t) + 0.3 * Math.sin(8 * Math.PI * frequency * t)
    samples[(from + i) % samples.length]! += volume * Math.exp(-5 * t) * tone
  }
}

function wave() {
  const samples = new Float32Array(Math.round(tune.length * beat * rate))
  tune.forEach((step, at) => {
    if (step >= 0) pluck(samples, at * beat, pitch(step), 0.22)
  })
  bass.forEach((step, at) => pluck(samples, at * 4 * beat, pitch(step) / 4, 0.25))
  const file = Buffer.alloc(44 + samples.length * 2)
  file.write('RIFF', 0)
  file.writeUInt32LE(36 + samples.length * 2, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(rate * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(samples.length * 2, 40)
  samples.forEach((sample, at) => {
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sample)) * 32_767), 44 + at * 2)
  })
  return file
}

let file: Buffer | undefined

export default () =>
  new Hono().get('/pictures/images/video/treasure.mp3', (http) => {
    file ??= wave()
    return http.body(new Uint8Array(file), 200, {
      'Content-Type': 'audio/wav',
      'Cache-Control': 'public, max-age=604800',
    })
  })

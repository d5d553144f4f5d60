// The papers of a store. Everybody may see them who can read a picture with four letters; each picture is good for one try.
import { randomInt, randomUUID } from 'node:crypto'
import type { getImageCaptchaApi, getStoreCertificatesApi } from '@/api/mall/stores'
import { answer, operations } from '../../core/server'
import { between, chance, slice } from '../../core/world'
import { n, svg } from '../../pictures/paint'
import { deny, storeBy } from '../../trade/records'

const codes = slice(() => new Map<string, string>())
/** What the newest picture reads: for tests. */
export const captchaCode = (...world: Parameters<typeof codes>) => [...codes(...world).values()].at(-1)

/** Without those that look like others. */
const letters = 'ACEFHKMNPRTUWXY3479'
const size = { w: 240, h: 96 }

function draw(code: string, seed: string) {
  const colour = (at: number) => `hsl(${Math.round(chance(`${seed}${at}`) * 360)} 55% 38%)`
  const signs = [...code].map((letter, at) => {
    const [x, y, turn] = [38 + at * 54, between(58, 74, `${seed}y${at}`), between(-24, 24, `${seed}t${at}`)]
    return `<text x="${x}" y="${n(y)}" transform="rotate(${n(turn)} ${x} ${n(y)})" font-size="54" font-weight="700" font-family="Georgia, serif" text-anchor="middle" fill="${colour(at)}">${letter}</text>`
  })
  const scratches = [0, 1, 2].map((at) => {
    const height = (end: string) => n(between(10, 86, `${seed}${end}${at}`))
    return `<path d="M0 ${height('a')}Q120 ${height('b')} 240 ${height('c')}" fill="none" stroke="${colour(at + 9)}" stroke-width="2.500"/>`
  })
  return svg(size, `<rect width="240" height="96" fill="#EEF3F8"/>${signs.join('')}${scratches.join('')}`)
}

export default operations({
  'GET captcha': answer<typeof getImageCaptchaApi>(({ world, me: _ }) => {
    const key = randomUUID()
    const code = Array.from({ length: 4 }, () => letters[randomInt(letters.length)]).join('')
    codes(world).set(key, code)
    return { key, captcha: `data:image/svg+xml,${encodeURIComponent(draw(code, key))}` }
  }),
  'POST store/certificate/:mer_id': answer<typeof getStoreCertificatesApi>(({ world, me: _, params, data }) => {
    const right = codes(world).get(data.key)
    codes(world).delete(data.key)
    if (!right || right !== String(data.code).trim().toUpperCase()) throw deny('验证码错误，请重新输入')
    const { certificate, qualifications } = storeBy(world, params.mer_id).settings
    return [certificate, ...qualifications].filter(Boolean)
  }),
})

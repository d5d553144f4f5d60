// The picture host: every address draws something that fits its name.
//
//     /pictures/goods/headphone.svg       goods; headphone~blue.svg dyed, headphone-2.svg to -5.svg from other sides
//     /pictures/faces/panda.svg           a round avatar
//     /pictures/scenes/steaming-bowl.svg  a thing where it belongs; -2, -3 … are other pictures of it
//     /pictures/shops/bread.svg?text=…    a shop seen from the street; /signs/bread.svg its round sign
//     /pictures/banners/fire+tulip.svg?text=…&note=…
//     /pictures/posters/wrapped-gift.svg?text=…&note=…
//     /pictures/tiles/fire.svg?hue=28     the picture of a shortcut
//     /pictures/things/purse.svg          the thing alone, without a ground
//     /pictures/papers/licence.svg?text=…&note=…   also card-portrait and card-emblem, the sides of an identity card
//     /qr.svg?text=…
//
// `w` and `h` give the size. The names are those of @iconify-json/fluent-emoji-flat.
import { Hono, type Context } from 'hono'
import { toString as qrCode } from 'qrcode'
import { asset } from '../pictures/assets'
import { anyEmoji, emoji, emojiIn, emojiSheet, isDye, isEmoji } from '../pictures/emoji'
import { face } from '../pictures/faces'
import { banner, shopFront, shopSign } from '../pictures/fronts'
import { goods } from '../pictures/goods'
import { svg, type Size } from '../pictures/paint'
import { paper } from '../pictures/papers'
import { poster } from '../pictures/posters'
import { scene } from '../pictures/scenes'
import { tile } from '../pictures/tiles'

interface Wish {
  size: Size
  /** As the address has it; `names` are emoji that fit. */
  stem: string
  name: string
  names: string[]
  dye?: string
  number: number
  text: string
  note: string
  hue?: number
}

const kinds: Record<string, { size: [number, number]; draw: (wish: Wish) => string }> = {
  goods: { size: [800, 800], draw: ({ size, name, dye, number }) => goods(size, { name, dye, shot: number }) },
  faces: { size: [200, 200], draw: ({ size, name }) => face(size, name) },
  scenes: { size: [900, 1200], draw: ({ size, name, number }) => scene(size, name, number) },
  shops: { size: [800, 600], draw: ({ size, name, text }) => shopFront(size, name, text) },
  signs: { size: [200, 200], draw: ({ size, name }) => shopSign(size, name) },
  tiles: { size: [208, 208], draw: ({ size, name, hue }) => tile(size, name, hue) },
  things: {
    size: [112, 112],
    draw: ({ size: { w, h }, name }) => svg({ w, h }, emoji(name, w / 2, h / 2, Math.min(w, h))),
  },
  papers: { size: [800, 505], draw: ({ size, stem, text, note }) => paper(size, stem, text, note) },
  posters: { size: [600, 845], draw: ({ size, name, text, note }) => poster(size, name, text, note) },
  banners: { size: [750, 300], draw: ({ size, names, text, note }) => banner(size, names, text, note) },
}

/** Pictures of a video are the scene that the video was made of. */
const clean = (path: string) =>
  path
    .replace(/^.*\/pictures\//, '')
    .replace(/^\/*(qny|mall)\//, '')
    .replace(/^\/*(video\/videoFrame|sandbox\/media)\//, 'scenes/')
    .replace(/\.[a-z0-9]+$/i, '')

/** "%7E" and the like; whatever else an address holds only chooses a picture. */
const plain = (path: string) =>
  path.replace(/%([2-7][0-9a-f])/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)))

function draw(path: string, query: Record<string, string>) {
  const named = clean(plain(path))
  const [folder, ...rest] = named.split('/')
  const kind = Object.hasOwn(kinds, folder!) ? kinds[folder!]! : undefined
  const upright = path.includes('/videoFrame/')
  const [width, height] = upright
    ? [540, 960]
    : (kind?.size ?? (/bg|bck|header|title/i.test(named) ? [750, 400] : [240, 240]))
  const side = (wanted: string | undefined, other: number) =>
    Math.min(2400, Math.max(16, Math.round(Number(wanted) || other)))
  const w = side(query.w, query.h ? (Number(query.h) * width) / height : width)
  const size = { w, h: side(query.h, (w * height) / width) }
  if (named.endsWith('static/look')) return emojiSheet()
  if (!kind) return asset(size, named)

  const [, stem, dye, number] = /^(.*?)(?:~([a-z]+))?(?:-(\d))?$/.exec(rest.join('/'))!
  const known = (text: string) => (isEmoji(text) ? text : (emojiIn(text) ?? anyEmoji(text)))
  const names = stem!.split('+').map(known)
  return kind.draw({
    size,
    stem: stem!,
    names,
    name: names[0]!,
    dye: isDye(dye) ? dye : undefined,
    number: Number(number ?? 1),
    text: query.text ?? '',
    note: query.note ?? '',
    hue: query.hue ? Number(query.hue) : undefined,
  })
}

/** The mall keeps fixed pictures of its own, and so do the pages of its site. */
const addresses = ['/pictures/*', '/mall/static/*', '/mall/packages/mall/static/*']

/** Whoever scans a path has to know where it leads from. */
function textOf({ req }: Context) {
  const text = req.query('text') || 'Quvaro'
  return text.startsWith('/') ? new URL(text, req.url).href : text
}

export const drawn = (http: Context, drawing: string) =>
  http.body(drawing, 200, {
    'Content-Type': 'image/svg+xml; charset=utf-8',
    'Cache-Control': 'public, max-age=604800',
  })

export default () =>
  new Hono()
    .on('GET', addresses, (http) => drawn(http, draw(http.req.path, http.req.query())))
    .get('/qr.svg', async (http) => drawn(http, await qrCode(textOf(http), { type: 'svg', margin: 2, width: 400 })))

// The app's own small pictures under /images/…: signs for controls, the logo, empty states, backgrounds.
// Their names tell what they show; what has no row here becomes an emoji that its words or its hash choose.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { between, pick } from '../core/world'
import { anyEmoji, emoji, emojiIn } from './emoji'
import { example } from './examples'
import { font, ground, hsl, n, svg, type Size } from './paint'

/**
 * Turns the path of a picture into a drawing. `asset` takes the last part of the path and tries
 * its tests in turn; the first that fits chooses a drawing function, such as `empty`, `backdrop`
 * or `sign`. The two tables translate words in names into icons: `controls` into line signs,
 * `meanings` into emoji. The icon set is read once, when the module loads, and shared by all
 * drawings.
 */
const signs = JSON.parse(
  readFileSync(createRequire(import.meta.url).resolve('@iconify-json/mingcute/icons.json'), 'utf8'),
) as { icons: Record<string, { body: string }> }

/**
 * The first row that fits wins, so narrow rows stand above wide ones: `like_active` must come
 * before `like`, or it would get the hollow heart. The lookaheads keep "background" from counting
 * as "back" and leave "download" to its own row further down.
 */
const controls: [RegExp, string][] = [
  [/close|delete|remove|shear/, 'close-line'],
  [/left|back(?!g)/, 'left-line'],
  [/top|-up\b/, 'up-line'],
  [/down(?!load)|sort/, 'down-line'],
  [/arr[ao]w/, 'right-line'],
  [/search/, 'search-line'],
  [/share/, 'share-forward-line'],
  [/like_active|dianzan.*4/, 'heart-fill'],
  [/like|dianzan/, 'heart-line'],
  [/favorite_active|star-active/, 'star-fill'],
  [/favorite|star|collect/, 'star-line'],
  [/location|address|navigation|map/, 'location-line'],
  [/phone/, 'phone-line'],
  [/edit|bianji/, 'edit-line'],
  [/check-active|yes|gou|sucsess|success/, 'check-circle-fill'],
  [/look|eye|preview/, 'eye-2-line'],
  [/set(_icon|$)/, 'settings-3-line'],
  [/qr|code/, 'qrcode-2-line'],
  [/play/, 'play-circle-fill'],
  [/download/, 'download-2-line'],
  [/lock/, 'lock-line'],
  [/refresh/, 'refresh-2-line'],
  [/upload|up_img|add\b/, 'add-circle-line'],
]

/**
 * Here too the first row wins: "order_goods" reaches `order` before `good` and becomes a
 * clipboard.
 */
const meanings: [RegExp, string][] = [
  [/orvo/, 'ringed-planet'],
  [/cart/, 'shopping-cart'],
  [/coupon|quan|ticket/, 'admission-tickets'],
  [/red-?(packet|envelope)|hongbao/, 'red-envelope'],
  [/vip|huiyuan/, 'crown'],
  [/coin|jf-|gold/, 'coin'],
  [/wallet|finance|pay|bank/, 'money-bag'],
  [/sto?re|mall|shop/, 'convenience-store'],
  [/order/, 'clipboard'],
  [/notice|msg|message/, 'bell'],
  [/video/, 'clapper-board'],
  [/music/, 'musical-note'],
  [/commen/, 'memo'],
  [/good|product|commodity/, 'package'],
  [/people/, 'busts-in-silhouette'],
  [/medal|tiyanguan|regimental|performance|rank|award|prize/, 'trophy'],
  [/treasure|gift|box/, 'wrapped-gift'],
  [/sign/, 'calendar'],
  [/deliver/, 'delivery-truck'],
  [/mission|task/, 'bullseye'],
  [/plant/, 'seedling'],
  [/service|help/, 'headphone'],
  [/home/, 'house-with-garden'],
  [/mentor|teach/, 'graduation-cap'],
]

/**
 * An emoji named outright goes before the table. When neither knows the name the result is
 * undefined, and each caller supplies its own substitute.
 */
const meant = (name: string) => emojiIn(name) ?? meanings.find(([words]) => words.test(name))?.[1]

/**
 * Drawn on a grid of 32 and scaled, so size 64 doubles everything. The background from `ground`
 * gets its scale and round corners by text replacement, which touches only the first `<rect `.
 */
const logo = (size: number) =>
  svg(
    { w: size, h: size },
    ground({ w: 32, h: 32 }, ['#3ACAFF', '#1B9AFF']).replace(
      '<rect ',
      `<rect transform="scale(${size / 32})" rx="7" `,
    ) +
      `<g transform="scale(${size / 32})" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round"><circle cx="15" cy="15" r="7"/><path d="m19 19 6 6"/></g>`,
  )

/** The logo with the app's name beside it, as posters carry it. */
const wordmark = () =>
  svg(
    { w: 414, h: 122 },
    logo(122) +
      `<text x="142" y="90" font-size="82" font-weight="700" fill="#111" textLength="262" lengthAdjust="spacingAndGlyphs" ${font}>Quvaro</text>`,
  )

/**
 * Icons are drawn on a grid of 24, so size 48 scales by 2. The name must exist in the icon set, or
 * reading its body throws.
 */
function sign(size: number, name: string, colour: string) {
  return svg(
    { w: size, h: size },
    `<g transform="scale(${n(size / 24)})" color="${colour}">${signs.icons[name]!.body}</g>`,
  )
}

function empty(size: Size, name: string) {
  const { w, h } = size
  // Everything is measured in parts of the shorter side, outwards from the middle, so wide and
  // tall pictures keep their proportions. For 400 by 300 the unit is 300 and the large circle has
  // a radius of 108.
  const unit = Math.min(w, h)
  const dot = (x: number, y: number, r: number, colour: string) =>
    `<circle cx="${n(w / 2 + unit * x)}" cy="${n(h / 2 + unit * y)}" r="${n(unit * r)}" fill="${colour}"/>`
  return svg(
    size,
    dot(0, -0.02, 0.36, '#EAF3FC') +
      dot(-0.36, -0.26, 0.035, '#D6E8FA') +
      dot(0.38, -0.14, 0.05, '#E3EEFB') +
      dot(0.3, -0.34, 0.022, '#C9E0F8') +
      `<ellipse cx="${n(w / 2)}" cy="${n(h / 2 + unit * 0.3)}" rx="${n(unit * 0.3)}" ry="${n(unit * 0.035)}" fill="#CFDDEC"/>` +
      emoji(name, w / 2, h / 2 + unit * 0.02, unit * 0.5, { dye: 'haze', opacity: 0.8 }),
  )
}

/** A calm ground for texts. */
function backdrop(size: Size, name: string) {
  const { w, h } = size
  // Chosen by the name, so the same picture keeps its colour each time.
  const hue = pick([205, 214, 22, 262], name)
  // Each letter makes a seed of its own. With one seed for x and y, all spots would lie on the
  // diagonal.
  const spot = (index: number) =>
    `<circle cx="${n(w * between(0, 1, `${name}x${index}`))}" cy="${n(h * between(0, 1, `${name}y${index}`))}" r="${n(Math.max(w, h) * between(0.14, 0.34, `${name}r${index}`))}" fill="#fff" opacity=".2"/>`
  return svg(size, ground(size, [hsl(hue, 86, 72), hsl(hue + 16, 88, 86)]) + [1, 2, 3, 4].map(spot).join(''))
}

/** Paper for certificates: a double frame, and room for the texts. */
function paper() {
  // The inset counts on both sides: 28 leaves a frame 654 wide and 1096 high.
  const frame = (inset: number, width: number) =>
    `<rect x="${inset}" y="${inset}" width="${710 - 2 * inset}" height="${1152 - 2 * inset}" rx="12" fill="none" stroke="#D9B36C" stroke-width="${width}"/>`
  return svg(
    { w: 710, h: 1152 },
    `<rect width="710" height="1152" fill="#FFFDF8"/>${frame(28, 6)}${frame(42, 2)}` +
      `<circle cx="355" cy="420" r="200" fill="#FBF3E2"/><path d="M250 208h210" stroke="#D9B36C" stroke-width="2"/>`,
  )
}

export function asset(size: Size, path: string) {
  // Several tests below look at the end of the name, so they expect it without a file extension.
  const name = path.split('/').at(-1)!.toLowerCase()
  const side = Math.min(size.w, size.h)
  if (name.startsWith('certificate')) return paper()
  const shown = example(name)
  if (shown) return shown
  // Has to stand before the next test, which would also fit this name and draw the logo without
  // its text.
  if (name === 'pexi_logo') return wordmark()
  if (/logo$|^login$/.test(name)) return logo(side)
  if (/^(no|null|empty)|null|empty/.test(name)) return empty(size, meant(name.replace(/^no_?/, '')) ?? 'card-file-box')
  if (/^f$|avat|avart|profile|portrait|m[ae]n_img/.test(name)) return sign(side, 'user-3-fill', '#B9CDE2')
  // Comes before the controls, so "map_bg" becomes a ground and not a location sign.
  if (/(bg|bck|header|cover|gd)\d*$/.test(name)) return backdrop(size, name)
  const control = controls.find(([words]) => words.test(name))
  // White in the name decides first. Otherwise a filled or active sign is blue, even if only the
  // icon says so, as with "play"; the rest are grey.
  if (control)
    return sign(
      side,
      control[1],
      /white/.test(name) ? '#fff' : /active|fill/.test(control[1] + name) ? '#1B9AFF' : '#555B66',
    )
  // The factor leaves a margin: in 100 by 60 the emoji is 51.6 wide.
  return svg(size, emoji(meant(name) ?? anyEmoji(name), size.w / 2, size.h / 2, side * 0.86))
}

import { expect, test } from 'vitest'
import { isEmoji } from '../pictures/emoji'
import { accounts } from '../world/people'
import { createWorld } from '../core/world'
import { sampleGoods } from '../world/goods'
import { sampleShops } from '../world/shops'
import { notices, posts, welcome } from '../world/texts'
import media from './media'
import pictures from './pictures'

async function pictureAt(path: string) {
  const reply = await pictures().request(path)
  const drawing = new DOMParser().parseFromString(await reply.text(), 'image/svg+xml').documentElement
  return {
    type: reply.headers.get('Content-Type'),
    root: drawing.tagName,
    width: drawing.getAttribute('width'),
    height: drawing.getAttribute('height'),
  }
}

test.each([
  ['/pictures/goods/headphone~blue-2.svg', 800, 800],
  ['/pictures/scenes/steaming-bowl.svg?w=600&h=400', 600, 400],
  ['/pictures/scenes/steaming-bowl.svg?w=450', 450, 600],
  // Names that nobody knows, old prefixes, other endings.
  ['/pictures/qny/images/home/nullImg.png', 240, 240],
  ['/pictures/video/videoFrame/camping.jpg', 540, 960],
  ['/pictures/qny/sandbox/pictures/faces/panda.svg', 200, 200],
  ['/pictures/goods/constructor/%E6%A1%83%.webp', 800, 800],
  ['/pictures/', 240, 240],
  ['/mall/static/images/noCart.png', 240, 240],
])('%s draws something', async (path, width, height) => {
  expect(await pictureAt(path)).toEqual({
    type: 'image/svg+xml; charset=utf-8',
    root: 'svg',
    width: String(width),
    height: String(height),
  })
})

test('a text with signs of its own does not break the picture', async () => {
  const reply = await pictures().request('/pictures/shops/bread.svg?text=A%26B%3C3')
  expect(await reply.text()).toContain('>A&amp;B&lt;3</text>')
})

test('every picture that the sample world names is a known one', () => {
  const addresses = [
    ...accounts(createWorld()).flatMap(({ avatar, bg_img }) => [avatar, bg_img]),
    ...sampleShops.flatMap(({ logo, picture }) => [logo, picture]),
    ...sampleGoods.flatMap(({ pictures, skus }) => [...pictures, ...skus.map(({ picture }) => picture)]),
    ...posts.flatMap(({ cover, pictures, content }) => [
      cover,
      ...pictures,
      ...[...content.matchAll(/src="(.+?)"/g)].map(([, address]) => address!),
    ]),
  ]
  const names = addresses.map(
    (address) => /\/[a-z]+\/([a-z0-9-]+?)(?:~[a-z]+)?(?:-\d)?\.svg/.exec(address)?.[1] ?? address,
  )
  expect([...names, welcome.sign, ...notices.map(({ sign }) => sign)].filter((name) => !isEmoji(name))).toEqual([])
})

test.each([
  ['bytes=0-3', 206, 4, /^bytes 0-3\//],
  ['bytes=-10', 206, 10, /^bytes \d+-\d+\//],
  ['bytes=99999999-', 416, 0, /^bytes \*\//],
])('a player that asks for %s gets that part', async (range, status, length, part) => {
  const reply = await media().request('/media/see-you.mp3', { headers: { Range: range } })
  expect(reply.status).toBe(status)
  expect((await reply.arrayBuffer()).byteLength).toBe(length)
  expect(reply.headers.get('Content-Range')).toMatch(part)
})

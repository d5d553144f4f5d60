// Pictures and videos that the platform offers to whoever writes a post.
import type { Material, MaterialType, publishApi } from '@/api/content/publish'
import { answer, operations, paged } from '../core/server'
import { chance, shuffled } from '../core/world'
import { media, picture } from '../world/pictures'

/** The things that the pictures show, each seen in several ways. */
const pictures: Record<string, string> = {
  风景: 'mountain sunrise-over-mountains camping water-wave sunset evergreen-tree national-park rainbow beach-with-umbrella desert-island snow-capped-mountain',
  美食: 'steaming-bowl pot-of-food shallow-pan-of-food croissant shortcake dumpling sushi pizza hamburger teapot hot-beverage bubble-tea doughnut',
  城市: 'cityscape night-with-stars ferris-wheel bridge-at-night bus bicycle metro taxi',
  花草: 'potted-plant tulip sunflower cherry-blossom rose bouquet hibiscus cactus lotus',
  宠物: 'dog-face cat-face hamster rabbit-face parrot turtle',
  运动: 'running-shoe basketball soccer-ball badminton tennis sailboat kite',
  节日: 'red-envelope red-paper-lantern fireworks wrapped-gift balloon party-popper moon-cake birthday-cake',
}

/** Seconds of each clip. */
const clips: Record<string, Record<string, number>> = {
  风景: { 'sunrise-over-mountains': 7, 'water-wave': 7, camping: 8 },
  生活: { 'steaming-bowl': 5, 'dog-face': 5, 'night-with-stars': 6 },
}

/**
 * Portrait, square and landscape, as the query that asks for the picture in that size.
 */
const shapes = ['w=900&h=1200', 'w=1000&h=1000', 'w=1200&h=900']

/**
 * Built once when the module loads, so ids and order stay fixed while it runs. Pictures count
 * their categories from 1 and videos from 101, which keeps the ids apart. With seven shots of
 * eleven things, 风景 holds 77 pictures, and all things appear in one shot before the next begins.
 */
const shelves: Record<MaterialType, { cate_id: number; name: string; items: Material[] }[]> = {
  image: Object.entries(pictures).map(([name, things], at) => ({
    cate_id: at + 1,
    name,
    items: [1, 2, 3, 4, 5, 6, 7].flatMap((shot) =>
      things.split(' ').map((thing): Material => {
        // The first shot has no number: tulip gives scenes/tulip.svg, and its second shot
        // scenes/tulip-2.svg.
        const address = picture(`scenes/${thing}${shot > 1 ? `-${shot}` : ''}.svg`)
        // The shape is drawn from the address, so a picture keeps its own: a chance of 0.5 gives
        // 1.5, rounded down to 1, the square one.
        return {
          type: 'image',
          url: `${address}?${shapes[Math.floor(chance(address) * 3)]}`,
          thumb_url: `${address}?w=300&h=300`,
        }
      }),
    ),
  })),
  video: Object.entries(clips).map(([name, seconds], at) => ({
    cate_id: at + 101,
    name,
    items: Object.entries(seconds).map(([clip, video_duration]): Material => ({
      type: 'video',
      url: media(`${clip}.mp4`),
      video_duration,
    })),
  })),
}

/**
 * Anything other than 'video', even a missing type, gets the pictures.
 */
const shelvesOf = (type: unknown) => shelves[type === 'video' ? 'video' : 'image']

/**
 * Category ids are compared as text, and an unknown one gives an empty page. The random list mixes
 * the time into each url's seed, so the order changes from one moment to the next, and nine items
 * are sent at most.
 */
export default operations({
  'GET material/category': answer<typeof publishApi.getMaterialtCategoryApi>(({ data }) => ({
    items: shelvesOf(data.type).map(({ cate_id, name }) => ({ cate_id, name })),
  })),
  'GET material/list': answer<typeof publishApi.getMaterialListApi>(({ data }) =>
    paged(shelvesOf(data.type).find(({ cate_id }) => String(cate_id) === data.cate_id)?.items ?? [], data),
  ),
  'GET material/randomList': answer<typeof publishApi.getMaterialtRandomListApi>(({ world, data }) =>
    shuffled(
      shelvesOf(data.type).flatMap(({ items }) => items),
      ({ url }) => url + world.now(),
    ).slice(0, 9),
  ),
})

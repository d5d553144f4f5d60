// What the people of the sample world have posted. The texts stand in the tables beside this file.
import { between, chance, pick } from '../../core/world'
import { sampleGoods } from '../goods'
import { idOf } from '../people'
import { media, picture } from '../pictures'
import { places, type Place, type PlaceKey } from '../places'
import { sampleShops } from '../shops'
import { aboutCity } from './articles-city'
import { aboutHome } from './articles-home'
import type { Topic } from './comments'
import { lessonRows } from './lessons'
import { notes } from './notes'
import { videos } from './videos'

export * from './chats'
export { answers, comments, remarks, type Topic } from './comments'
export { lessonCategories } from './lessons'
export { notices, welcome, type SystemNoticeText } from './notices'

export type NoteRow = [author: string, title: string, pictures: string, topic: Topic, place: PlaceKey, text: string]
export type ArticleRow = [author: string, title: string, cover: string, topic: Topic, place: PlaceKey, text: string]
export type VideoRow = [author: string, clip: string, topic: Topic, place: PlaceKey, text: string]

export interface SamplePost {
  id: number
  type: 'note' | 'article' | 'video'
  /** `id` of a person. */
  author: number
  title: string
  /** Plain text; HTML for articles; empty for videos. */
  content: string
  cover: string
  /** Of a note, the cover first. */
  pictures: string[]
  video: string
  /** Size of the video. */
  width: number
  height: number
  topic: Topic
  place: Place
  /** `product_id`s of the author's own shop. */
  goods: number[]
  minutes_ago: number
  views: number
  likes: number
  favourites: number
  shares: number
}

const shapes = ['w=900&h=1200', 'w=900&h=1200', 'w=1000&h=1000', 'w=1200&h=900']
const scene = (name: string, shape: string) => picture(`scenes/${name}.svg?${shape}`)

/** As people write in the editor: paragraphs stand an empty one apart. */
const toHtml = (text: string) =>
  text
    .trim()
    .split('\n\n')
    .map((part) => {
      if (part.startsWith('## ')) return `<h3>${part.slice(3)}</h3>`
      const image = /^\[(.+)\]$/.exec(part)?.[1]
      return image ? `<p><img src="${scene(image, 'w=1200&h=800')}" alt=""></p>` : `<p>${part}</p>`
    })
    .join('')
    .replace(/<\/p>(?=<p>[^<])/g, '</p><p><br></p>')

/** What a picture shows: "tulip" of "scenes/tulip-2.svg". */
const thingOn = (address: string) => /([a-z-]+?)(?:-\d+)?(?:~\w+)?\.svg/.exec(address)?.[1]

function post(
  author: string,
  title: string,
  topic: Topic,
  place: PlaceKey,
  own: Pick<SamplePost, 'type' | 'cover'> & Partial<SamplePost>,
): SamplePost {
  const views = Math.floor(180 + 90_000 * chance(`${title}${author}`) ** 4)
  const shop = sampleShops.find(({ owner }) => owner === idOf(author))
  const shelf = sampleGoods.filter(({ mer_id }) => mer_id === shop?.mer_id)
  const shown = new Set([own.cover, ...(own.pictures ?? [])].map(thingOn))
  const fitting = shelf.filter(({ pictures }) => shown.has(thingOn(pictures[0]!)))
  return {
    id: 0,
    author: idOf(author),
    title,
    content: '',
    pictures: [],
    video: '',
    width: 0,
    height: 0,
    topic,
    place: places[place],
    goods: (fitting.length || !shelf.length ? fitting.slice(0, 2) : [pick(shelf, title)]).map(
      ({ product_id }) => product_id,
    ),
    minutes_ago: Math.floor(12 + 60 * 24 * 70 * chance(`${title}when`) ** 2),
    views,
    likes: Math.floor(views * between(0.04, 0.3, title)),
    favourites: Math.floor(views * between(0.01, 0.08, title)),
    shares: Math.floor(views * between(0.002, 0.02, title)),
    ...own,
  }
}

/** Sixty posts, the newest first. */
export const posts: readonly SamplePost[] = [
  ...notes.map(([author, title, names, topic, place, content]) => {
    const shape = pick(shapes, title)
    const pictures = names.split(' ').map((name) => scene(name, shape))
    return post(author, title, topic, place, { type: 'note', content, cover: pictures[0]!, pictures })
  }),
  ...[...aboutHome, ...aboutCity].map(([author, title, cover, topic, place, text]) =>
    post(author, title, topic, place, { type: 'article', content: toHtml(text), cover: scene(cover, 'w=1200&h=900') }),
  ),
  ...videos.map(([author, clip, topic, place, text], index) =>
    // The first one of a clip shows how it begins; the others chose a cover of their own.
    post(author, text, topic, place, {
      type: 'video',
      cover: scene(`${clip}-${(index % 3) + 1}`, 'w=540&h=960'),
      video: media(`${clip}.mp4`),
      width: 540,
      height: 960,
    }),
  ),
]
  .sort((one, other) => one.minutes_ago - other.minutes_ago)
  .map((one, index, all) => ({ ...one, id: all.length - index }))

/** The lessons in the order in which they are read. */
export const lessons = lessonRows.map(([category, kind, picture, title, text]) => {
  const pictures = kind === 'note' ? picture.split(' ').map((name) => scene(name, 'w=1000&h=1000')) : []
  const cover =
    pictures[0] ?? (kind === 'video' ? scene(`${picture}-1`, 'w=540&h=960') : scene(picture, 'w=1200&h=900'))
  const video =
    kind === 'video' ? { video: media(`${picture}.mp4`), width: 540, height: 960 } : { video: '', width: 0, height: 0 }
  return { category, type: kind, title, content: kind === 'article' ? toHtml(text) : text, pictures, cover, ...video }
})

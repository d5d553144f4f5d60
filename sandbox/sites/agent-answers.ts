// What the AI agent knows: the help texts and entries of the app, goods and shops of the sample world, and a little about cooking.
import { distance, type Place } from '@/views/map/places'
import { manual } from '../content/earning/help'
import { functionEntries } from '../content/entries'
import { yuan } from '../core/amounts'
import type { World } from '../core/world'
import { priceOf, productsForSale } from '../trade/products'
import { trade, type Product, type Store } from '../trade/records'
import { lessonCategories } from '../world/texts'
import { lessonRows } from '../world/texts/lessons'
import { dishes, menu, ways } from '../world/texts/assistant'

type Event = { type: string; format?: string; content: unknown; is_thought?: boolean }

interface Question {
  said: string
  /** The question, with synonyms replaced by the app's own words. */
  text: string
  words: Set<string>
  /** The beginning of what is to be done, such as 修鞋. */
  work?: string
  here?: Place
}

/** What people say, and what it is called here. */
const otherWords: [RegExp, string][] = [
  [/爬山/, '登山'],
  [/雨伞?/, '伞'],
  [/礼物|礼品|送人/, '鲜花 茶叶 文具'],
  [/([鞋靴帽裤裙袜被杯椅])[子店]/, '$1'],
  [/吃饭|餐厅|饭店|[早午晚]餐|好吃的|吃什么/, '本地美食'],
  [/书店/, '书屋'],
  [/宠物店?/, '猫罐头'],
  [/衣服/, '上衣裙子'],
  [/改[裤裙]/, '改衣服'],
  [/自行车/, '单车'],
]
const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })

function read(said: string, here?: Place): Question {
  const text = [said, ...otherWords.flatMap(([word, ours]) => word.exec(said)?.[0].replace(word, ours) ?? [])].join(' ')
  const words = new Set(Array.from(segmenter.segment(text.replace(/[的店]/g, ' ')), ({ segment }) => segment))
  return { said, text, words, work: /[修洗擦改配]\S|保养/.exec(said)?.[0], here }
}

/** Things with a name of one character. It counts only where it stands alone: 伞, but not in 降落伞. */
const short = '鞋靴帽袜裤裙衣被伞包表笔书灯椅锅杯车茶面粥饭蛋鱼虾蟹花'

/** How much of a name's end was asked for: 登山鞋 of 防滑登山鞋. The end says what a thing is, the rest what it is like. */
function matchOf({ text, words }: Question, name: string) {
  const ends = [...name].map((_, at) => name.slice(at))
  return ends.find((end) => (end.length > 1 ? text.includes(end) : short.includes(end) && words.has(end)))?.length ?? 0
}

const pairsOf = (text: string) =>
  [...text].map((_, at) => text.slice(at, at + 2)).filter((pair) => /^\p{L}{2}$/u.test(pair))
const shared = ({ text }: Question, name: string) => pairsOf(name).filter((pair) => text.includes(pair)).length

/** All that fit equally well, and no others. */
function best<Item>(items: readonly Item[], scoreOf: (item: Item) => number, least = 1) {
  const scored = items.map((item) => ({ item, score: scoreOf(item) }))
  const most = Math.max(least, ...scored.map(({ score }) => score))
  return scored.filter(({ score }) => score === most).map(({ item }) => item)
}

/** In pieces, as it is being written. */
const chat = (text: string): Event[] => (text.match(/.{1,24}|\n/g) ?? []).map((content) => ({ type: 'chat', content }))

/** "丹东 99 草莓 当天空运" tells first where it comes from. */
const nounOf = (name: string) => name.replace(/^(\S\S \d+|\d\S) /, '').split(' ')[0]!
/** Some are called 穿的 or 吃的, which is no name for what lies on them. */
const shelfName = (shelf: string) => (shelf.endsWith('的') ? '' : shelf)

/** How well it is what was asked for. Whoever wants shoes repaired wants none that are for sale, but 洗衣液 is. */
function fit(question: Question, { kind, name, shelf }: Product) {
  const { work } = question
  const noun = nounOf(name)
  if (kind === 'service') return work ? shared(question, noun) : 0
  const match = matchOf(question, noun) + matchOf(question, shelfName(shelf))
  return match && noun.includes(work ?? '') ? match + shared(question, noun) : 0
}

/** What a question about the app is about. */
const subjectOf = (text: string) =>
  text.replace(/怎么办?|为?什么|如何|多久|没有|哪里|可以|一个|[我你您的了到是能想要请问吗]/g, ' ')

function help({ said }: Question) {
  if (!/怎么|什么|如何|多久|能不能|哪里|在哪|吗/.test(said)) return
  const asked = pairsOf(subjectOf(said))
  const texts = [
    ...[...manual, ...ways].map(([title, answer]) => ({ title, answer, about: title })),
    ...lessonRows.map(([category, , , title, answer]) => ({
      title,
      answer,
      about: `${lessonCategories[category - 1]} ${title}`,
    })),
  ]
  const scoreOf = ({ answer, about }: (typeof texts)[number]) =>
    answer ? asked.filter((pair) => subjectOf(about).includes(pair)).length : 0
  const [found] = best(texts, scoreOf, Math.max(1, asked.length / 2))
  return found && chat(`**${found.title}**\n\n${found.answer.trim()}`)
}

function entries({ said }: Question): Event[] | undefined {
  if (!/打开|进入|功能/.test(said)) return
  const asked = said.replace(/帮我|给我|打开|进入|功能|[，。！!【】\s]/g, '')
  const found = functionEntries.filter(
    ({ title, desc }) => asked && (asked.includes(title) || (title + desc).includes(asked)),
  )
  return [
    { type: 'app', content: found.slice(0, 5).map(({ title, image, url, target }) => ({ title, image, url, target })) },
  ]
}

function shops(world: World, question: Question): Event[] | undefined {
  const { text, here } = question
  if (!/附近|哪家|哪里|哪儿|本地美食/.test(text)) return
  const goods = productsForSale(world)
  function scoreOf({ id, name, category, about }: Store) {
    if ([category, ...about.split(/[，。、]/)].some((part) => part && text.includes(part))) return 9
    return Math.max(
      question.work ? 0 : matchOf(question, name),
      ...goods.filter(({ store }) => store === id).map((each) => fit(question, each)),
    )
  }
  const found = best(trade(world).stores, scoreOf)
  if (!found.length)
    return [{ type: 'store', format: 'text', content: '抱歉，附近的商家里没有找到您要的。换个说法再试试？' }]
  if (here) found.sort((one, other) => distance(here, one) - distance(here, other))
  return [
    { type: 'store', format: 'text', is_thought: true, content: '在附近的店里找，先看卖什么、做什么，再看距离。' },
    { type: 'store', format: 'text', content: here ? '找到了，离您近的在前面：' : '找到了：' },
    {
      type: 'store',
      format: 'json',
      content: found.slice(0, 3).map(({ name, address, latitude: lat, longitude: long, picture: image }) => ({
        name,
        address,
        lat,
        long,
        image,
      })),
    },
  ]
}

function cooking({ text }: Question) {
  const dish = dishes.find(([name]) => name.test(text))
  if (/食谱|减脂/.test(text)) return chat(menu)
  if (/怎么[做炒煮烧蒸炖]|做法/.test(text))
    return chat(dish?.[1] ?? '这道菜我还不会做。番茄炒蛋、清蒸鲈鱼、蒜蓉西兰花和番茄豆腐汤，可以问我。')
}

function products(world: World, question: Question): Event[] | undefined {
  const wants = question.work || /推荐|买|多少钱|有没有|想要|礼物|礼品|送/.test(question.said)
  const limit = Number(/(\d+)\s*(?:[块元]|以内|以下)/.exec(question.said)?.[1] ?? Infinity)
  const fitting = best(
    productsForSale(world).filter(({ station }) => !station),
    (each) => fit(question, each),
    wants ? 1 : 3,
  )
  if (!fitting.length && !wants) return
  const thought = { type: 'product', format: 'text', is_thought: true, content: '先看商城里有没有，再比价格和销量。' }
  if (!fitting.length)
    return [
      thought,
      { type: 'product', format: 'text', content: '抱歉，商城里没有找到您要的。说出它叫什么，我再找一次。' },
    ]
  const affordable = fitting
    .filter((each) => priceOf(each) <= limit)
    .sort((one, other) => other.sales - one.sales)
    .slice(0, 3)
  const shown = affordable.length ? affordable : fitting.sort((one, other) => priceOf(one) - priceOf(other)).slice(0, 1)
  return [
    thought,
    {
      type: 'product',
      format: 'text',
      content: affordable.length ? `找到${shown.length}款：` : `${limit}元以内的没有，最便宜的是这款：`,
    },
    {
      type: 'product',
      format: 'json',
      content: shown.map((each) => ({
        product_id: each.id,
        image: each.pictures[0],
        store_name: each.name,
        price: yuan(priceOf(each)),
      })),
    },
  ]
}

const smallTalk: [RegExp, string][] = [
  [/^.{0,6}(谢谢|再见)/, '不客气，随时找我。'],
  [/^[你您]好|^在吗|是谁|[能会]做什么/, '您好！想买点什么，找家附近的店，还是想知道哪个功能怎么用？'],
  [
    /^/,
    '这个我还答不上来。我会推荐商品、找附近的店、打开功能，也知道几道菜的做法。别的问题，请在“我的—反馈建议”里告诉我们。',
  ],
]

/** `here` in GCJ-02. */
export function answerOf(world: World, query: string, here?: Place): Event[] {
  const question = read(query, here)
  return (
    help(question) ??
    entries(question) ??
    cooking(question) ??
    shops(world, question) ??
    products(world, question) ??
    chat(smallTalk.find(([said]) => said.test(query))![1])
  )
}

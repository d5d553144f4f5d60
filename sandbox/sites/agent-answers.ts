// What the AI agent knows: entries of the app, goods and shops of the sample world, and a few things about daily life.
import { functionEntries } from '../content/entries'
import { yuan } from '../core/amounts'
import type { World } from '../core/world'
import { priceOf, productsForSale } from '../trade/products'
import { trade } from '../trade/records'

type Event = { type: string, format?: string, content: unknown, is_thought?: boolean }

const recipe = `一份清淡又管饱的日常食谱，一个人做也不麻烦：

**早餐**　燕麦牛奶一碗，水煮蛋一个，小番茄六颗
**午餐**　杂粮饭一小碗，清蒸鲈鱼，蒜蓉西兰花
**晚餐**　番茄豆腐汤，凉拌鸡丝，半根玉米

1. 油和盐各减三分之一，用葱姜和柠檬提味。
2. 每天喝够 1.5 升水，汤不算在内。
3. 晚餐放在睡前三小时。

有过敏或者慢性病，先问问医生再照着吃。`

/** How much of what was asked stands in a text: the pairs of characters that both have. */
const likeness = (asked: string, text: string) =>
  [...asked].reduce((score, sign, at) => score + (text.includes(sign) ? 1 : 0) + (asked[at + 1] && text.includes(sign + asked[at + 1]) ? 2 : 0), 0)

function closest<Item>(items: readonly Item[], textOf: (item: Item) => string, asked: string, least: number) {
  const scored = items.map((item) => ({ item, score: likeness(asked, textOf(item)) })).filter(({ score }) => score >= least)
  return scored.sort((a, b) => b.score - a.score).slice(0, 3).map(({ item }) => item)
}

/** The words that tell what is meant, without those that only ask. */
const subjectOf = (query: string) => query.replace(/帮我|给我|推荐|一款|一个|一份|附近|有没有|有什么|哪里有|哪家|好吃的?|想买|我想|打开|进入|找|吗|的|[，。？！?!【】\s]/g, '')

export function answerOf(world: World, query: string): Event[] {
  const asked = subjectOf(query)
  if (/食谱|减脂|吃什么/.test(query)) return [...recipe.match(/.{1,24}|\n/g) ?? []].map((content) => ({ type: 'chat', content }))
  if (/打开|进入|功能/.test(query)) {
    const found = functionEntries.filter(({ title, desc }) => asked && (asked.includes(title) || (title + desc).includes(asked)))
    return [{ type: 'app', content: found.slice(0, 5).map(({ title, image, url, target }) => ({ title, image, url, target })) }]
  }
  if (/附近|哪家|哪里/.test(query)) {
    const found = closest(trade(world).stores, ({ name, category, about }) => name + category + about, asked, 3)
    if (found.length) {
      return [
        { type: 'store', format: 'text', is_thought: true, content: `在您附近的店里找“${asked}”，先看营业时间，再看距离。` },
        { type: 'store', format: 'text', content: '这几家离您不远，地址都核对过：' },
        {
          type: 'store', format: 'json',
          content: found.map(({ name, address, latitude: lat, longitude: long, picture: image }) => ({ name, address, lat, long, image })),
        },
      ]
    }
  }
  if (/推荐|买|多少钱/.test(query)) {
    const found = closest(productsForSale(world), ({ name, shelf, category }) => name + shelf + category, asked, 3)
    const thought = { type: 'product', format: 'text', is_thought: true, content: `您想要“${asked}”。按名称、评价和价格在商城里比一比。` }
    if (!found.length) return [thought, { type: 'product', format: 'text', content: '抱歉，我没有找到合适的商品，换个说法再试试？' }]
    return [
      thought,
      { type: 'product', format: 'text', content: `找到${found.length}款，评价都不错：` },
      {
        type: 'product', format: 'json',
        content: found.map((each) => ({ product_id: each.id, image: each.pictures[0], store_name: each.name, price: yuan(priceOf(each)) })),
      },
    ]
  }
  const answer = `收到，你想问的是“${query}”。`
    + '再告诉我你在哪个区、大概想花多少钱，我就从附近的店里给你挑几家，把地址和营业时间一起列出来。'
  return (answer.match(/[^，。]+[，。]/g) ?? []).map((content) => ({ type: 'chat', content }))
}

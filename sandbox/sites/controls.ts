// Controls of the sandbox, for tests, for scripts and for the cards beside the phone.
import { Hono } from 'hono'
import { captchaAnswer } from '../content/captcha'
import { conversations } from '../content/chats/conversations'
import { follows } from '../content/follows'
import { records, tasks } from '../content/earning/tasks/record'
import { stageOfGame } from '../content/hunt/competitions'
import { originOf, statusOf } from '../content/hunt/prizes'
import { prizeToClaim } from '../content/hunt/ranking-prizes'
import { hunt } from '../content/hunt/records'
import { feed, posts } from '../content/posts/record'
import { yuan } from '../core/amounts'
import { callLog, disturbNext } from '../core/controls'
import { writeLike } from '../core/dialects'
import type { World } from '../core/world'
import { running } from '../mall/activities/seckills'
import { customersOf } from '../mall/selling/customers'
import { buy, type End } from '../trade/history'
import { takings } from '../trade/orders'
import { productsForSale, shelfOf } from '../trade/products'
import { trade } from '../trade/records'
import { rewards } from '../trade/salesman-rewards'
import { balanceOf } from '../trade/wallets'
import { accounts, buyer, merchant, newcomer, personBy, salesman, secondMerchant } from '../world/people'

const ready = { buyer, merchant, merchant2: secondMerchant, salesman, newcomer }

/** The same ones again and again, under new ids. */
function repeat<Item extends { id: number }>(all: Item[], samples: readonly Item[], count: number) {
  for (let n = 0; n < count; n++) all.push({ ...samples[n % samples.length]!, id: 100_000 + n })
}

/** For measuring long lists: `POST /sandbox/control/posts` with `{ "count": 1000 }` brings so many more. */
const more: Record<string, (world: World, count: number) => void> = {
  /** People who follow the buyer. */
  crowd(world, count) {
    const people = accounts(world)
    const model = people.at(-1)!
    for (let n = 0; n < count; n++) {
      const id = people.length + 1
      const mobile = `139${String(id).padStart(8, '0')}`
      people.push({ ...model, id, user_code: `crowd-${id}`, mall_uid: 90_000 + id, mobile })
      follows(world).push({ follower: `crowd-${id}`, followed: buyer.user_code, at: world.now() })
    }
  },
  posts: (world, count) => repeat(posts(world), feed({ world, viewer: undefined }), count),
  goods: (world, count) =>
    repeat(
      trade(world).products,
      productsForSale(world).filter(({ station }) => !station),
      count,
    ),
  /** In the buyer's first private chat. */
  messages(world, count) {
    const { messages } = conversations(world)[0]!
    repeat(messages, [...messages], count)
    for (const [n, message] of messages.slice(-count).entries()) message.at = world.now() - (count - n) * 1000
  },
}

export default (world: World) =>
  new Hono()
    .get('/control/log', (http) => http.json(callLog(world)))
    .post('/control/disturb', async (http) => {
      const { operation, ...disturbance } = await http.req.json()
      disturbNext(world, operation, disturbance)
      return http.json({})
    })
    /** How the servers write from now on: `{ "dialect": "texts" }`, see core/dialects.ts; as usual without one. */
    .post('/control/write', async (http) => {
      writeLike(world, (await http.req.json()).dialect)
      return http.json({})
    })
    /** Where the piece of the captcha belongs, of the newest one unless a token is given. */
    .get('/control/captcha', (http) => http.json(captchaAnswer(world, http.req.query('token')) ?? []))
    .post(`/control/:what{${Object.keys(more).join('|')}}`, async (http) => {
      more[http.req.param('what')]!(world, (await http.req.json()).count)
      return http.json({})
    })
    /** The ready accounts as they are by now, by the names that `quvaro.loginAs` takes. Deleted ones are left out. */
    .get('/control/accounts', (http) =>
      http.json(
        Object.entries(ready).flatMap(([who, { user_code }]) => {
          const person = personBy(world, 'user_code', user_code)
          return person ? { who, nickname: person.nickname, avatar: person.avatar, mobile: person.mobile } : []
        }),
      ),
    )
    /**
     * What the buyer has in the mall by now, by where it stands: "order received", its first "line received", "group open",
     * "refund send back". What the merchant's store and post station have sold: "sold received", "station sold received",
     * "pickup code", "asked under review", "station asked on its way back"; what the station has bought: "stock received",
     * "stock group open". Reward tasks: "task 1" is one of the buyer's own that runs, "entry 2" what they have handed in for
     * somebody else's. "reward" is the salesman's last one, "credit left" what the buyer may still exchange coupons for;
     * "times bought" and "spent" are what the merchant knows of them.
     * "note", "article" and "video" are somebody's posts.
     */
    .get('/control/own', (http) => {
      const { orders, groups, refunds, stores } = trade(world)
      const own = <Record extends { buyer: string }>(all: Record[]) =>
        all.filter((one) => one.buyer === buyer.user_code)
      const { id: store } = stores.find(({ owner }) => owner === merchant.user_code)!
      const sold = orders.filter((order) => order.store === store)
      const bought = customersOf(world, store).find(({ person }) => person.user_code === buyer.user_code)?.orders ?? []
      const { competitions, finds } = hunt(world)
      const by = (order: { station: number }, what: string) => `${order.station ? 'station ' : ''}${what}`
      return http.json(
        Object.fromEntries([
          ['running seckill', running(world)[0]?.id],
          ['running competition', competitions.find((game) => stageOfGame(world, game) === 1)?.id],
          ["merchant's competition", competitions.find(({ owner }) => owner === merchant.user_code)?.id],
          ['treasure to redeem', finds.find((find) => find.player === buyer.user_code && !statusOf(world, find))?.id],
          [
            "merchant's treasure to redeem",
            finds.find((find) => !statusOf(world, find) && originOf(world, find).store === store)?.code,
          ],
          ['prize to claim', prizeToClaim(world, buyer.user_code)?.id],
          ...own(orders).flatMap(({ id, stage, lines: [line] }) => [
            [`order ${stage}`, id],
            [`line ${stage}`, line!.id],
          ]),
          ...own(groups).map(({ id, state }) => [`group ${state}`, id]),
          ...own(refunds).map(({ id, state }) => [`refund ${state}`, id]),
          ...sold.filter(({ way }) => way === 'express').map((order) => [by(order, `sold ${order.stage}`), order.id]),
          ...sold
            .filter(({ stage, code }) => stage === 'to ship' && code)
            .map((order) => [by(order, 'pickup code'), order.code]),
          ...refunds.flatMap((refund) =>
            sold
              .filter(({ id }) => id === refund.order)
              .map((order) => [by(order, `asked ${refund.state}`), refund.id]),
          ),
          ...orders
            .filter(({ buys_for }) => buys_for)
            .flatMap(({ id, stage, group }) => [
              [`stock ${stage}`, id],
              [`stock group ${groups.find((one) => one.id === group)!.state}`, group],
            ]),
          ...tasks(world)
            .filter(({ publisher }) => publisher === buyer.user_code)
            .map(({ id, state }) => [`task ${state}`, id]),
          ...records(world)
            .entries.filter(({ doer }) => doer === buyer.user_code)
            .map(({ id, state }) => [`entry ${state}`, id]),
          ...rewards(world)
            .slice(0, 1)
            .map(({ id }) => ['reward', id]),
          ['times bought', bought.length],
          ['spent', yuan(takings(world, bought))],
          ['credit left', yuan(balanceOf(world, buyer.user_code, 'credit'))],
          ...['note', 'article', 'video'].map((kind, at) => [
            kind,
            feed({ world, viewer: undefined }).find(({ type }) => type === at + 1)?.id,
          ]),
        ]),
      )
    })
    /** A ready account has bought the first goods of a store, and the order has come as far as `to`. */
    .post('/control/order', async (http) => {
      const { as, store, goods, to } = await http.req.json<{
        as: keyof typeof ready
        store: number
        goods: number
        to: End
      }>()
      const shelf = shelfOf(world, store).filter(({ kind }) => kind === 'goods')
      buy(world, { person: ready[as], ago: 4, goods: shelf.slice(0, goods), to })
      return http.json({})
    })
    /** The dev server has created a new sandbox by the time that this answers. */
    .post('/control/anew', (http) => http.json({}))
    .get('/control/clock', (http) => http.json({ now: world.now() }))
    .post('/control/advance', async (http) => {
      world.advance((await http.req.json()).ms)
      return http.json({ now: world.now() })
    })

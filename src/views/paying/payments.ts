// Payments that their server hasn't confirmed yet. A payment app says "paid" some seconds before the server has heard of it, and other
// cashiers say nothing at all. What the app knows of them lies here, beyond the page, for half an hour at most: so nobody pays for a
// thing twice, or cancels it, without reading that it may be paid. Once it is known, whoever has left the page is told and led back.
import { onScopeDispose, ref } from 'vue'
import { taskCenterApi } from '@/api/earning/task-center'
import { getOrderPayStatusApi } from '@/api/mall/checkout'
import { getSvipViewApi } from '@/api/mall/memberships'
import { getMallUserApi } from '@/api/mall/user'
import type { Amount, Id } from '@/api/shared'
import { isRefusal, quietly } from '@/infrastructure/request/failure'
import type { DeviceError } from '@/platform/device/outcome'
import { pay, unclear, type PayChannel, type PayOrder } from '@/platform/device/payment'
import { Silence } from '@/platform/device/silence'
import { on } from '@/platform/events'
import { openRoute, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialog, whileLoading } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { clearDraft, type DraftKey } from '@/views/forms/draft'

interface Payment {
  /** When somebody was last sent to pay. */
  at: number
  /** A payment app, or the payer, calls it paid, or can't tell. Otherwise nothing has been heard. */
  told?: boolean
  /** Tells how it has ended: a page as text. */
  page: string
  /** What it was made from. */
  draft?: DraftKey
}

declare module '@/platform/storage' {
  interface StorageValues {
    payments: Record<string, Payment>
  }
}

/** By then a server has heard of it, or never will. */
const lasts = 30 * 60_000
const awaited = () => Object.entries(storage.get('payments') ?? {}).filter(([, { at }]) => Date.now() - at < lasts)
/** Pages follow what is kept here, which they can't of storage. */
const changes = ref(0)
function find(what: string) {
  void changes.value
  return awaited().find(([one]) => one === what)?.[1]
}

export const isAwaited = (what: string) => find(what) !== undefined
const isTold = (what: string) => find(what)?.told === true

function keep(what: string, payment?: Payment) {
  const all = awaited().filter(([one]) => one !== what)
  if (payment) all.push([what, payment])
  if (all.length) storage.set('payments', Object.fromEntries(all))
  else storage.remove('payments')
  changes.value++
  watchPayments()
}
/** Somebody is sent to pay. */
export const awaitPayment = (what: string, payment: Pick<Payment, 'page' | 'draft'>) =>
  keep(what, { ...payment, told: isTold(what), at: Date.now() })
/** It is known how it has ended. */
export const endPayment = (what: string) => keep(what)

// What is paid for has a name: its server, and what that knows it by.
export const ofMall = (order_id: Id) => `mall ${order_id}`
export const ofEarning = (order_id: Id) => `earning ${order_id}`
/** A membership is no order: it shows by what the payer was `before`. Of a renewal nothing can be seen. */
export const ofSvip = (before: number) => `svip ${before}`
/** An order that the balance pays as it is made has no number until the answer comes. It shows by what is `left` of the money. */
const ofBalance = (left: Amount) => `balance ${left}`
/** Whether the server knows that it is paid. */
const servers: Record<string, (id: string) => Promise<boolean>> = {
  mall: async (id) => (await getOrderPayStatusApi(id)).data.paid === 1,
  earning: async (order_id) => (await taskCenterApi.payCheckOrderPayStatusApi({ order_id })).data.paid,
  balance: async (left) => Number((await getMallUserApi()).data.now_money) === Number(left),
  svip: async (before) => Number((await getSvipViewApi()).data.user?.is_svip) > Number(before),
}
/** Nothing where it can't be read. */
function ask(what: string) {
  const [server = '', id = ''] = what.split(' ')
  return servers[server]!(id).catch(() => undefined)
}

/** It is called paid, or may be. That the payer reads just now: what the server knows already needs no more words. */
export function tellPayment(what: string) {
  const payment = find(what)
  if (payment) keep(what, { ...payment, told: true })
  else tellAfterLogin(what)
  void ask(what).then((isPaid) => isPaid && endPayment(what))
}

/** Whoever has lost their session in the other app gets back with the login what is stored for them. */
function tellAfterLogin(what: string) {
  const stop = on('user-came', () => {
    stop()
    if (isAwaited(what)) tellPayment(what)
  })
}

// Paying

/** What sees to it by itself that the payer learns how it ends. */
const tellers = new Set<(what: string) => boolean>()
async function telling<Result>(what: string, work: () => Promise<Result>) {
  const isThis = (one: string) => one === what
  tellers.add(isThis)
  try {
    return await work()
  } finally {
    tellers.delete(isThis)
  }
}

const searching = '正在查询支付结果...'
const checkPause = 2000

/**
 * Whether it is paid; nothing where nobody can tell. Servers may hear of a payment later than the payer: they are asked a few times
 * before it counts as unpaid, and more often where nobody waits for that.
 */
export async function isPaidFor(what: string, look = () => ask(what), checks = 3) {
  for (let turn = 1; ; turn++) {
    const isPaid = await look()
    if (isPaid) return true
    if (turn === checks || !isAwaited(what)) return isTold(what) ? undefined : isPaid
    await wait(checkPause)
  }
}

/** Most cashiers say nothing. Whoever has just come back from one may have paid before the server hears of it. */
const mayHavePaid = (what: string) => isAwaited(what) && Date.now() - since < 2 * 60_000
/** Orders of the mall are paid once, however often somebody tries; of anything else the first payment would be lost. */
const isPaidAnew = (what: string) => /^(earning|svip) /.test(what)

/** Before something is paid for, perhaps once more: whether it is to be. `drop` gets what is unpaid out of the way. */
export async function mayPay(
  what: string,
  look = async () => isAwaited(what) && isPaidFor(what),
  drop?: () => Promise<boolean | undefined>,
) {
  const page = topPage()
  let isPaid = await whileLoading(searching, look)
  if (isPaid === false && isPaidAnew(what) && mayHavePaid(what) && page === topPage()) {
    const hasPaid = await dialog({
      title: '刚才付过款吗？',
      content: '暂时没有收到这笔付款。付过的请稍等片刻，不要重复支付。',
      cancelText: '没有付款',
      confirmText: '付过了',
    })
    if (hasPaid) tellPayment(what)
    if (hasPaid !== false) return false
  }
  if (isPaid === false && drop && page === topPage()) isPaid = await whileLoading(searching, drop)
  if (isPaid) return 'is paid'
  // Whoever has gone on meanwhile pays nothing more.
  if (page !== topPage()) return false
  if (isPaid === false) return true
  const answer = await dialog({
    title: '上一笔可能已经付款',
    content: '暂时查不到它的结果，请稍候再看。仍要再付一次？',
    cancelText: '再付一次',
    confirmText: '再等等',
  })
  return answer === false
}

interface Outcome {
  outcome: 'paid' | 'cancelled' | 'unheard'
  text: string
}

/** Pays in WeChat or Alipay. Resolves with how it has ended, as far as anybody knows, and with what the payer is told. */
export const payInApp = (what: string, channel: PayChannel, order: PayOrder) =>
  telling(what, async (): Promise<Outcome> => {
    try {
      await pay(channel, order)
      tellPayment(what)
      return { outcome: 'paid', text: '支付成功' }
    } catch (error) {
      const { reason, message, cause } = error as DeviceError
      const isSilent = error instanceof Silence
      if (isSilent) quietly(error.late.then(() => tellPayment(what)))
      if (unclear.includes(cause)) tellPayment(what)
      const isPaid = (isSilent || isTold(what)) && (await whileLoading(searching, () => isPaidFor(what)))
      if (isPaid) return { outcome: 'paid', text: '支付成功' }
      if (isTold(what)) return { outcome: 'paid', text: '付款结果确认中' }
      // They may have paid all the same: it is still watched for.
      if (isSilent) return { outcome: 'unheard', text: '暂未收到付款' }
      endPayment(what)
      return { outcome: 'cancelled', text: reason === 'missing' ? message : '取消支付' }
    }
  })

/**
 * Makes an order that the balance pays at once. If the answer gets lost, or the app is closed before it comes, the payment is watched for
 * like others. `page` shows such orders.
 */
export async function payFromBalance<Reply>(left: Amount, page: string, make: () => Promise<Reply>) {
  const what = ofBalance(left)
  awaitPayment(what, { page })
  try {
    const reply = await telling(what, make)
    endPayment(what)
    return reply
  } catch (failure) {
    if (isRefusal(failure)) endPayment(what)
    throw failure
  }
}

/** An earlier one of them, of which nobody has heard. */
export const ofUnansweredOrder = () => awaited().find(([what]) => what.startsWith(ofBalance('')))?.[0]

// Orders that are listed as unpaid

/** What is read of an unpaid order. */
export const unlessTold = (order_id: Id, unpaid: string) => (isTold(ofMall(order_id)) ? '付款确认中' : unpaid)
export function mayCancel(order_id: Id) {
  const what = ofMall(order_id)
  const content = isTold(what)
    ? '这笔订单可能已经付款，仍要取消？'
    : mayHavePaid(what)
      ? '刚才付过款的请稍等片刻再看。确认取消该订单?'
      : '确认取消该订单?'
  return dialog({ title: '提示', content })
}

// Once the page has gone

/** For a page that tells by itself how its payment ends. */
export function tellsOf(isMine: (what: string) => boolean) {
  tellers.add(isMine)
  onScopeDispose(() => tellers.delete(isMine))
}

async function announce(what: string, { page, draft }: Payment) {
  endPayment(what)
  // It may belong into what the user looks at.
  topPage()?.life.renew()
  const goesThere = await dialog(
    { title: '支付成功', content: '刚才的付款已经确认', cancelText: '知道了', confirmText: '去看看' },
    null,
  )
  if (goesThere) await openRoute(page)
  else if (draft) clearDraft(draft)
}

let timer: ReturnType<typeof setTimeout> | undefined
let since = 0

/** To be called when somebody may come back from paying. Asks ever more seldom, for as long as something is awaited. */
export function watchPayments() {
  since = Date.now()
  plan()
}
function plan() {
  clearTimeout(timer)
  if (awaited().length) timer = setTimeout(look, Math.max(3000, (Date.now() - since) / 10))
}
async function look() {
  for (const [what, payment] of awaited()) {
    const isTelling = () => !isAwaited(what) || [...tellers].some((isMine) => isMine(what))
    if (!isTelling() && (await ask(what)) && !isTelling()) void announce(what, payment)
  }
  plan()
}

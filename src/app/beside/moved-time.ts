// The phone's clock goes with that of the sandbox: a deadline that has passed there has passed here.
import { onForeground } from '@/platform/foreground'
import { topPage } from '@/platform/pages'
import { ask } from './controls'

let ahead = 0
const now = () => RealDate.now() + ahead

const RealDate = Date
globalThis.Date = new Proxy(RealDate, {
  construct: (target, how, maker) => Reflect.construct(target, how.length ? how : [now()], maker),
  get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
})

const follow = async (answer: Promise<{ now: number }>) => {
  ahead = (await answer).now - RealDate.now()
}

/** The sandbox may have been started anew meanwhile. */
export const askTime = () => follow(ask('control/clock')).catch(() => {})
onForeground(askTime)

/** Moves the clock. The page on top then loads anew, as after a return and a pull to refresh. */
export async function pass(ms: number) {
  await follow(ask('control/advance', { ms }))
  const life = topPage()?.life
  life?.hide()
  life?.show()
  life?.run('pullDown')
}

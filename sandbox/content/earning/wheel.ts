// The lucky wheel. Medals and full weeks of signing in are worth a turn at it; the server alone decides what it stops at.
import type { taskCenterApi } from '@/api/earning/task-center'
import { answer, operations, refuse } from '../../core/server'
import { chance, slice } from '../../core/world'
import { picture } from '../../world/pictures'
import { giveCoins } from './coins'

/** In the order of the wheel's sectors. */
const prizes = [
  { type: 'gold_8', name: '8金币', gold: 8, icon: 'coin' },
  { type: 'none', name: '谢谢参与', gold: 0, icon: 'four-leaf-clover' },
  { type: 'gold_18', name: '18金币', gold: 18, icon: 'money-bag' },
  { type: 'gold_88', name: '88金币', gold: 88, icon: 'gem-stone' },
  { type: 'none', name: '谢谢参与', gold: 0, icon: 'four-leaf-clover' },
  { type: 'gold_28', name: '28金币', gold: 28, icon: 'wrapped-gift' },
]

/** "A10001 colonel" for every turn that is still open. */
export const turns = slice(() => new Set<string>())
export const turnOf = (user_code: string, classify: string) => `${user_code} ${classify}`

export default operations({
  'GET lottery/config': answer<typeof taskCenterApi.getLotteryConfigApi>(() =>
    prizes.map(({ type, name, icon }, at) => ({ id: at + 1, type, name, icon: picture(`things/${icon}.svg`) })),
  ),
  'POST lottery/checkLottery': answer<typeof taskCenterApi.checkDrawLotteryV1Api>(({ world, me, data }) => ({
    is_draw_lottery: turns(world).has(turnOf(me.user_code, data.classify)),
  })),
  'POST lottery/lottery': answer<typeof taskCenterApi.getLotteryResultV1Api>(({ world, me, data }) => {
    if (!turns(world).delete(turnOf(me.user_code, data.classify))) throw refuse(500, '抽奖机会已用完')
    const { type, gold } =
      prizes[Math.floor(chance(`${me.user_code} ${data.classify} ${world.now()}`) * prizes.length)]!
    giveCoins(world, me.user_code, gold, '幸运转盘')
    return { type, is_win_prize: gold > 0 }
  }),
})

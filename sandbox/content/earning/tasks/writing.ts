// Publishing a task and changing it later. Amounts are worked out here; what an app has shown its user must agree with them.
import type { TaskStep } from '@/api/earning/reward'
import { cents } from '../../../core/amounts'
import { refuse, type Call, type Fields } from '../../../core/server'
import { day, type World } from '../../../core/world'
import { pay } from '../../../trade/wallets'
import { createOrder } from '../../earning-orders'
import { contact } from '../../posts/record'
import { amountFor } from './amounts'
import { categoryOf } from './categories'
import { end } from './life'
import { entriesOf, left, newId, records, type Task } from './record'
import { attract } from './samples'

/** How long the platform takes to look at a new task. */
export const reviewTime = 10_000

const banned = /刷单|刷信誉|赌博|博彩|代开发票|套现|裸聊|办证/

/** What nobody may write, publishers or doers; or nothing. */
export function faultIn(text: string) {
  const word = banned.exec(text)?.[0]
  return word && `内容含有违规信息“${word}”，请修改后重试`
}

const textsOf = ({ name, procedure, verify }: Pick<Task, 'name' | 'procedure' | 'verify'>) =>
  [name, ...[...procedure, ...verify].map(({ text = '' }) => text)].join('\n')

const isAmount = (amount: number) => amount > 0 && amount === cents(amount)
const checkAmount = (amount: number, shown: unknown) => {
  if (amount !== Number(shown)) throw refuse(500, '金额有变化，请核对后重新确认')
}

/** Everything but quantity and price. */
function contentOf({ data }: Call) {
  const { gender = 0, age = 0, range_type = 0, range_value, role } = data
  const content = {
    category: Number(data.category_id),
    name: String(data.project_name ?? '').trim(),
    procedure: data.procedure as TaskStep[],
    verify: data.verify as TaskStep[],
    audience: { gender, age, range_type, range_value, role: Array.isArray(role) ? role.map(Number) : [] },
  }
  if (!categoryOf(content.category)) throw refuse(500, '请选择任务类型')
  if (!content.name) throw refuse(500, '请输入项目名称')
  if (!content.procedure?.length) throw refuse(500, '请添加任务步骤')
  if (!content.verify?.length) throw refuse(500, '请添加验证信息')
  return content
}

/** The platform looks at a task once it is paid. A refused one gives the money back. */
function examine(world: World, task: Task) {
  task.state = 3
  world.plan(world.now() + reviewTime, () => {
    const text = textsOf(task)
    // Who is asked for a phone number may give one, but a task must not lead people out of the app.
    if (faultIn(text) || contact.test(text)) {
      task.state = 5
      pay(world, task.publisher, 'yuan', task.paid, {
        cause: `reward task ${task.id} refused`,
        title: '悬赏任务退款',
        note: '任务未通过审核',
      })
    } else start(world, task)
  })
}

function start(world: World, task: Task) {
  task.state = 1
  attract(world, task)
  world.plan(world.now() + 30 * day, () => {
    if (task.state === 1 || task.state === 2) end(world, task)
  })
}

export function publish(call: Call) {
  const { world, me, data } = call
  const content = contentOf(call)
  const [places, price] = [Number(data.num), Number(data.unit_price)]
  const { min_num = 1, min_unit_price } = categoryOf(content.category)!.top
  if (!Number.isInteger(places) || places < min_num) throw refuse(500, `任务数量不能低于${min_num}个`)
  if (!isAmount(price) || price < Number(min_unit_price)) throw refuse(500, `单价不能低于${min_unit_price}`)
  if (places * price > 1e8) throw refuse(500, '任务总价不能超过一亿')
  const amount = amountFor(price, places)
  checkAmount(amount, data.total_price)

  const task: Task = {
    ...content,
    id: newId(world),
    publisher: me.user_code,
    places,
    price,
    once: Number(data.is_repetition) === 1,
    location: String(data.location ?? ''),
    state: 0,
    created: world.now(),
    paid: 0,
    crowd: 0,
  }
  records(world).tasks.unshift(task)
  const order = createOrder(call, {
    title: `悬赏任务：${task.name}`,
    amount,
    subject: `reward_task ${task.id}`,
    onPaid: () => {
      task.paid = amount
      examine(world, task)
    },
    // Whoever pays in another way publishes it anew.
    onCancelled: () => {
      task.deleted = true
    },
  })
  return { id: task.id, ...order }
}

export const isWaiting = (world: World, task: Task) => entriesOf(world, task).some(({ state }) => state === 2)

export function edit(call: Call, task: Task) {
  if (task.state !== 2) throw refuse(500, '请先暂停任务，再修改')
  if (isWaiting(call.world, task)) throw refuse(500, '存在未审核的任务,请先审核完')
  const { audience, ...content } = contentOf(call)
  const fault = faultIn(textsOf(content))
  if (fault) throw refuse(500, fault)
  Object.assign(task, content, call.data.is_set && { audience })
}

function changeOf(task: Task, places: number, { add_num, raise_price }: Fields) {
  if (raise_price === undefined) {
    const more = Number(add_num)
    if (!Number.isInteger(more) || more <= 0) throw refuse(500, '增加数量要大于0')
    return {
      title: '增加数量',
      amount: amountFor(task.price, more),
      change: () => {
        task.places += more
      },
    }
  }
  const price = Number(raise_price)
  if (!isAmount(price) || price <= task.price) throw refuse(500, '提升单价要高于任务单价')
  return {
    title: '提升单价',
    amount: amountFor(cents(price - task.price), places),
    change: () => {
      task.price = price
    },
  }
}

/** More places, or a higher price for those that are left. */
export function topUp(call: Call, task: Task) {
  const { world, data } = call
  if (task.state !== 2) throw refuse(500, '请先暂停任务，再加量或加价')
  const places = left(world, task)
  const { title, amount, change } = changeOf(task, places, data)
  checkAmount(amount, data.pay_price)
  return createOrder(call, {
    title: `${title}：${task.name}`,
    amount,
    subject: `reward_top_up ${task.id}`,
    onPaid: () => {
      // Places that were given away before the payment came have cost the old price.
      const isLate = task.state === 4 || (data.raise_price !== undefined && left(world, task) !== places)
      if (isLate)
        pay(world, task.publisher, 'yuan', amount, {
          cause: `late top-up ${task.id} ${world.now()}`,
          title: '悬赏任务退款',
          note: '付款时任务已有变化',
        })
      else {
        change()
        task.paid += amount
      }
    },
  })
}

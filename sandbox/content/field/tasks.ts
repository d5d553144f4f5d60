// Field work: shops that somebody should look at. Who takes one has two hours, what they hand in is reviewed, and pays coupons.
import type { AwardConfig, ClapTaskType, ShopEntryInfo } from '@/api/content/shoot-task'
import { refuse } from '../../core/server'
import { between, chance, hour, slice, type World } from '../../core/world'
import { when } from '../../trade/hooks'
import { newId } from '../../trade/records'
import { pay } from '../../trade/wallets'
import { codeOf } from '../../world/people'
import { picture } from '../../world/pictures'
import { places, type PlaceKey } from '../../world/places'

/**
 * In milliseconds, like all times here.
 */
const claimTime = 2 * hour
/**
 * Ten minutes.
 */
const reviewTime = hour / 6

/** Best voucher in yuan, and as many exchange coupons. */
export const awards: AwardConfig = { shoot_info: 8, shoot_mobile: 5, shoot_news: 12 }

/** A shop as the platform has heard of it. */
export interface Lead {
  /**
   * From 301 up, two per shop: the odd id is the main shop, the even one its branch.
   */
  id: number
  /**
   * Decides the pay and what is missing: 'mobile' leads lack a telephone number.
   */
  type: 'info' | 'mobile'
  name: string
  address: string
  longitude: number
  latitude: number
  /**
   * Empty for a branch, as its number is what the task is to find out.
   */
  phones: string[]
  picture: string
  money: number
}

/**
 * What somebody hands in about a shop. The position is text here, unlike in a lead.
 */
export interface Found extends Pick<ShopEntryInfo, 'name' | 'address' | 'images' | 'open_phone'> {
  long: string
  lat: string
}

/**
 * Goes from running to submitted, and after the review to completed or ended. Giving up or missing
 * the deadline leads from running straight to ended. Completed and ended are final.
 */
export interface UserTask {
  id: number
  user_code: string
  type: ClapTaskType
  /**
   * Missing for a shop that the user entered on their own.
   */
  lead?: Lead
  state: 'running' | 'submitted' | 'completed' | 'ended'
  /**
   * Holds for handing in only. The review may run past it.
   */
  deadline: number
  submitted_at?: number
  /**
   * Why the review turned it down, otherwise empty.
   */
  feedback: string
  /**
   * Copied from the lead or the awards when the task is made, and paid from here.
   */
  money: number
  found?: Found
  /** Out of its user's list. Its shop stays looked at, and its reward counts. */
  removed?: true
}

/** Each with a branch, of which the telephone number is missing. */
const shops: [name: string, sign: string, near: PlaceKey, branch: PlaceKey][] = [
  ['老街肠粉王', 'steaming-bowl', '市民中心', '红树林'],
  ['阿芳理发店', 'scissors', '莲花山公园', '香蜜湖'],
  ['巷口修表铺', 'watch', '华强北', '八卦岭'],
  ['街角鲜花屋', 'bouquet', '岗厦', '深圳湾'],
  ['小吴五金店', 'hammer-and-wrench', '景田', '蛇口'],
  ['桂姐糖水', 'ice-cream', '水围', '市民中心'],
  ['一间干洗店', 't-shirt', '车公庙', '莲花山公园'],
  ['老何配钥匙', 'key', '红树林', '华强北'],
  ['半亩菜铺', 'leafy-green', '香蜜湖', '岗厦'],
  ['社区文具店', 'books', '八卦岭', '景田'],
  ['夜航烧烤', 'meat-on-bone', '深圳湾', '水围'],
  ['南窗咖啡', 'hot-beverage', '蛇口', '车公庙'],
]

/**
 * Two leads per shop, at the first and the second place of its row. For the shop at index 1 the
 * ids are 301 + 2 = 303 and 304. The branch has the place in its name, so names stay distinct and
 * `past` can refer to them.
 */
export const leads = slice((): Lead[] =>
  shops.flatMap(([name, sign, near, branch], at) =>
    [near, branch].map((key, n): Lead => {
      const place = places[key]
      const id = 301 + at * 2 + n
      // Door number and position are keyed by the id, so the two leads of a shop draw their own.
      // The position lies within 0.003 degrees of the place.
      return {
        id,
        type: n ? 'mobile' : 'info',
        name: n ? `${name}（${key}店）` : name,
        address: `深圳市${place.district}${place.name} ${Math.ceil(chance(`door ${id}`) * 90)} 号`,
        longitude: place.longitude + between(-0.003, 0.003, `x ${id}`),
        latitude: place.latitude + between(-0.003, 0.003, `y ${id}`),
        phones: n ? [] : [`1382${String(6_000_000 + id * 137)}`],
        picture: picture(`shops/${sign}.svg?${new URLSearchParams({ text: name })}`),
        money: n ? awards.shoot_mobile : awards.shoot_info,
      }
    }),
  ),
)

/**
 * What the sample tasks have handed in: the lead itself, with a made-up number where it has none.
 */
const foundAt = (lead: Lead): Found => ({
  name: lead.name,
  address: lead.address,
  images: [lead.picture],
  open_phone: lead.phones.length ? lead.phones : ['0755-82345678'],
  long: String(lead.longitude),
  lat: String(lead.latitude),
})

/** Who has looked at which lead, how many hours ago, and why it came to nothing. */
const past: [who: string, lead: string, hours: number, feedback?: string][] = [
  ['米粒', '阿芳理发店（香蜜湖店）', 3],
  ['顾北', '一间干洗店', 20],
  ['林一舟', '一间干洗店（莲花山公园店）', 31],
  ['林一舟', '阿芳理发店', 62, '照片看不清招牌，请在白天重新拍摄'],
]

/** The newest first. */
export const userTasks = slice((world): UserTask[] =>
  past.map(([who, shop, hours, feedback = ''], index) => {
    // The name must match a lead exactly, branch included, otherwise the next lines fail.
    const lead = leads(world).find(({ name }) => name === shop)!
    const submitted_at = world.now() - hours * hour
    // The youngest gets 9004 and the oldest 9001. A feedback text is what makes a sample end as
    // turned down, which leaves its shop free to be claimed again.
    return {
      id: 9004 - index,
      user_code: codeOf(who),
      type: lead.type,
      lead,
      state: feedback ? 'ended' : 'completed',
      deadline: submitted_at + hour,
      submitted_at,
      feedback,
      money: lead.money,
      found: foundAt(lead),
    }
  }),
)

/**
 * The amount is the one noted in the task, and the cause names the task's id, so a payment can be
 * traced back to it.
 */
const reward = (world: World, { id, user_code, money }: UserTask) =>
  pay(world, user_code, 'exchange coupons', money, { cause: `field task ${id}`, title: '拍店任务奖励' })

when('opened', (world) => {
  // Sample tasks are completed from the start and never pass through `submit`, so their rewards
  // are planned here. The one handed in 3 hours ago is due at 2 hours 50 minutes ago.
  for (const task of userTasks(world))
    if (task.state === 'completed') world.plan(task.submitted_at! + reviewTime, () => reward(world, task))
})

const newTask = (world: World, task: Omit<UserTask, 'id' | 'feedback' | 'deadline'>) => {
  const all = userTasks(world)
  // In front, because the list has the newest first.
  all.unshift({ ...task, id: newId(world), feedback: '', deadline: world.now() + claimTime })
  // Returns the stored object. The planned steps change it later, so callers must work with this
  // one and not with a copy.
  return all[0]!
}

/**
 * Ended tasks don't count, so a shop that was given up, missed or turned down is on offer again.
 * Leads are compared as objects, so pass one that comes from `leads`.
 */
export const isTaken = (world: World, lead: Lead) =>
  userTasks(world).some((task) => task.lead === lead && ['running', 'submitted', 'completed'].includes(task.state))

export function claim(world: World, user_code: string, lead: Lead) {
  // Has to come before the new task is stored, which would itself make the lead taken.
  if (isTaken(world, lead)) throw refuse(500, '任务已被领取')
  const task = newTask(world, { user_code, type: lead.type, lead, state: 'running', money: lead.money })
  // The plan isn't withdrawn when the task is handed in or given up, so it has to look at the
  // state when it fires. Without that, it would end a task under review.
  world.plan(task.deadline, () => {
    if (task.state === 'running') task.state = 'ended'
  })
  return task
}

export function end(task: UserTask) {
  // Protects submitted and completed tasks, whose reward is still coming or has been paid.
  if (task.state !== 'running') throw refuse(500, '任务已经结束')
  task.state = 'ended'
}

/** Photos of nothing don't pass. */
const isWeak = ({ name }: Found) => /测试|^.$/.test(name)

export function submit(world: World, task: UserTask, found: Found) {
  // This also stops a second submission, which would plan a second review and pay twice.
  if (task.state !== 'running') throw refuse(500, '任务已经结束')
  // Checked before the task changes, so it is still running after this refusal and can be handed
  // in again.
  if (!found.images[0]) throw refuse(500, '请上传门脸照')
  // Once the state is submitted, the deadline planned by `claim` no longer has any effect.
  Object.assign(task, { found, state: 'submitted', submitted_at: world.now() })
  world.plan(world.now() + reviewTime, () => {
    // Returns before the payment. A name that contains '测试' or is a single character is turned
    // down, and the lead becomes free again.
    if (isWeak(found)) return void Object.assign(task, { state: 'ended', feedback: '门店名称与招牌不符' })
    task.state = 'completed'
    reward(world, task)
  })
}

/**
 * The new task has no lead, so it blocks nobody else. It then takes the same review as the others
 * and pays 12.
 */
export const enter = (world: World, user_code: string, found: Found) =>
  submit(world, newTask(world, { user_code, type: 'news', state: 'running', money: awards.shoot_news }), found)

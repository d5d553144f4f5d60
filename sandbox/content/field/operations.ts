// Field work as the app sees it.
import type { ClapTask, ClapUserTask, shootTaskApi } from '@/api/content/shoot-task'
import { distance } from '@/views/map/places'
import { answer, operations, paged, refuse, type Call, type Fields } from '../../core/server'
import { timeText } from '../../core/world'
import { personBy } from '../../world/people'
import { farText } from '../../world/places'
import {
  awards,
  claim,
  end,
  enter,
  isTaken,
  leads,
  submit,
  userTasks,
  type Found,
  type Lead,
  type UserTask,
} from './tasks'
import { articles } from './guide'

/**
 * The request sends a position in this list, from 0 for no limit to 4 for the widest circle.
 */
const farthest = [Infinity, 500, 1000, 3000, 5000]
/**
 * Where the caller stands, sent as text with the request.
 */
const placeOf = (data: Fields) => ({ longitude: Number(data.u_long), latitude: Number(data.u_lat) })

/**
 * The keys are the task types. The banner about the latest award uses these names.
 */
const kindNames = { info: '情报找店', mobile: '门店补电话', news: '新店录入' }
/**
 * The numbers by which the app knows the states. The filter of the task list uses a different
 * numbering, see 'GET shoot/task/userTaskList'.
 */
const states = { running: 0, submitted: 1, completed: 2, ended: 3 } as const

/**
 * The coordinates become text here, while `toTask` sends them as numbers.
 */
const leadRecord = ({ id, name, address, longitude, latitude, phones, picture }: Lead) => ({
  id,
  name,
  address,
  long: String(longitude),
  lat: String(latitude),
  open_phone: phones,
  images: [picture],
})

/** What the caller is looking at just now. */
const runningTask = ({ world, me }: Call, lead: Lead) =>
  userTasks(world).find((task) => task.lead === lead && task.user_code === me.user_code && task.state === 'running')

/**
 * A lead as this caller sees it. The distance is worked out from the position in the same request.
 */
function toTask(call: Call, lead: Lead): ClapTask {
  // Only a task that is still running counts. With one, the app also gets the deadline and the id
  // that the later steps ask for.
  const own = runningTask(call, lead)
  return {
    id: lead.id,
    name: lead.name,
    address: lead.address,
    lat: lead.latitude,
    long: lead.longitude,
    images: [lead.picture],
    type: lead.type,
    money: lead.money,
    distance: farText(distance(placeOf(call.data), lead)),
    task_status: own ? 1 : 0,
    ...(own ? { task_finish_time: timeText(own.deadline), user_task_id: own.id } : {}),
  }
}
/**
 * Serves the list and the details. Only the list passes a position, so the details carry no
 * distance.
 */
const toUserTask = (task: UserTask, from?: Fields): ClapUserTask => {
  const { id, type, lead, state, deadline, submitted_at, feedback, money, found } = task
  // A newly entered shop has no lead, so its name comes from what was handed in. A task that was
  // only claimed has a lead but nothing handed in yet, so `submit_data` is missing.
  return {
    id,
    name: lead?.name ?? found?.name ?? '',
    task_type: type,
    status: states[state],
    task_finish_time: timeText(deadline),
    money,
    feedback,
    task_submit_time: timeText(submitted_at),
    ...(from && lead ? { distance: farText(distance(placeOf(from), lead)) } : {}),
    ...(lead ? { added_data: leadRecord(lead) } : {}),
    ...(found ? { submit_data: found } : {}),
  }
}

/**
 * Details, deleting, giving up and both ways of handing in start here, so a task that is someone
 * else's or already removed can't be reached by any of them.
 */
function own({ world, me, data }: Call) {
  const task = userTasks(world).find(
    ({ id, user_code, removed }) => id === Number(data.user_task_id) && user_code === me.user_code && !removed,
  )
  if (!task) throw refuse(500, '任务不存在')
  return task
}
/**
 * Brings what the request holds into the shape that `submit` expects. Missing names become empty
 * texts and missing lists empty lists, so that the checks there can read them.
 */
const foundIn = ({ name, address, images, open_phone, long, lat }: Fields): Found => ({
  name: String(name ?? ''),
  address: String(address ?? ''),
  images: images ?? [],
  open_phone: open_phone ?? [],
  long: String(long),
  lat: String(lat),
})

/**
 * The order of the names gives the ids, so a new industry belongs at the end.
 */
const industries: Record<string, string[]> = {
  餐饮美食: ['小吃快餐', '火锅烧烤', '咖啡甜品', '粤菜'],
  生活服务: ['理发美容', '干洗缝补', '维修开锁', '打印照相'],
  零售购物: ['便利店', '水果生鲜', '服装鞋帽', '五金日杂'],
  休闲娱乐: ['健身运动', '棋牌桌游', 'KTV'],
  教育培训: ['少儿兴趣', '语言培训'],
}
/**
 * Ids 1 to 5, which come back as `pid` when the app asks for the second level.
 */
const categories = Object.keys(industries).map((name, at) => ({ id: at + 1, name }))

export default operations({
  'GET shoot/task/list': answer<typeof shootTaskApi.getTaskListApi>((call) => {
    const { world, data } = call
    const here = placeOf(data)
    const far = (lead: Lead) => distance(here, lead)
    // A lead that is taken disappears for everybody except the person who is working on it, who
    // still sees it with its deadline. An absent type or keyword lets all through.
    const found = leads(world).filter(
      (lead) =>
        (!data.type || lead.type === data.type) &&
        lead.name.includes(data.keyword ?? '') &&
        far(lead) <= farthest[Number(data.distance)]! &&
        (!isTaken(world, lead) || runningTask(call, lead)),
    )
    // Smaller comes first in each of them. The first weighs distance against pay: 800 away for 8
    // yuan gives 100 and beats 600 away for 5 yuan, which gives 120. The last is negative so that
    // the best paid leads.
    const orders = [(lead: Lead) => far(lead) / lead.money, far, (lead: Lead) => -lead.money]
    const weight = orders[Number(data.order)]!
    // Sorts the filtered copy, so the order of `leads` itself stays.
    found.sort((one, other) => weight(one) - weight(other))
    return paged(found, data, (lead) => toTask(call, lead))
  }),
  'POST shoot/task/applyTask': answer<typeof shootTaskApi.applyTask>(({ world, me, data }) => {
    const lead = leads(world).find(({ id }) => id === Number(data.task_id))
    if (!lead) throw refuse(500, '任务不存在')
    // Refuses when somebody else was faster. The list may have been loaded before that, so the
    // check has to happen again at this moment.
    const task = claim(world, me.user_code, lead)
    return { id: task.id, task_finish_time: timeText(task.deadline) }
  }),
  'GET shoot/task/getUserTaskStat': answer<typeof shootTaskApi.getUserTaskStat>(({ world, me }) => {
    // Removed tasks are counted on purpose: deleting one from the list must not lower what was
    // earned.
    const passed = userTasks(world).filter(
      ({ user_code, state }) => user_code === me.user_code && state === 'completed',
    )
    return { passNum: passed.length, totalTicker: passed.reduce((sum, { money }) => sum + money, 0) }
  }),
  'GET shoot/task/userTaskList': answer<typeof shootTaskApi.userTaskList>(({ world, me, data }) => {
    // Status 1 covers both running and submitted. Any other value than 1, 2 or 3 gives undefined,
    // and then the test below lets every state through.
    const wanted = { 1: ['running', 'submitted'], 2: ['completed'], 3: ['ended'] }[data.status as string]
    const found = userTasks(world).filter(
      (task) =>
        task.user_code === me.user_code &&
        !task.removed &&
        (!data.task_type || task.type === data.task_type) &&
        (wanted?.includes(task.state) ?? true),
    )
    return paged(found, data, (task) => toUserTask(task, data))
  }),
  'GET shoot/task/getTaskDetails': answer<typeof shootTaskApi.getTaskDetails>((call) => toUserTask(own(call))),
  'DELETE shoot/task/delUserTask': answer<typeof shootTaskApi.delUserTask>((call) => {
    const task = own(call)
    // A running or submitted task still has steps ahead of it, so it must stay visible.
    if (!['completed', 'ended'].includes(task.state)) throw refuse(500, '进行中的任务不能删除')
    // Only marked, because the record is still needed: `isTaken` keeps a completed shop off the
    // list through it.
    task.removed = true
  }),
  'POST shoot/task/givUpUserTask': answer<typeof shootTaskApi.givUpUserTask>((call) => {
    // `end` accepts running tasks only, so one under review can't be given up.
    end(own(call))
  }),

  'POST shoot/task/submit': answer<typeof shootTaskApi.taskSubmit>((call) => {
    const task = own(call)
    // Status 1 hands the task in, any other value gives it up.
    if (Number(call.data.status) === 1) submit(call.world, task, foundIn(call.data))
    else end(task)
  }),
  'POST shoot/task/submitMobile': answer<typeof shootTaskApi.taskSubmitMobile>((call) => {
    const task = own(call)
    // These tasks only supply a telephone number. Name, address and position come from the lead
    // and are spread after the request, so they override whatever was sent for them.
    const { name, address, longitude, latitude } = task.lead!
    submit(call.world, task, foundIn({ ...call.data, name, address, long: longitude, lat: latitude }))
  }),
  'POST shoot/task/entering': answer<typeof shootTaskApi.taskEnteringApi>(({ world, me, data }) => {
    // Needs no claim before: the task is created and handed in with one call.
    enter(world, me.user_code, foundIn(data))
  }),
  'GET shoot/task/getIndustryList': answer<typeof shootTaskApi.getIndustryListApi>(({ data }) => {
    // Without a `pid` that matches, the answer is the top level.
    const industry = categories.find(({ id }) => id === Number(data.pid))
    // The second level counts from a hundred times its parent: '生活服务' is 2, so its children are
    // 200 to 203.
    return industry ? industries[industry.name]!.map((name, at) => ({ id: industry.id * 100 + at, name })) : categories
  }),

  'GET shoot/task/getAwardBanner': answer<typeof shootTaskApi.getAwardBannerApi>(({ world }) => {
    // The first completed one in a list that has the newest on top. There is always one, since the
    // samples contain completed tasks and no step leads out of that state.
    const { user_code, type, money } = userTasks(world).find(({ state }) => state === 'completed')!
    return {
      str: `${personBy(world, 'user_code', user_code)?.nickname ?? '有人'} 完成“${kindNames[type]}”，获得 ${money} 元兑换券`,
    }
  }),
  'GET shoot/task/getAwardConfig': answer<typeof shootTaskApi.getAwardConfigApi>(() => awards),
  'GET shoot/task/getShootArticleCategory': answer<typeof shootTaskApi.getShootArticleCategory>(() =>
    articles.map(({ name, article }) => ({ name, article: article.map(({ id, title }) => ({ id, title })) })),
  ),
  'GET shoot/task/getShootArticle': answer<typeof shootTaskApi.getShootArticle>(({ data }) => {
    // Article ids are unique across the categories, so the categories can be flattened for the
    // search.
    const found = articles.flatMap(({ article }) => article).find(({ id }) => id === Number(data.article_id))
    if (!found) throw refuse(500, '内容不存在')
    return { content: found.content }
  }),
})

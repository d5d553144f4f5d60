// What field tasks are called, where they are sought, and how they go on.
import { watch } from 'vue'
import {
  shootTaskApi,
  type AwardConfig,
  type ClapTask,
  type ClapTaskQuery,
  type ClapTaskType,
  type ClapUserTask,
  type ShopRecord,
} from '@/api/content/shoot-task'
import type { Id } from '@/api/shared'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { ensureLocation, locateAndGeocode } from '@/infrastructure/utils/location'
import { onEnter, onShow, openPage, type Page } from '@/platform/pages'
import { usePlaceStore } from '@/store/modules/place'
import { contentPage, usePagedList, type PagedListState } from '@/views/lists/paged-list'
import { usePageRecord, useRecord } from '@/views/lists/record'
import { distance } from '@/views/map/places'

export const kindNames: Record<ClapTaskType, string> = { info: '情报找店', mobile: '门店补电话', news: '新店录入' }

export const sorts = [
  { text: '综合排序', value: 0 },
  { text: '按金额排序', value: 2 },
  { text: '按距离排序', value: 1 },
] as const
export const distances = [
  { text: '500m', value: 1 },
  { text: '1km', value: 2 },
  { text: '3km', value: 3 },
  { text: '5km', value: 4 },
  { text: '全部', value: 0 },
] as const

/** Where tasks are looked for: the user's place and city. Nothing without a place; the user has been told. */
export async function fieldPlace() {
  const place = await ensureLocation()
  if (!place) return undefined
  const { city, province } = place.addressComponent
  return {
    u_long: place.longitude,
    u_lat: place.latitude,
    city: city ? city.slice(0, -1) : province.slice(0, 2),
  }
}

/** Field workers get around: each show of the list looks for them again, and brings what is near them once they have moved on. */
export function useFieldList(list: Pick<PagedListState<object>, 'refresh'>) {
  const found = usePlaceStore()
  onShow(list.refresh)
  onEnter(async () => {
    const before = found.here
    const now = before && (await locateAndGeocode())
    if (now && distance(before, now) > 100) void list.refresh()
  })
}

/** The tasks near the user, as `question` narrows them down. */
export function useNearTasks(question: () => Pick<ClapTaskQuery, 'order' | 'distance' | 'type' | 'keyword'>) {
  const list = usePagedList<ClapTask, { city: string }>(
    async ({ page, pageSize }) => {
      const place = await fieldPlace()
      if (!place) throw '需要定位才能查找附近的任务'
      const { data } = await shootTaskApi.getTaskListApi({
        page,
        page_size: pageSize,
        manage_id: '',
        ...question(),
        ...place,
      })
      return { ...contentPage(data, { page, pageSize }), about: place }
    },
    { pageSize: 10 },
  )
  useFieldList(list)
  return list
}

/** Best voucher for each kind of task. */
export const useAwards = () => useRecord<AwardConfig>(async () => (await shootTaskApi.getAwardConfigApi()).data)

const examples = { door: '门脸照', phone: '营业电话', time: '营业时间' } as const

export const openShopGuide = (kind?: keyof typeof examples) =>
  openPage('packages/pexi/views/pages/clap/shop-guide', { title: kind && examples[kind] })

/**
 * The task that a page goes on with. One that has ended elsewhere, on another phone or since its time is over, leads to its outcome,
 * from where the way back skips `back_num` pages.
 */
export function useOpenTask(page: Page, back_num = 1) {
  const { task_id = '' } = page.query
  const task = usePageRecord(async () => (await shootTaskApi.getTaskDetails({ user_task_id: task_id })).data)
  watch(
    () => task.data?.status,
    (status) => {
      if (status) void page.replace('packages/pexi/views/pages/clap/task-details', { task_id, status, back_num })
    },
  )
  return task
}

/** The page on which a task that was taken goes on. */
export const openNextStep = (type: ClapTaskType, task_id: number) =>
  openPage(`packages/pexi/views/pages/clap/${type === 'info' ? 'confirm-task' : 'supplement-task'}`, { task_id })

/** The shop that a task's card and page tell of: what the platform knows until the user has handed something in. */
export const shopOf = ({ status, task_type, added_data, submit_data }: ClapUserTask) =>
  status === 0 || status === 3 || task_type === 'mobile' ? (added_data ?? submit_data) : submit_data

/** What the user has found out about it. Until that is handed in, and when it was turned down, the same as `shopOf`. */
export const foundOf = (task: ClapUserTask) =>
  task.status === 1 || task.status === 2 ? task.submit_data : shopOf(task)

/** 0 as long as the task runs. The phone's clock may be ahead, so this is asked when a countdown ends. */
export const statusOf = async (user_task_id: Id) => (await shootTaskApi.getTaskDetails({ user_task_id })).data.status

/** The work that ends a task. It is done once, also when its answer gets lost. */
export const endTask = <Reply>(user_task_id: Id, work: () => Promise<Reply>) =>
  exactlyOnce(work, () => statusOf(user_task_id))

export const phonesOf = (shop: Pick<ShopRecord, 'open_phone'> | undefined) => shop?.open_phone.join(',') || '--'

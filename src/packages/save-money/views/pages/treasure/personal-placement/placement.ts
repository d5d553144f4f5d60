// What a sponsor says when treasures are laid out: what, how many, for whom, where, and what has to be done for them.
import type { SponsorKind, TreasureTask, TreasureTaskTag } from '@/api/earning/hunt-records'
import type { PagedList } from '@/api/shared'
import type { Check } from '@/views/forms/checks'
import type { FormField } from '@/views/forms/com-form/rules'
import { contentPage, type PageRequest } from '@/views/lists/paged-list'

/** An activity or a treasure as the lists name it. */
export interface Named {
  id: number
  name: string
  stock?: number
}

/** Searches a list of them by name, for `<search-sheet>`. */
export const findNamed =
  (ask: (query: { page: number; page_size: number; name: string }) => Promise<{ data: PagedList<Named> }>) =>
  async (name: string, request: PageRequest<object, string>) => {
    const { data } = await ask({ page: request.page, page_size: request.pageSize, name })
    const { items, more } = contentPage(data, request)
    return {
      items: items.map((named) => ({
        value: named.id,
        text: named.name,
        note: named.stock === undefined ? '' : `剩余 ${named.stock} 份`,
        named,
      })),
      more,
      about: `共 ${data.pageInfo.total} 条`,
    }
  }

export type TaskDraft = TreasureTask & { door?: string } & Record<string, unknown>

export interface PlacementDraft extends Record<string, unknown> {
  mer_id: number | ''
  activity?: Named
  treasure?: Named
  treasure_amount: string
  sex: 0 | 1 | 2
  age: 0 | 1 | 2 | 3
  distance: number
  address: string
  /** Longitude and latitude, joined by a comma. */
  location: string
  door: string
  is_task: 1 | 2
  /** The kinds of the tasks in their order; nothing where none is chosen yet. */
  rows: (TreasureTaskTag | undefined)[]
  /** One of each kind. What was typed stays when its row goes. */
  tasks: Record<TreasureTaskTag, TaskDraft>
  agreed: boolean
}

declare module '@/platform/storage' {
  interface StorageValues {
    placement: PlacementDraft
  }
}

export const anywhere = 99_999_999

export const emptyPlacement = (cate: SponsorKind): PlacementDraft => ({
  mer_id: '',
  treasure_amount: '',
  sex: 0,
  age: 0,
  distance: anywhere,
  address: '',
  location: '',
  door: '',
  agreed: false,
  is_task: cate === 'merchant' ? 1 : 2,
  rows: cate === 'merchant' ? [undefined] : ['watch-video'],
  tasks: {
    'location-sign': { task_name: '定位打卡', task_tag: 'location-sign', task_addr: '', location: '', door: '' },
    'watch-video': { task_name: '观看视频', task_tag: 'watch-video', video_url: '' },
    'reach-store-card': {
      task_name: '到店扫描宝藏卡',
      task_tag: 'reach-store-card',
      task_addr: '',
      location: '',
      door: '',
      verify_user_name: '',
      verify_user_mobile: '',
    },
  },
})

export const taskKinds: { value: TreasureTaskTag; text: string }[] = [
  { value: 'location-sign', text: '位置打卡' },
  { value: 'watch-video', text: '观看视频' },
  { value: 'reach-store-card', text: '到店扫描宝藏卡' },
]

/** Players are measured by the map, so the address comes from there alone. What is typed only adds to it. */
export const placeFields = (name: string, label: string, open: () => unknown): FormField[] => [
  { name, label, type: 'tap', attr: { placeholder: '地图选择', open } },
  { name: 'door', attr: { placeholder: '补充楼层、门牌号（选填）', maxlength: 50 } },
]

/** What a row can still become: its own kind, and those that no row has. */
export const freeKinds = (rows: PlacementDraft['rows'], at: number) =>
  taskKinds.filter(({ value }) => rows[at] === value || !rows.includes(value))

export const tasksOf = ({ is_task, rows, tasks }: PlacementDraft) =>
  is_task === 1 ? rows.map((tag) => tag && tasks[tag]) : []

export const sentTask = ({ door = '', ...task }: TaskDraft): TreasureTask => ({
  ...task,
  ...(task.task_addr && { task_addr: task.task_addr + door.trim() }),
})

function taskChecks(task: TreasureTask | undefined): Check[] {
  if (!task) return [[false, '请选择任务形式']]
  const { task_tag, video_url, location, verify_user_name, verify_user_mobile } = task
  if (task_tag === 'watch-video') return [[video_url, '请上传视频内容']]
  const place: Check[] = [[location, `请在地图上选择${task_tag === 'location-sign' ? '打卡地点' : '店铺地址'}`]]
  return task_tag === 'location-sign'
    ? place
    : [
        ...place,
        [verify_user_name?.trim(), '请输入核销人员姓名'],
        [/^1\d{10}$/.test(verify_user_mobile ?? ''), '请输入正确的核销人员手机号'],
      ]
}

export const placementChecks = (cate: SponsorKind, draft: PlacementDraft): Check[] => [
  [cate === 'personal' || draft.mer_id, '请选择商户'],
  [draft.activity, '请选择赞助的活动'],
  [draft.treasure, '请选择奖励'],
  [draft.treasure_amount, '请输入奖励数量'],
  [draft.location, '请选择投放区域'],
  ...tasksOf(draft).flatMap(taskChecks),
  [draft.agreed, '请阅读并勾选协议'],
]

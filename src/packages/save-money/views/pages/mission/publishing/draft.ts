// What somebody writes on the publishing pages, and the ways into them. Each kind of task has a draft of its own, which stays until
// the task is paid.
import type { RewardCategory, RewardTask, TaskContent, TaskStep } from '@/api/earning/reward'
import type { ReceiveRange } from '@/api/earning/shared'
import type { Flag, Id } from '@/api/shared'
import { readRecord, type Page } from '@/platform/pages'

export interface TaskDraft {
  /** Project; the category itself where it has none. */
  category_id: number
  project_name: string
  procedure: TaskStep[]
  verify: TaskStep[]
  // As typed
  num: string
  unit_price: string
  /** With 1 nobody can do it twice. */
  is_repetition: Flag
  /** Without a list of roles the user has not decided yet. */
  audience: ReceiveRange & { role?: number[] }
  /** Made and not paid yet. */
  order?: { order_id: Id; id: number }
}

declare module '@/platform/storage' {
  interface StorageValues {
    reward_task: TaskDraft
  }
}

export const emptyTask = (): TaskDraft => ({
  category_id: 0,
  project_name: '',
  procedure: [],
  verify: [],
  num: '',
  unit_price: '',
  is_repetition: 1,
  audience: { gender: 0, range_type: 0, age: '0' },
})

/** What a task has, to be written on. */
export const toDraft = ({
  category_id,
  project_name,
  template,
  num,
  unit_price,
  is_repetition = 1,
  gender = 0,
  range_type = 0,
  range_value,
  age,
  role,
}: TaskContent): TaskDraft => ({
  category_id,
  project_name,
  ...template,
  num: String(num ?? ''),
  unit_price: String(unit_price ?? ''),
  is_repetition,
  audience: { gender, range_type, range_value, age: age || '0', role: [...role] },
})

/** Tasks that are shared or liked: nobody can change their proofs, so these are always those of their project. */
export const hasFixedProofs = (tag: string) => tag === 'forward_to_moments' || tag === 'video_channel_like'

/** A project brings what is to be handed in, unless there is something already that its publisher may have written. */
export function chooseProject(
  task: TaskDraft,
  { id, title, template }: Pick<RewardCategory, 'id' | 'title' | 'template'>,
  tag: string,
) {
  Object.assign(task, { category_id: id, project_name: title })
  if (hasFixedProofs(tag) || !task.verify.length) task.verify = [...(template?.verify ?? [])]
}

/** The query of the wizard: which category, and which task is copied, or gets other steps while it is paused. */
type Way = { is_edit?: 'true'; set_procedure?: 'true'; rid?: Id }

function openWizard(
  page: Page,
  { unique_tag, title, id }: Pick<RewardCategory, 'unique_tag' | 'title' | 'id'>,
  way: Way = {},
) {
  const params = JSON.stringify({ unique_tag, default_title: title, id })
  return page.open('packages/save-money/views/pages/mission/publish-task-details', { params, ...way })
}

export interface WizardCategory {
  unique_tag: string
  default_title: string
  id: number
}

export function readWizardQuery({ params, is_edit, set_procedure, rid }: Record<string, string | undefined>) {
  const category: WizardCategory = { unique_tag: '', default_title: '', id: 0, ...readRecord<WizardCategory>(params) }
  if (set_procedure) return { category, edited: rid, whose: { of: 'edit', id: rid } }
  return is_edit
    ? { category, whose: { of: `copy ${rid}` }, copied: copies.get(rid!) }
    : { category, whose: { of: category.id } }
}
/** What copies begin with, by their task. */
const copies = new Map<string, TaskDraft>()

export const publishNew = (page: Page, category: RewardCategory) => openWizard(page, category)

/** Begins with everything that another task has. What was already written into a copy of it is still there. */
export function publishLike(page: Page, task: TaskContent & { id?: number }) {
  const rid = String(task.id ?? task.project_name)
  copies.set(rid, toDraft(task))
  return openWizard(page, task.top_category, { is_edit: 'true', rid })
}

/** Changes what a paused task asks for. */
export const changeSteps = (page: Page, { top_category, id }: RewardTask) =>
  openWizard(page, top_category, { is_edit: 'true', set_procedure: 'true', rid: id })

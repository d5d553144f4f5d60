// Reward tasks: published by one user, done by others, and reviewed.
import { EarnHttp } from '@/infrastructure/request/content'
import type { AreaQuery, EarningOrder, EarnPerson, ReceiveRange } from './shared'
import type { Amount, Flag, Id, PagedList, PageQuery, SizedPage } from '../shared'

const { get, ask, post, delete: remove } = EarnHttp

/** 1 link, 2 QR code, 3 code to copy, 4 pictures with text, 7 video of a video account; to hand in: 5 proof picture, 6 information. */
export type TaskStepType = 1 | 2 | 3 | 4 | 5 | 6 | 7

export interface TaskStep {
  /** Steps typed in the editor hold it as text. */
  type: TaskStepType | `${TaskStepType}`
  title?: string
  /** The address, or the text to copy. */
  link?: string
  text?: string
  image_list?: string[]
  video_account_ID?: string
  video_ID?: string
}

export interface TaskTemplate {
  procedure: TaskStep[]
  verify: TaskStep[]
}

/** A kind of task, or one of its projects. */
export interface RewardCategory {
  id: number
  title: string
  desc?: string
  icon?: string
  /** Kind of task, such as "forward_to_moments". */
  unique_tag: string
  // The least of a kind; its projects don't say it again
  min_num?: number
  min_unit_price?: Amount
  /** What a project starts with. */
  template?: TaskTemplate
}

/** 0 to be paid, 1 running, 2 paused, 3 under review, 4 over, 5 refused. */
export type RewardTaskStatus = 0 | 1 | 2 | 3 | 4 | 5

/** What every list tells of a task. */
interface TaskInList {
  id: number
  /** Project, and the category above it. */
  category: { title: string; p_category?: { title: string } }
  project_name: string
  unit_price: Amount
  /** Places: in all, and taken. */
  num: number
  end_num: number
}

export interface TaskInHall extends TaskInList {
  top_category: { title: string }
  user: EarnPerson
  /** Only 1 member, 2 experience officer, 3 landlord; empty for anyone. */
  role: number[]
}

export interface ReleasedTask extends TaskInList {
  status: RewardTaskStatus
  created_at: string
  /** Entries that wait for a review. */
  reward_user_count: number
}

/** What a task consists of, to begin a new one with. */
export interface TaskContent extends ReceiveRange {
  category_id: number
  top_category: Pick<RewardCategory, 'id' | 'title' | 'unique_tag'>
  project_name: string
  template: TaskTemplate
  num?: number
  unit_price?: Amount
  /** With 1 nobody can do it twice. */
  is_repetition?: Flag
  role: number[]
}

/** A task that the user has published before. */
export interface EarlierTask extends TaskContent {
  id?: number
  task_name: string
}

export interface RewardTask extends TaskInHall, TaskContent {
  /** The same again, where the server lets everybody see who takes part. */
  reward_id?: number
  user_id: number
  status: RewardTaskStatus
  top_category: TaskContent['top_category']
  unit_price: Amount
  num: number
  remaining_num: number
  is_repetition: Flag
  // How many have signed up, handed in, been reviewed
  apply_num: number
  submit_num: number
  audit_num: number
  created_at: string
}

/** 1 to be handed in, 2 under review, 3 passed, 4 refused, 5 over. */
export type RewardEntryStatus = 1 | 2 | 3 | 4 | 5

/** What one user does for a task. */
export interface RewardTaskEntry {
  id: number
  reward_id: number
  status: RewardEntryStatus
  /** To the next deadline, "HH:MM:SS". */
  time_remaining: string
  user: EarnPerson
  images: string[]
  verify_text: string
  /** Why it was refused. */
  audit_result: string
  submit_at: string
  audit_at: string
  /** The task with the price that was paid for this entry, and as it is now, even if deleted. */
  rewards?: RewardTask
  reward_with_trashed?: RewardTask
  /** Remark of the automatic check: 0 hidden, 1 good. */
  verify_merchant_status?: number
  verify_merchant_result: string
}

/** In the user's own list an entry also tells what it was for, in case its task is gone. */
export interface OwnEntry extends RewardTaskEntry {
  project_name: string
  unit_price?: Amount
  complete_at: string
}

export interface TaskPublishForm extends ReceiveRange {
  category_id: Id
  procedure: TaskStep[]
  verify: TaskStep[]
  project_name: string
  // As typed
  num: Amount
  unit_price: Amount
  total_price: Amount
  is_repetition: Flag
  /** Longitude and latitude, joined by a comma. */
  location: string
  role?: number[] | ''
  is_set?: boolean
}

interface Urgent {
  id: number
  time_remaining: string
  reward_user_id: number
}

/** What cannot wait: a review, an entry to hand in, a refused one. */
export interface UrgentTaskHint {
  audit_data?: Urgent
  sub_date?: Urgent
  refuse_data?: Urgent
}

export interface MoreTask extends EarnPerson {
  task: {
    id: number
    unit_price: Amount
    parent_category_title: string
    category_title: string
    end_num: number
    num: number
  }
}

interface OfTask {
  reward_id: Id
}
interface OfEntry {
  reward_user_id: Id
}
/** Places or a higher price are added. */
type Raise = OfTask & { pay_price: string } & ({ add_num: Amount } | { raise_price: Amount })
interface Review extends OfEntry {
  /** 3 passed, 4 refused for the reason given. */
  status: 3 | 4
  audit_result?: string
}

export const rewardTaskApi = {
  // The hall
  rewardCategoryApi: get<RewardCategory[], { pid: Id }>('reward/category'),
  rewardListApi: get<PagedList<TaskInHall>, SizedPage & AreaQuery & { type: number }>('reward/list'),
  rewardDetailsApi: get<RewardTask, { id: Id }>('reward/detail'),
  getRewardMoreApi: get<MoreTask[], AreaQuery & { limit: number }>('reward/more'),
  getRewardRebroadcastApi: get<Pick<RewardTaskEntry, 'user' | 'reward_with_trashed'>[]>('reward/rebroadcast'),
  getUrgentTaskApi: get<UrgentTaskHint>('reward/hint'),
  helpRewardApi: get<PagedList<{ question: string; answer: string; is_unfold?: boolean }>, PageQuery>('help/reward'),

  // Doing a task
  myAppletListApi: get<PagedList<OwnEntry>, SizedPage & { status: number }>('reward/my_applet_list'),
  rewardAppletApi: post<{ id: number }, OfTask>('reward/applet'),
  rewardUserDetailsApi: get<RewardTaskEntry, OfEntry>('reward/userDetail'),
  rewardSubmitApi: post<unknown, OfEntry & { images: string[]; verify_text: string }>('reward/submit'),
  rewardCancelAppletApi: post<unknown, OfTask & OfEntry>('reward/cancel_applet'),
  /** Settles an entry whose time has run out. */
  rewardExecuteApi: post<unknown, OfEntry>('reward/execute_reward_user'),
  participationUserApi: ask<Pick<RewardTaskEntry, 'id' | 'user' | 'status' | 'rewards'>[], OfTask>(
    'reward/participation_user',
  ),

  // Publishing one
  /** Rejects what must not be published. */
  autoAuditApi: ask<unknown, { content: string; image_urls: string[] }>('reward/auto_audit'),
  rewardAddApi: post<EarningOrder & { id: number }, TaskPublishForm>('reward/add'),
  isCanEditTaskApi: ask<{ is_success: boolean }, OfTask>('reward/is_can_edit'),
  rewardEditApi: post<unknown, TaskPublishForm & OfTask>('reward/edit'),
  raiseOrderApi: post<EarningOrder, Raise>('reward/raiseOrder'),
  /** 1 runs, 2 pauses. */
  modifyStatusApi: post<unknown, OfTask & { status: 1 | 2 }>('reward/modify_status'),
  rewardDeleteApi: remove<unknown, OfTask>('reward/delete'),
  myReleaseListApi: get<PagedList<ReleasedTask>, SizedPage & { status: number }>('reward/my_release_list'),
  historyTaskApi: get<PagedList<EarlierTask>, PageQuery>('reward/history_task'),
  publishDetailApi: get<RewardTask, OfTask>('reward/publish_detail'),
  /** `type`: 1 handed in, 2 waiting for a review. */
  submitRecordListApi: get<
    PagedList<RewardTaskEntry> & { count: { submit: number; audit: number } },
    OfTask & { page: number; page_size?: number; pageSize?: number; type: 1 | 2 }
  >('reward/submit_record_list'),
  auditDetailApi: get<RewardTaskEntry, OfEntry>('reward/audit_detail'),
  rewardAuditApi: post<unknown, Review>('reward/audit'),
}

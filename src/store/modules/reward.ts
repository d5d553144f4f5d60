// Reward tasks, and the task that is being written in the steps of the publishing pages.
import { ref } from 'vue'
import type { ReceiveRange } from '@/api/earning/shared'
import { rewardTaskApi, type RewardCategory, type RewardTask, type TaskStep, type UrgentTaskHint } from '@/api/earning/reward'
import type { Amount } from '@/api/shared'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

/** Minimums of the category, and what the user has typed. */
interface QuantityAndPrice {
  min_num?: number
  min_unit_price?: Amount
  num_val?: Amount
  price_val?: Amount
}

/** `is_set`: confirmed by the user. */
export interface TaskAudience extends ReceiveRange {
  role?: number[]
  is_set?: boolean
}

/** The step that tells what to share. */
const shareStep = (): TaskStep => ({ type: 4, title: '分享内容', image_list: [], text: '', video_account_ID: '', video_ID: '' })

export const useRewardStore = defineStore('reward', () => {
  const procedure_list = ref<TaskStep[]>([])
  /** What has to be handed in. */
  const verification_list = ref<TaskStep[]>([])
  const first_info = ref([shareStep()])
  const current_project = ref<Partial<RewardCategory>>({})
  const current_project_index = ref(0)
  const current_project_name = ref<string | undefined>('')
  const category_id = ref(1)
  /** The project; the category stands above it. */
  const current_project_id = ref(1)
  const current_money_extra = ref<QuantityAndPrice>({})
  const current_receive_range = ref<TaskAudience>({})
  const urgent_task = ref<UrgentTaskHint>({})

  /** Begins with an earlier task, or with a category alone. */
  function setPublish(task: Partial<RewardTask>) {
    const { procedure, verify } = task.template ?? { procedure: [], verify: [] }
    const top = task.top_category
    procedure_list.value = procedure
    verification_list.value = verify
    first_info.value = [{ ...shareStep(), ...procedure[0] }]
    current_project.value = {}
    current_project_index.value = 0
    current_project_name.value = task.project_name
    category_id.value = top?.id ?? 0
    current_project_id.value = task.category_id ?? 0
    current_money_extra.value = {
      min_num: top?.min_num, min_unit_price: top?.min_unit_price, num_val: task.num ?? '', price_val: task.unit_price ?? '',
    }
    const { gender = 0, age = 0, range_type = 0, range_value, role = [] } = task
    current_receive_range.value = { gender, age, range_type, range_value, role }
  }

  return {
    procedure_list, verification_list, first_info, current_project, current_project_index, current_project_name, category_id,
    current_project_id, current_money_extra, current_receive_range, urgent_task,
    setPublish,

    rewardCategory: dataOf(rewardTaskApi.rewardCategoryApi),
    rewardList: dataOf(rewardTaskApi.rewardListApi),
    rewardDetails: dataOf(rewardTaskApi.rewardDetailsApi),
    getRewardMore: dataOf(rewardTaskApi.getRewardMoreApi),
    getRewardRebroadcast: dataOf(rewardTaskApi.getRewardRebroadcastApi),
    getUrgentTask: dataOf(rewardTaskApi.getUrgentTaskApi, urgent_task),
    helpReward: dataOf(rewardTaskApi.helpRewardApi),

    myAppletList: dataOf(rewardTaskApi.myAppletListApi),
    rewardApplet: dataOf(rewardTaskApi.rewardAppletApi),
    rewardUserDetails: dataOf(rewardTaskApi.rewardUserDetailsApi),
    rewardSubmit: dataOf(rewardTaskApi.rewardSubmitApi),
    rewardCancelApplet: dataOf(rewardTaskApi.rewardCancelAppletApi),
    rewardExecute: dataOf(rewardTaskApi.rewardExecuteApi),
    participationUser: dataOf(rewardTaskApi.participationUserApi),

    autoAudit: dataOf(rewardTaskApi.autoAuditApi),
    rewardAdd: dataOf(rewardTaskApi.rewardAddApi),
    isCanEditTask: dataOf(rewardTaskApi.isCanEditTaskApi),
    rewardEdit: dataOf(rewardTaskApi.rewardEditApi),
    raiseOrder: dataOf(rewardTaskApi.raiseOrderApi),
    modifyStatus: dataOf(rewardTaskApi.modifyStatusApi),
    rewardDelete: dataOf(rewardTaskApi.rewardDeleteApi),
    myReleaseList: dataOf(rewardTaskApi.myReleaseListApi),
    historyTask: dataOf(rewardTaskApi.historyTaskApi),
    publishDetail: dataOf(rewardTaskApi.publishDetailApi),
    submitRecordList: dataOf(rewardTaskApi.submitRecordListApi),
    auditDetail: dataOf(rewardTaskApi.auditDetailApi),
    rewardAudit: dataOf(rewardTaskApi.rewardAuditApi),
  }
})

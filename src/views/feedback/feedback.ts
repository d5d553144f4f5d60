// Feedback to the platform, in the social and in the earning area: the same records on pages of the same kind.
import { userCenterApi } from '@/api/content/user'
import type { Feedback } from '@/api/content/user-records'
import type { MediaPreviewPayload } from '@/app/storage-keys'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'

/** Where an area's pages about feedback lie. */
export type FeedbackArea = 'packages/pexi/views/pages/mine/pages' | 'packages/save-money/views/pages/mine'

export interface Suggestion extends MediaPreviewPayload {
  content: string
  contact_info: string
}

declare module '@/platform/storage' {
  interface StorageValues {
    /** What is being written; both areas go on with the same. */
    product_recommend: Suggestion
    /** Pictures and videos of a record, for the page that shows them large. */
    feedback_detail: MediaPreviewPayload
  }
}

export const sendFeedback = (feedback: Parameters<typeof userCenterApi.saveFeedbackUggestionApi>[0]) =>
  exactlyOnce(
    () => userCenterApi.saveFeedbackUggestionApi(feedback),
    async () => (await userCenterApi.myFeedback({ page: 1, pageSize: 1 })).data.pageInfo.total,
  )

export const kindOf = ({ type }: Pick<Feedback, 'type'>) => (type === 1 ? '产品建议' : '其他')

export const states: Partial<Record<number, { label: string; about: string }>> = {
  1: { label: '已提交', about: '您反馈的问题已提交，我们会尽快为您处理' },
  2: { label: '平台已处理', about: '您反馈的问题已提交，我们会尽快为您处理' },
  3: { label: '已完成', about: '您反馈的问题已完成，感谢您的反馈!' },
}

const thanks = '您反馈的宝贵建议已记录，感谢您的信任与支持!您的建议是我们前进的动力!'

/** How far a record has come, the newest step first. */
export function stepsOf({ status, created_at, process_time, finish_time }: Feedback) {
  const submitted = { text: '您的问题已提交', time: created_at }
  const handled = { text: '平台已处理', time: process_time }
  switch (status) {
    case 1:
      return [{ text: thanks, time: created_at }, submitted]
    case 2:
      return [{ text: thanks, time: process_time }, handled, submitted]
    case 3:
      return [{ text: thanks, time: finish_time }, handled, submitted]
    default:
      return []
  }
}

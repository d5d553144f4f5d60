// The steps of a reward task: what each kind is called, what it opens, and what the doer has to hand in.
import type { TaskStep } from '@/api/earning/reward'
import { isValidLink, openUserLink } from '@/infrastructure/utils/links'
import { openVideoAccount } from '@/infrastructure/utils/mini-programs'
import { toast } from '@/platform/ui'

/** Steps hold their type as a number or as text. */
export const typeOf = ({ type }: Pick<TaskStep, 'type'>) => Number(type)

const names: Record<number, string> = {
  1: '链接',
  2: '二维码',
  3: '邀请码',
  4: '图文说明',
  5: '核验图片',
  6: '收集信息',
  7: '视频号链接',
}
/** Tasks that help somebody have a text to copy in place of the invitation code. */
export const stepName = (step: Pick<TaskStep, 'type'>, codeName = names[3]!) =>
  typeOf(step) === 3 ? codeName : (names[typeOf(step)] ?? '')

export interface StepPicture {
  url: string
  text?: string
}
/** Every picture of every step, each with its step's note. */
export const picturesOf = (steps: readonly TaskStep[]) =>
  steps.flatMap(({ image_list, text }) => (image_list ?? []).map((url): StepPicture => ({ url, text })))

/** "验证图片+收集信息" */
export const proofSummary = (verify: readonly TaskStep[] = []) =>
  verify.flatMap((step) => ({ 5: '验证图片', 6: '收集信息' })[typeOf(step)] ?? []).join('+')

export async function openStepLink(link = '') {
  const address = link.trim()
  if (!address) return toast('请输入链接')
  if (!isValidLink(address)) return toast('请输入正确的链接')
  await openUserLink(address)
}

export async function openStepVideo({ video_account_ID, video_ID }: Pick<TaskStep, 'video_account_ID' | 'video_ID'>) {
  if (!video_account_ID || !video_ID) return toast('请完善视频号跳转信息')
  await openVideoAccount(video_account_ID, video_ID)
}

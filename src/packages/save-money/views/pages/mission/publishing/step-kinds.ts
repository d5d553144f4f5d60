// What has to be filled in for each kind of step. 5 and 6 are proofs, the others tell the doer what to do.
import type { TaskStep } from '@/api/earning/reward'
import { isValidLink } from '@/infrastructure/utils/links'
import type { Check } from '@/views/forms/checks'
import { typeOf } from '../components/steps'

export const invitation = '邀请码'
export const isProof = (step: Pick<TaskStep, 'type'>) => typeOf(step) === 5 || typeOf(step) === 6

/** How many pictures a kind takes. */
export const roomFor: Record<number, number> = { 2: 1, 4: 3, 5: 1 }

/** Links, codes and pictures of the doer's way; of each there is one, but of explanations as many as it takes. */
export const offeredSteps = (procedure: readonly TaskStep[]) =>
  [1, 2, 3, 4].filter((kind) => kind === 4 || !procedure.some((step) => typeOf(step) === kind))

/** At most three pictures and one text are asked for. */
export function offeredProofs(verify: readonly TaskStep[]) {
  const pictures = verify.filter((step) => typeOf(step) === 5).length
  return verify.length < 4 ? [5, 6].filter((kind) => (kind === 5 ? pictures < 3 : pictures === verify.length)) : []
}

/** What is missing of a step. A new proof has words of its own. */
export function checksOf(step: TaskStep, codeName = invitation, isNew = false): Check[] {
  const [link, text] = [step.link?.trim(), step.text?.trim()]
  const picture = step.image_list?.length
  return (
    (
      {
        1: [
          [link, '请输入链接'],
          [isValidLink(link ?? ''), '请输入正确的链接'],
        ],
        2: [[picture, '请上传二维码图片']],
        3: [[link, codeName === invitation ? '请输入邀请码' : '请输入信息']],
        4: [[picture, '请上传图片']],
        5: [[picture, isNew ? '请上传验证图片' : '请上传图片']],
        6: [[text, '请输入收集信息']],
      } as Record<number, Check[]>
    )[typeOf(step)] ?? []
  )
}

/** Moves a step within its list. False at the list's end. */
export function move(list: TaskStep[], at: number, by: 1 | -1) {
  const [step, other] = [list[at], list[at + by]]
  if (!step || !other) return false
  list[at] = other
  list[at + by] = step
  return true
}

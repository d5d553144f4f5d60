// Texts that the operators write: agreements, rules, explanations.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, refuse } from '../core/server'
import { picture } from '../world/pictures'
import { rules } from '../world/texts/rules'

const texts: Record<string, { title: string; content: string }> = {
  ...rules,
  /** The face of the AI assistant: its picture is the title. */
  'ai-logo': { title: picture('images/robot.svg'), content: '' },
}

export default operations({
  'GET knowledge/agreement': answer<typeof userCenterApi.getAgreementApi>(() => ({
    user_agreement: rules.user_agreement!.content,
    privacy_agreement: rules.privacy_agreement!.content,
  })),
  'GET knowledge/detail': answer<typeof userCenterApi.getUserAgreementInfosApi>(({ data }) => {
    const text = texts[data.tag]
    if (!text) throw refuse(500, '内容不存在')
    return text
  }),
})

// Paid membership and the role of experience officer.
import { ref } from 'vue'
import { memberApi, type ExperienceOfficeDetail, type MemberPackage } from '@/api/earning/member'
import type { Amount } from '@/api/shared'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

export const useMemberStore = defineStore('member', () => {
  const member_package = ref<MemberPackage[]>([])
  const experience_office_detail = ref<Partial<ExperienceOfficeDetail>>({})
  const experience_office_finish = ref<unknown>({})
  /** Who has bought a membership lately. */
  const member_list = ref<{ nickname: string, member_title: string }[]>([])
  /** Exchange coupons in the pool. */
  const redEnvelopeRewardPool = ref<Amount>()

  return {
    member_package, experience_office_detail, experience_office_finish, member_list, redEnvelopeRewardPool,
    getMemberPackage: dataOf(memberApi.memberPackageApi, member_package),
    memberCreateOrder: dataOf(memberApi.memberCreateOrderApi),
    memberFinishPay: dataOf(memberApi.memberFinishPayApi),
    getMemberList: dataOf(memberApi.memberListApi, ({ items }) => { member_list.value = items }),
    getRedEnvelopeRewardPool: dataOf(memberApi.redEnvelopeRewardPoolApi, ({ ticket }) => { redEnvelopeRewardPool.value = ticket }),
    experienceDetail: dataOf(memberApi.experienceDetailApi, experience_office_detail),
    experienceCreateOrder: dataOf(memberApi.experienceCreateOrderApi),
    experienceFinishPay: dataOf(memberApi.experienceFinishPayApi, experience_office_finish),
  }
})

// Paid membership and the role of experience officer.
import { ref } from 'vue'
import { memberApi } from '@/api/earning/member'
import type { Amount } from '@/api/shared'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

export const useMemberStore = defineStore('member', () => {
  /** Who has bought a membership lately. */
  const member_list = ref<{ nickname: string; member_title: string }[]>([])
  /** Exchange coupons in the pool. */
  const redEnvelopeRewardPool = ref<Amount>()

  return {
    member_list,
    redEnvelopeRewardPool,
    getMemberPackage: dataOf(memberApi.memberPackageApi),
    memberCreateOrder: dataOf(memberApi.memberCreateOrderApi),
    getMemberList: dataOf(memberApi.memberListApi, ({ items }) => {
      member_list.value = items
    }),
    getRedEnvelopeRewardPool: dataOf(memberApi.redEnvelopeRewardPoolApi, ({ ticket }) => {
      redEnvelopeRewardPool.value = ticket
    }),
    experienceDetail: dataOf(memberApi.experienceDetailApi),
    experienceCreateOrder: dataOf(memberApi.experienceCreateOrderApi),
  }
})

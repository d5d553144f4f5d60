// Red packets with their comments, and the bank cards that money is paid out to.
import { ref } from 'vue'
import type { Explanation } from '@/api/earning/shared'
import { packetApi, type PacketComment, type RedPacket, type UserBankCard } from '@/api/earning/packet'
import { dataOf, emptyPage } from '../data-of'
import { defineStore } from '../define-store'

export const usePacketStore = defineStore('packet', () => {
  const packet_detail = ref<Partial<RedPacket>>({})
  const draw_users = ref<{ avatar: string, nickname: string }[]>([])
  const reviewList = ref(emptyPage<PacketComment>())
  const level_comment = ref(emptyPage<PacketComment>())
  /** A packet has just been drawn: the map shows that, and clears it. */
  const is_Draw_hongbao = ref(false)
  const config_content = ref<Partial<Explanation>>({})
  const quick_send = ref<{ value: string }[]>([])
  const card_detail = ref<Partial<UserBankCard>>({})

  return {
    packet_detail, draw_users, reviewList, level_comment, is_Draw_hongbao, config_content, quick_send, card_detail,

    getDrawList: dataOf(packetApi.drawListApi),
    distributeList: dataOf(packetApi.distributeListApi),
    packetDetail: dataOf(packetApi.packetDetailApi, packet_detail),
    drawUsers: dataOf(packetApi.drawUsersApi, draw_users),
    /** The whole envelope: 600101 says that the user's privilege has run out, 600102 has a message. */
    create: packetApi.createApi,
    pay: dataOf(packetApi.payApi),
    draw: dataOf(packetApi.drawApi),
    reward: dataOf(packetApi.rewardApi),
    explainConfig: dataOf(packetApi.explainConfigApi, config_content),

    commentList: dataOf(packetApi.commentListApi, reviewList),
    levelComment: dataOf(packetApi.levelCommentApi, level_comment),
    comment: dataOf(packetApi.commentApi),
    like: dataOf(packetApi.likeApi),
    getQuickSend: dataOf(packetApi.getQuickSendApi, quick_send),
    attention: dataOf(packetApi.attentionAPI),
    attentionStatusApi: dataOf(packetApi.attentionStatus),

    getUserBankCardList: dataOf(packetApi.getUserBankCardListApi),
    getBankCardDetail: dataOf(packetApi.getBankCardDetailAPi, card_detail),
    saveBankCard: dataOf(packetApi.saveBankCardApi),
    editBanCard: dataOf(packetApi.editBanCardApi),
    delBank: dataOf(packetApi.delBankApi),
    getBankList: dataOf(packetApi.getBankListApi),
  }
})

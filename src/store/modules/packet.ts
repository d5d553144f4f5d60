// Red packets with their comments, and the bank cards that money is paid out to.
import { ref } from 'vue'
import { packetApi } from '@/api/earning/packet'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

export const usePacketStore = defineStore('packet', () => {
  /** The packet that was drawn last: it leaves the map. */
  const is_Draw_hongbao = ref<number>()
  const quick_send = ref<{ value: string }[]>([])

  return {
    is_Draw_hongbao,
    quick_send,

    getDrawList: dataOf(packetApi.drawListApi),
    distributeList: dataOf(packetApi.distributeListApi),
    packetDetail: dataOf(packetApi.packetDetailApi),
    drawUsers: dataOf(packetApi.drawUsersApi),
    /** The whole envelope: 600101 says that the user's privilege has run out, 600102 has a message. */
    create: packetApi.createApi,
    draw: dataOf(packetApi.drawApi),
    reward: dataOf(packetApi.rewardApi),
    explainConfig: dataOf(packetApi.explainConfigApi),

    commentList: dataOf(packetApi.commentListApi),
    levelComment: dataOf(packetApi.levelCommentApi),
    comment: dataOf(packetApi.commentApi),
    like: dataOf(packetApi.likeApi),
    getQuickSend: dataOf(packetApi.getQuickSendApi, quick_send),
    attentionStatusApi: dataOf(packetApi.attentionStatus),

    getUserBankCardList: dataOf(packetApi.getUserBankCardListApi),
    saveBankCard: dataOf(packetApi.saveBankCardApi),
    delBank: dataOf(packetApi.delBankApi),
  }
})

// Red packets with their comments, and the bank cards that money is paid out to.
import { defineStore } from 'pinia'
import { ref } from 'vue'
import type { Explanation } from '@/api/earning/shared'
import {
  packetApi, type Bank, type DrawnPacket, type PacketComment, type RedPacket, type SentPacket, type UserBankCard,
} from '@/api/earning/packet'
import { dataOf } from '../data-of'
import { appendTo, emptyPage } from '../held-pages'

export const usePacketStore = defineStore('packet', () => {
  /** Drawn or sent packets, whichever the page shows. */
  const distribute_list = ref(emptyPage<DrawnPacket | SentPacket>())
  const packet_detail = ref<Partial<RedPacket>>({})
  const draw_users = ref<{ avatar: string, nickname: string }[]>([])
  const reviewList = ref(emptyPage<PacketComment>())
  const level_comment = ref(emptyPage<PacketComment>())
  /** A packet has just been drawn: the map shows that, and clears it. */
  const is_Draw_hongbao = ref(false)
  const config_content = ref<Partial<Explanation>>({})
  const quick_send = ref<{ value: string }[]>([])
  /** `flag`: the row is pulled aside to be deleted. */
  const bank_card_list = ref(emptyPage<UserBankCard & { flag: boolean }>())
  const bank_list = ref(emptyPage<Bank>())
  const card_detail = ref<Partial<UserBankCard>>({})

  return {
    distribute_list, packet_detail, draw_users, reviewList, level_comment, is_Draw_hongbao, config_content, quick_send,
    bank_card_list, bank_list, card_detail,

    getDrawList: dataOf(packetApi.drawListApi, appendTo(distribute_list)),
    distributeList: dataOf(packetApi.distributeListApi, (page) => {
      if (Array.isArray(page)) distribute_list.value.items = []
      else appendTo(distribute_list)(page)
    }),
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

    getUserBankCardList: dataOf(packetApi.getUserBankCardListApi, ({ items, pageInfo }) => {
      appendTo(bank_card_list)({ items: items.map((card) => ({ ...card, flag: false })), pageInfo })
    }),
    getBankCardDetail: dataOf(packetApi.getBankCardDetailAPi, card_detail),
    saveBankCard: dataOf(packetApi.saveBankCardApi),
    editBanCard: dataOf(packetApi.editBanCardApi),
    delBank: dataOf(packetApi.delBankApi),
    getBankList: dataOf(packetApi.getBankListApi, appendTo(bank_list)),
  }
})

// Territories: districts that the user owns, decorates with a notice board or sells.
import { ref } from 'vue'
import { territoryApi } from '@/api/earning/territory'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

export const useTerritoryStore = defineStore('territory', () => {
  /** The notice board being edited. */
  const announcement_info = ref({ area_code: '', board: '' })

  return {
    announcement_info,
    getLandlordList: dataOf(territoryApi.landlordListApi),
    landlordDetail: dataOf(territoryApi.landlordDetailApi),
    landlordCreateOrder: dataOf(territoryApi.landlordCreateOrderApi),
    landlordSell: dataOf(territoryApi.landlordSellApi),
    landlordsellDetaill: dataOf(territoryApi.landlordsellDetaillApi),
    landlordWithdrewSell: dataOf(territoryApi.landlordWithdrewSellApi),
    landlordSetting: dataOf(() => territoryApi.landlordSettingApi(announcement_info.value)),
    landlordDel: dataOf(territoryApi.landlordDelApi),
  }
})

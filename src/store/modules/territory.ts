// Territories: districts that the user owns, decorates with a notice board or sells.
import { ref } from 'vue'
import { territoryApi, type LandlordDetail, type LandlordSellRecord } from '@/api/earning/territory'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'

export const useTerritoryStore = defineStore('territory', () => {
  const landlord_detail = ref<Partial<LandlordDetail>>({})
  /** The district's present sale. */
  const sell_records = ref<Partial<LandlordSellRecord>>({})
  /** The notice board being edited. */
  const announcement_info = ref({ area_code: '', board: '' })

  return {
    landlord_detail, sell_records, announcement_info,
    getLandlordList: dataOf(territoryApi.landlordListApi),
    /** Tells whether the user has any. */
    getAllLandlordList: dataOf(() => territoryApi.landlordListApi({ status: 1, page: 1, pageSize: 15 })),
    landlordDetail: dataOf(territoryApi.landlordDetailApi, landlord_detail),
    landlordCreateOrder: dataOf(territoryApi.landlordCreateOrderApi),
    landlordFinishPay: dataOf(territoryApi.landlordFinishPayApi),
    landlordSell: dataOf(territoryApi.landlordSellApi),
    landlordsellDetaill: dataOf(territoryApi.landlordsellDetaillApi, sell_records),
    landlordWithdrewSell: dataOf(territoryApi.landlordWithdrewSellApi),
    landlordSetting: dataOf(() => territoryApi.landlordSettingApi(announcement_info.value)),
    landlordDel: dataOf(territoryApi.landlordDelApi),
  }
})

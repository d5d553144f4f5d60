// What stands in the statistics of a store's award, in this order.
import type { ShareBenefitStatistics } from '@/api/mall/store-awards'

export const periods: Record<string, string> = {
  '': '全部',
  today: '今天',
  yesterday: '昨天',
  lately7: '近7天',
  lately30: '近30天',
  year: '本年',
}

export const amountRows: Record<Exclude<keyof ShareBenefitStatistics['priceData'], 'sumPrice'>, string> = {
  sumProvincePrice: '省级代理分配总金额',
  sumCityPrice: '市级代理分配总金额',
  sumAreaPrice: '区县代理分配总金额',
  sumSuperiorPrice: '直推分配总金额',
  sumIndirectSuperiorPrice: '间推分配总金额',
  sumPostPrice: 'Nebri驿站代理分配总金额',
  sumSelectionPrice: '选品官代理分配总金额',
  sumShareholderOnePrice: '一级股东分配总金额',
  sumShareholderTwoPrice: '二级股东分配总金额',
  sumShareholderThreePrice: '三级股东分配总金额',
  sumDirectorOnePrice: '董事分配总金额',
  sumDirectorTwoPrice: '荣誉董事分分配总金额',
  sumDirectorThreePrice: '全球董事分配总金额',
  sumSelfPrice: '消费者分配总金额',
  sumMerchantPrice: '商家分配总金额',
  sumSalesmanPrice: '业务员分配总金额',
  sumMerchantPartnerPrice: '店铺合伙人分配总金额',
}

export const peopleRows: Record<Exclude<keyof ShareBenefitStatistics['priceNum'], 'countNum'>, string> = {
  countProvinceNum: '省级代理人数',
  countCityNum: '市级代理人数',
  countAreaNum: '区县代理人数',
  countSuperiorNum: '直推分配人数',
  countIndirectSuperiorNum: '间推分配人数',
  countShareholderOneNum: '一级股东分配人数',
  countShareholderTwoNum: '二级股东分配人数',
  countShareholderThreeNum: '三级股东分配人数',
  countDirectorOneNum: '董事分配人数',
  countDirectorTwoNum: '荣誉董事分分配人数',
  countDirectorThreeNum: '全球董事分配人数',
  countSelfNum: '消费者分配人数',
  countMerchantPartnerNum: '店铺合伙人分配人数',
}

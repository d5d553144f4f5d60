// The banks that an account can be with.
import type { packetApi } from '@/api/earning/packet'
import { answer, operations, paged } from '../core/server'

/**
 * The id is the place in the list, counted from 1: 中国工商银行 is 1, 中国农业银行 is 2. New banks belong at
 * the end, since one put in between would shift the ids after it.
 */
export const banks = [
  '中国工商银行', '中国农业银行', '中国银行', '中国建设银行', '交通银行', '中国邮政储蓄银行', '招商银行', '浦发银行', '中信银行', '中国光大银行',
  '华夏银行', '中国民生银行', '广发银行', '兴业银行', '平安银行', '浙商银行', '恒丰银行', '渤海银行', '北京银行', '上海银行', '江苏银行', '宁波银行',
  '南京银行', '杭州银行', '徽商银行', '盛京银行', '成都银行', '长沙银行', '重庆银行', '西安银行', '青岛银行', '苏州银行', '贵阳银行', '郑州银行',
  '广州银行', '东莞银行', '珠海华润银行', '厦门银行', '天津银行', '哈尔滨银行', '吉林银行', '河北银行', '晋商银行', '齐鲁银行', '汉口银行', '桂林银行',
  '广西北部湾银行', '深圳农村商业银行', '北京农商银行', '上海农商银行', '广州农商银行', '重庆农村商业银行', '微众银行', '网商银行',
].map((bank_name, at) => ({ id: at + 1, bank_name }))

/**
 * Any part of a name will do: 农村商业 finds the banks of 深圳 and 重庆.
 */
export default operations({
  'GET userBank/getBankList': answer<typeof packetApi.getBankListApi>(({ data }) => paged(banks.filter(({ bank_name }) => bank_name.includes(data.bank_name ?? '')), data)),
})

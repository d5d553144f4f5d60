// Rules of the forms in which merchants tell where they are and where their money goes.
import type { MerchantRegion } from '@/api/mall/merchant'

export interface CascadeOption {
  text: string
  value: unknown
  children?: CascadeOption[]
}

/** Regions as pickers take them, down to the given level. */
export const toCascadeOptions = (regions: Record<string, MerchantRegion>, levels = 2, key: keyof MerchantRegion = 'id'): CascadeOption[] =>
  Object.values(regions).map((region) => ({
    text: region.name, value: region[key],
    ...levels > 1 && region.items && { children: toCascadeOptions(region.items, levels - 1, key) },
  }))

// Days of papers travel as YYYYMMDD; fields show them as "2024-03-10".
export const shownDay = (digits = '') => digits.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
export const sentDay = (day: string) => day.replaceAll('-', '')
/** The end of papers that are valid for good. Cards say it in words. */
export const noEnd = '29991231'
export const isForGood = (end: string) => end === noEnd || end === '长期'

/** What the recognition service could read, or nothing. */
export const legible = (text = '') => text === 'FailInRecognition' ? '' : text

/** The last digit of a card number checks the others. An empty field is no mistake yet. */
export function isValidBankCardNo(number: string) {
  const sum = [...number].reverse().map(Number).reduce((total, digit, at) => {
    const weighted = at % 2 ? digit * 2 : digit
    return total + (weighted > 9 ? weighted - 9 : weighted)
  }, 0)
  return /^\d*$/.test(number) && sum % 10 === 0
}

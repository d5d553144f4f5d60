// Rules of the forms in which merchants tell who they are and where their money goes.
import type { BusinessLicense } from '@/api/mall/merchant'

// Days of papers travel as YYYYMMDD; fields show them as "2024-03-10".
export const shownDay = (digits = '') => digits.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
export const sentDay = (day: string) => day.replaceAll('-', '')
/** The end of papers that are valid for good. Cards say it in words. */
export const noEnd = '29991231'
export const isForGood = (end: string) => end === noEnd || end === '长期'

const legible = (text = '') => (text === 'FailInRecognition' ? '' : text)

/** What a picture of a licence says, as fields take it. What can't be read stays empty; of a picture that says nothing there is nothing. */
export function readLicence(licence: BusinessLicense) {
  if (!Object.keys(licence).length) return undefined
  const { name, reg_num, business, establish_date, valid_period } = licence
  return {
    name: legible(name),
    number: legible(reg_num),
    scope: legible(business),
    start: shownDay(legible(establish_date)),
    forGood: isForGood(valid_period),
    end: isForGood(valid_period) ? '' : shownDay(legible(valid_period)),
  }
}

/**
 * Fills in what a picture says. Reading it takes a while: what is written meanwhile stays, and of a picture that has been taken out
 * nothing comes. `read` gives parts, each of fields that belong together, such as a bank's name and its code.
 */
export async function fillFrom<Form extends object>(
  form: Form,
  picture: string,
  read: () => Promise<readonly Partial<Form>[]>,
) {
  const before = { ...form }
  const parts = await read()
  if (!Object.values(form).flat().includes(picture)) return
  for (const part of parts)
    if ((Object.keys(part) as (keyof Form)[]).every((name) => form[name] === before[name])) Object.assign(form, part)
}

/** The last digit of a card number checks the others. An empty field is no mistake yet. */
export function isValidBankCardNo(number: string) {
  const sum = [...number]
    .reverse()
    .map(Number)
    .reduce((total, digit, at) => {
      const weighted = at % 2 ? digit * 2 : digit
      return total + (weighted > 9 ? weighted - 9 : weighted)
    }, 0)
  return /^\d*$/.test(number) && sum % 10 === 0
}

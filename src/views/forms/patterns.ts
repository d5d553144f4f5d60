// What texts of a form look like when they are right.

export const mobilePattern = /^1[3-9]\d{9}$/
const email = /^\w+(?:[-+.]\w+)*@\w+(?:[-.]\w+)*\.\w+(?:[-.]\w+)*$/
const idCard =
  /^[1-9]\d{5}(?:(?:18|19|[23]\d)\d{2}(?:0[1-9]|1[0-2])(?:[0-2][1-9]|10|20|30|31)\d{3}[\dXx]|\d{2}(?:0[1-9]|1[0-2])(?:[0-2][1-9]|10|20|30|31)\d{3})$/

/** What merchants are reached by: a mobile, or a landline as "0755-82345678" or "010-87654321". */
const merchantPhone = /^(?:1[3-9]\d{9}|0\d{2,3}-\d{7,8})$/

/** What a business licence is known by. Old ones have 15 digits. */
export const creditCode = /^(?:\d{15}|[\dA-Z]{18})$/i

export const isMobile = (text: string) => mobilePattern.test(text)
export const isEmail = (text: string) => email.test(text)
export const isIdCard = (text: string) => idCard.test(text)
export const isMerchantPhone = (text: string) => merchantPhone.test(text)

/** Phones and cards are pasted as "+86 139 1234 5678" or "6222 0212 3456 7890 123". A field that is as long as the number would cut them. */
export const digitsIn = (text: string) => text.replace(/\D/g, '').replace(/^86(?=1\d{10}$)/, '')

/** The number of a parcel. It is mostly pasted, and with a blank in it nobody finds the parcel. */
export const trackingNumber = (text: string) => text.replace(/\s/g, '')

const faces = /[\u{1D000}-\u{1F77F}]|.\u20E3/su
const loneSign =
  /^[\u2100-\u27FF\u2B05-\u2B07\u2934\u2935\u3297-\u3299\u00A9\u00AE\u303D\u3030\u2B55\u2B1C\u2B1B\u2B50]$/

/** The mall can't store them. Signs such as © are among them only when they stand alone. */
export const hasEmoji = (text = '') => faces.test(text) || loneSign.test(text)

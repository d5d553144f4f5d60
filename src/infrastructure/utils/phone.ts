// Phone numbers as users type them and as others may see them.

/** What is wrong with a typed number, or an empty text. */
export function phoneProblem(mobile: string) {
  if (/^1\d{10}$/.test(mobile)) return ''
  return mobile.trim() ? '请输入正确的手机号' : '请输入手机号'
}

/** 138****0001 */
export const maskPhone = (number: string | number = '') =>
  String(number)
    .replace(/(\d{3})\d{4}(\d{4})/, '$1****$2')
    .trim()

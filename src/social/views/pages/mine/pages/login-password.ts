// What the app asks of a login password.

export const passwordHint = '必须是6-20个字符之间，至少包含英文字母、数字、特殊符号(除空格)中的两种'

/** Other characters may be in it but don't count as a kind. */
const kinds = [/[A-Za-z]/, /\d/, /[@$!%*?&]/]

export const isLoginPassword = (text: string) =>
  /^\S{6,20}$/.test(text) && kinds.filter((kind) => kind.test(text)).length >= 2

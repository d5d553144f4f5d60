// Tells the operators' chat robot about failures that the app did not expect. Only in production.
import { appConfig } from '@/app/settings'
import { appVersion } from '@/platform/device/app-version'
import { http } from '@/platform/network'
import { topPage } from '@/platform/pages'

const title = 'Quvaroapp前端错误日志'

const secretParts = /password|pwd|secret/i
const secretEnds = /token$|openid$/i
const secretNames = new Set([
  'code', 'old_code', 'sms_code', 'verify_code', 'captcha', 'captchaVerification', 'identity_card', 'id_card', 'idCard', 'id_number',
  'cert_no', 'card_num', 'card_no', 'card_number', 'bank_code',
])

/** A copy without secrets, at any depth. */
export function mask(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(mask)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => {
    const secret = secretParts.test(name) || secretEnds.test(name) || secretNames.has(name)
    return [name, secret ? '***' : mask(inner)]
  }))
}

/** A reply's own `code` is its result, not a secret. */
function maskReply(reply: unknown) {
  const masked = mask(reply)
  return typeof reply === 'object' && reply && 'code' in reply ? { ...masked as object, code: reply.code } : masked
}

/** Kind 1 is an error of a page, anything else one of a server's replies. Never fails. */
export function reportFrontendError(kind = 2, error: unknown = {}, parameters: object = {}, path = '') {
  if (appConfig.app_env !== 'prod') return
  const lines = [
    `### ${title}`,
    `**版本号：** v${appVersion.resources}`,
    `**报错类型：** ${kind === 1 ? '页面错误' : '接口报错'}`,
    `**报错页面：** ${topPage()?.route ?? ''}`,
    ...kind === 1
      ? [`**错误信息：** ${String(error)}`]
      : [`**请求接口：** ${path}`, `**请求参数：** ${JSON.stringify(mask(parameters))}`, `**错误信息：** ${JSON.stringify(maskReply(error))}`],
  ]
  http({
    url: `${appConfig.reportUrl}/robot/send?access_token=${appConfig.reportToken}`, method: 'POST',
    data: { msgtype: 'markdown', markdown: { title, text: lines.join('\n\n') } },
  }).catch(() => {})
}

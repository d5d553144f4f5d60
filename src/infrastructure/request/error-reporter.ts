// Tells the operators' chat robot about failures that the app did not expect. Only in production, and nothing that a user
// or a server has said beyond a short message: passwords, tokens and names have no business in a chat.
import { appConfig } from '@/app/settings'
import { appVersion } from '@/platform/device/app-version'
import { http } from '@/platform/network'
import { topPage } from '@/platform/pages'

const title = 'Quvaroapp前端错误日志'
const longest = 200

/** What a reply says about itself. Its data stay here. */
interface Failure {
  status?: number
  code?: number
  message?: unknown
}

const cut = (text: unknown) => (typeof text === 'string' ? text.slice(0, longest) : undefined)

/** Kind 1 is an error of a page, anything else one of a server's replies. Never fails. */
export function reportFrontendError(kind = 2, error: unknown = {}, parameters: object = {}, path = '') {
  if (appConfig.app_env !== 'prod') return
  const { status, code, message } = (error ?? {}) as Failure
  const lines = [
    `### ${title}`,
    `**版本号：** v${appVersion.resources}`,
    `**报错类型：** ${kind === 1 ? '页面错误' : '接口报错'}`,
    `**报错页面：** ${topPage()?.route ?? ''}`,
    ...(kind === 1
      ? [`**错误信息：** ${cut(String(error))}`]
      : [
          `**请求接口：** ${path.split('?')[0]}`,
          `**请求参数：** ${JSON.stringify(Object.keys(parameters))}`,
          `**错误信息：** ${JSON.stringify({ status, code, message: cut(message) })}`,
        ]),
  ]
  http({
    url: `${appConfig.reportUrl}/robot/send?access_token=${appConfig.reportToken}`,
    method: 'POST',
    data: { msgtype: 'markdown', markdown: { title, text: lines.join('\n\n') } },
  }).catch(() => {})
}

// What users and developers hear of failures that no page has caught.
import { h, watch } from 'vue'
import { expect, test, vi } from 'vitest'
import { SocialHttp } from '@/infrastructure/request/content'
import { DeviceError } from '@/platform/device/outcome'
import { notice, toast } from '@/platform/ui'
import { showPart } from '../../tests/show-part'
import { appConfig } from './settings'

async function tapButton(work: () => unknown) {
  const { tap } = await showPart(() => h('button', { onClick: work }, '保存'))
  toast('网络已断开')
  const texts: string[] = []
  const stop = watch(
    () => notice.count,
    () => texts.push(notice.text),
    { flush: 'sync' },
  )
  await tap('保存')
  await new Promise((resolve) => {
    setTimeout(resolve, 30)
  })
  stop()
  return texts
}

test.each<[name: string, work: () => Promise<unknown>, texts: string[]]>([
  [
    'a refusal',
    async () => {
      throw '库存不足'
    },
    ['库存不足'],
  ],
  [
    'something that the phone lacks',
    async () => {
      throw new DeviceError('missing')
    },
    ['手机不支持此功能'],
  ],
  [
    'a change of mind',
    async () => {
      throw new DeviceError('cancelled')
    },
    [],
  ],
  ['what the client has told already', () => SocialHttp.get('no/such/operation')(), ['这项服务暂未开放']],
])('%s is told no more than once, whatever else is being said', async (_, work, texts) => {
  expect(await tapButton(work)).toEqual(texts)
})

test('a mistake after a tap ends in a sentence, and its makers hear of it once', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const reports: unknown[] = []
  const count = () => {
    const send = fetch
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
      if (!url.startsWith(appConfig.reportUrl)) return send(url, init)
      reports.push(init.body)
      return new Response('{}')
    })
    appConfig.app_env = 'prod'
    return (undefined as never as { list: [] }).list
  }
  expect(await tapButton(count)).toEqual(['操作失败，请稍后重试'])
  expect(await tapButton(count)).toEqual(['操作失败，请稍后重试'])
  expect(reports).toEqual([expect.stringContaining('页面错误')])
  expect(log).toHaveBeenCalledTimes(2)
  appConfig.app_env = 'dev'
  log.mockRestore()
})

// What users and developers hear of failures that no page has caught.
import { h, watch } from 'vue'
import { expect, test, vi } from 'vitest'
import { SocialHttp } from '@/infrastructure/request/content'
import { DeviceError } from '@/platform/device/outcome'
import { notice, toast } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { showPart } from '../../tests/show-part'
import { appConfig } from './settings'

/** What the user reads after a tap, though something else is being said. */
async function tapButton(work: () => unknown, wanted: string[]) {
  const texts: string[] = []
  let stop = () => {}
  function onClick() {
    toast('网络已断开')
    stop = watch(
      () => notice.count,
      () => texts.push(notice.text),
      { flush: 'sync' },
    )
    return work()
  }
  const { tap } = await showPart(() => h('button', { onClick }, '保存'))
  await tap('保存')
  await vi.waitFor(() => expect(texts).toEqual(wanted))
  // Nothing is told twice.
  await wait(30)
  stop()
  expect(texts).toEqual(wanted)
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
  await tapButton(work, texts)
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
  await tapButton(count, ['操作失败，请稍后重试'])
  await tapButton(count, ['操作失败，请稍后重试'])
  expect(reports).toEqual([expect.stringContaining('页面错误')])
  expect(log).toHaveBeenCalledTimes(2)
  appConfig.app_env = 'dev'
  log.mockRestore()
})

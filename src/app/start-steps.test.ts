import { expect, test, vi } from 'vitest'
import { online } from '#sandbox/content/presence'
import { disturbNext } from '#sandbox/core/controls'
import { play } from '@/platform/device/played'
import { goBack, topPage } from '@/platform/pages'
import { showPage } from '../../tests/show-page'
import { entryPage } from './page-table'
import { appConfig } from './settings'
import { takeStartSteps } from './start-steps'
import { wait } from '@/platform/wait'

function cover(hidden: boolean) {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible')
  document.dispatchEvent(new Event('visibilitychange'))
}
const follows = 'packages/pexi/views/pages/mine/follow-list'

test('a link to the app is followed once, and a failing server stops no later step', async () => {
  const { sandbox } = await showPage(entryPage)
  appConfig.MOBILE = ''
  disturbNext(sandbox.world, 'GET config/default', { status: 500 })
  disturbNext(sandbox.world, 'GET config/default', { status: 500 })
  play('launch', `pexi:///${follows}?id=2`)
  takeStartSteps()
  await vi.waitFor(() => expect(topPage()).toMatchObject({ route: follows, query: { id: '2' } }))
  expect(appConfig.MOBILE).toBe('13800000001')
  expect([...online(sandbox.world)]).toEqual(['A10001'])

  await goBack()
  cover(true)
  await vi.waitFor(() => expect(online(sandbox.world).size).toBe(0))
  cover(false)
  await vi.waitFor(() => expect(online(sandbox.world).size).toBe(1))
  await wait(1200)
  expect(topPage()?.route).toBe(entryPage)

  // The app is in front already.
  play('launch', 'pexi:///packages/pexi/views/pages/home/search?keyword=A%26B%3D1')
  await vi.waitFor(() => expect(topPage()?.query).toEqual({ keyword: 'A&B=1' }))
})

import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { territoryAt } from '#sandbox/content/earning/territories'
import { emit } from '@/platform/events'
import { goBack, topPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/save-money/views/pages/territory/territory-manage'

test('a new picture hangs on the board once the server has taken it, and not before', async () => {
  const { sandbox, tap, waitFor, view } = await showPage(route, {
    params: JSON.stringify({ area_code: '440309', board: '' }),
  })
  await tap('设置公告牌')
  await waitFor('选择图片')
  const cut = () =>
    emit('crop-success', {
      key: topPage()!.query.key!,
      parameter: 'announcement',
      valData: '/board.png',
      isBack: true,
      close: goBack,
    })
  disturbNext(sandbox.world, 'POST landlord/setting', { reply: { code: 500, message: '公告含有联系方式' } })
  cut()
  await waitFor('公告含有联系方式')
  expect(topPage()!.route).not.toBe(route)

  disturbNext(sandbox.world, 'POST landlord/setting', { lost: true })
  cut()
  await waitFor('设置成功')
  expect(topPage()!.route).toBe(route)
  expect(territoryAt(sandbox.world, '440309').board).toBe('/board.png')
  await vi.waitFor(() => expect(view().querySelector<HTMLImageElement>('.board img')!.src).toContain('/board.png'))
})

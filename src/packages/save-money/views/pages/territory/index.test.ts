import { test } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../../tests/show-page'

test('a district that is refused leaves the one before in sight', async () => {
  const { sandbox, tap, waitFor } = await showPage('packages/save-money/views/pages/territory/index')
  await waitFor('南山区')
  await tap('切换领地')
  await waitFor('保存')
  disturbNext(sandbox.world, 'GET landlord/detail', { reply: { code: 500, message: '该区域暂未开放' } })
  await tap('保存')
  await waitFor('该区域暂未开放')
  await waitFor('南山区')
})

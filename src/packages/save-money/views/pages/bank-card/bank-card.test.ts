import { expect, test } from 'vitest'
import { topPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

const route = 'packages/save-money/views/pages/bank-card/bank-card'

test('a card is deleted by its menu, without being chosen', async () => {
  const { tap, waitFor, text } = await showPage(route)
  await waitFor('中国工商银行')
  await tap('更多')
  await tap('删除')
  await waitFor('确定删除当前银行卡吗')
  await tap('确定')
  await waitFor('删除成功')
  expect(text()).not.toContain('中国工商银行')
  expect(topPage()!.route).toBe(route)
})

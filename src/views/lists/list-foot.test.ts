import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { showPart } from '../../../tests/show-part'
import ListFoot from './list-foot.vue'
import { usePagedList } from './paged-list'

test('begins a list that nobody has begun, and the one that takes its place', async () => {
  const load = vi.fn(async () => ({ items: [], more: false }))
  const lists = [0, 1].map(() => usePagedList(load))
  const at = ref(0)
  const { waitFor } = await showPart(() => h(ListFoot, { list: lists[at.value]!, empty: `${at.value} 暂无` }))
  await waitFor('0 暂无')
  at.value = 1
  await waitFor('1 暂无')
  expect(load).toHaveBeenCalledTimes(2)
})

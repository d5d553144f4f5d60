import { expect, test, vi } from 'vitest'
import { callLog } from '#sandbox/core/controls'
import { showPage } from '../../../../../tests/show-page'

const boxes = (view: HTMLElement) => [...view.querySelectorAll<HTMLElement>('[role=checkbox]')]

test.each([
  [
    'ten marked one by one are deleted, not those that nobody has seen',
    (view: HTMLElement) =>
      boxes(view)
        .slice(1, 11)
        .forEach((box) => box.click()),
    { select_all: 2 },
  ],
  ['"全部" means the unseen ones too', (view: HTMLElement) => boxes(view)[0]!.click(), { ids: [], select_all: 1 }],
])('%s', async (_, mark, sent) => {
  const { world, view, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/consumption-record')
  await waitFor('龙华区体验官')
  await tap('编辑')
  expect(boxes(view())).toHaveLength(11)
  mark(view())
  await tap('删除')
  await tap('确定')
  await waitFor('删除成功')
  const { data } = callLog(world).find(({ operation }) => operation === 'DELETE order/batchDel')!
  expect(data).toMatchObject(sent)
  await vi.waitFor(() => expect(view().textContent).toContain(sent.select_all === 1 ? '暂无数据' : '已加载全部订单~'))
})

test('rows that come in after "全部" are not deleted unmarked', async () => {
  let reachEnd = () => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(tell: (changes: { isIntersecting: boolean }[]) => void) {
        reachEnd = () => tell([{ isIntersecting: true }])
      }
      observe() {}
      disconnect() {}
    },
  )
  const { world, view, tap, waitFor } = await showPage('packages/pexi/views/pages/mine/consumption-record')
  await waitFor('龙华区体验官')
  await tap('编辑')
  boxes(view())[0]!.click()
  reachEnd()
  await vi.waitFor(() => expect(boxes(view()).length).toBeGreaterThan(11))
  await tap('删除')
  await tap('确定')
  await waitFor('删除成功')
  const { data } = callLog(world).find(({ operation }) => operation === 'DELETE order/batchDel')!
  expect(data).toMatchObject({ select_all: 2, ids: { length: 10 } })
})

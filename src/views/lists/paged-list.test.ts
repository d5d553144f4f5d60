import { expect, test } from 'vitest'
import { contentPage, mallPage, usePagedList } from './paged-list'

interface Row {
  id: number
}

/** A server with rows 1 to `count` whose replies the test lets go by hand. */
function server(count: number) {
  const rows: Row[] = Array.from({ length: count }, (_, n) => ({ id: n + 1 }))
  const waiting: (() => void)[] = []
  const asked: number[] = []
  const list = usePagedList<Row>(
    async (request) => {
      asked.push(request.page)
      const from = (request.page - 1) * request.pageSize
      const items = structuredClone(rows.slice(from, from + request.pageSize))
      const reply = { items, pageInfo: { total: rows.length } }
      await new Promise<void>((resolve, reject) => waiting.push(resolve, reject))
      return { ...contentPage(reply, request), about: reply.pageInfo }
    },
    { pageSize: 3 },
  )
  /** Answers the oldest waiting request, or refuses it. */
  const answer = async (refuse = false) => {
    waiting.splice(0, 2)[refuse ? 1 : 0]!()
    await new Promise((done) => {
      setTimeout(done)
    })
  }
  return { rows, list, answer, asked, ids: () => list.items.map(({ id }) => id) }
}

test('loads page after page and ends', async () => {
  const { list, answer, ids } = server(5)
  list.next()
  list.next()
  await answer()
  expect(ids()).toEqual([1, 2, 3])
  list.next()
  await answer()
  expect(ids()).toEqual([1, 2, 3, 4, 5])
  expect(list.more).toBe(false)
})

test('a server that sends its last page again and again is not asked for ever', async () => {
  let asked = 0
  const list = usePagedList<Row>(async () => {
    asked += 1
    return mallPage({ list: [{ id: 1 }] }, { page: 1, pageSize: 1 })
  })
  await list.next()
  await list.next()
  expect(list).toMatchObject({ items: [{ id: 1 }], more: false })
  expect(asked).toBeLessThan(10)
})

test('asks again for a page that failed', async () => {
  const { list, answer, asked, ids } = server(5)
  list.next()
  await answer()
  list.next()
  await answer(true)
  expect(list.failed).toBe(true)
  list.next()
  await answer()
  expect(asked).toEqual([1, 2, 2])
  expect(ids()).toEqual([1, 2, 3, 4, 5])
})

test('asks again for a new query that failed behind a complete list', async () => {
  const { list, answer, ids } = server(2)
  list.next()
  await answer()
  list.reset()
  await answer(true)
  list.next()
  await answer()
  expect(ids()).toEqual([1, 2])
})

test('a row stays the same one when the list is brought up to date: somebody may be working on it', async () => {
  const { rows, list, answer } = server(2)
  list.next()
  await answer()
  const row = list.items[1]!
  rows.splice(0, 2, { id: 2, name: '新' } as Row)
  list.refresh()
  await answer()
  expect(list.items).toEqual([{ id: 2, name: '新' }])
  expect(list.items[0]).toBe(row)
})

test('what has been changed on a row is not taken back by a reply that set out before', async () => {
  const { list, answer } = server(2)
  list.next()
  await answer()
  list.refresh()
  Object.assign(list.items[0]!, { is_default: 1 })
  await answer()
  expect(list.items).toEqual([{ id: 1, is_default: 1 }, { id: 2 }])
  list.refresh()
  await answer()
  expect(list.items).toEqual([{ id: 1 }, { id: 2 }])
})

test('a late reply of the old query is dropped', async () => {
  const { rows, list, answer, ids } = server(3)
  list.next()
  rows.splice(0, 3, { id: 9 })
  list.reset()
  await answer()
  expect(ids()).toEqual([])
  await answer()
  expect(ids()).toEqual([9])
})

test('a row taken out makes the next page skip none, a row put in front none twice', async () => {
  const { rows, list, answer, ids } = server(7)
  list.next()
  await answer()
  rows.shift()
  list.remove(list.items[0]!)
  list.next()
  await answer()
  list.next()
  await answer()
  expect(ids()).toEqual([2, 3, 4, 5, 6, 7])

  rows.unshift({ id: 0 })
  list.putFirst({ id: 0 })
  expect(ids()).toEqual([0, 2, 3, 4, 5, 6, 7])
})

test('a row taken out still counts when the next page fails, and does not come back with a late reply', async () => {
  const { rows, list, answer, ids } = server(8)
  const takeOut = () => {
    rows.shift()
    list.remove(list.items[0]!)
  }
  list.next()
  await answer()
  takeOut()
  list.next()
  await answer(true)
  list.next()
  await answer()
  expect(ids()).toEqual([2, 3, 4])

  list.refresh()
  takeOut()
  await answer()
  expect(ids()).toEqual([3, 4])
  while (list.more) {
    list.next()
    await answer()
  }
  expect(ids()).toEqual([3, 4, 5, 6, 7, 8])
})

test('a refresh keeps the depth, also when it is asked for twice or fails, and asks in pages of the usual size', async () => {
  const { rows, list, answer, asked, ids } = server(12)
  for (let page = 0; page < 3; page++) {
    list.next()
    await answer()
  }
  rows[0] = { id: 20 }
  asked.length = 0
  list.refresh()
  list.refresh()
  for (let page = 0; page < 6; page++) await answer(page > 2)
  expect(list.failed).toBe(true)
  expect(ids()).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9])
  list.next()
  for (let page = 0; page < 3; page++) await answer()
  expect(ids()).toEqual([20, 2, 3, 4, 5, 6, 7, 8, 9])
  expect(asked).toEqual([1, 2, 3, 1, 2, 3, 1, 2, 3])
})

test('a refresh keeps the depth of a list whose pages go on from their last row', async () => {
  const rows = [9, 8, 7, 6, 5, 4, 3].map((id) => ({ id }))
  const list = usePagedList<{ id: number }>(
    ({ last, pageSize }) => {
      const items = rows.filter(({ id }) => !last || id < last.id).slice(0, pageSize)
      return Promise.resolve({ items, more: items.length === pageSize })
    },
    { pageSize: 2, chained: true },
  )
  for (let page = 0; page < 3; page++) await list.next()
  rows.unshift({ id: 10 })
  await list.refresh()
  expect(list.items.map(({ id }) => id)).toEqual([10, 9, 8, 7, 6, 5])
  await list.next()
  expect(list.items.map(({ id }) => id)).toEqual([10, 9, 8, 7, 6, 5, 4, 3])
})

test('an empty list stays so while it is brought up to date, not after a failure or for another question', async () => {
  const { list, answer } = server(0)
  list.next()
  expect(list.empty).toBe(false)
  await answer()
  list.refresh()
  expect(list.empty).toBe(true)
  await answer(true)
  expect(list.empty).toBe(false)
  list.next()
  expect(list.empty).toBe(false)
  await answer()
  expect(list.empty).toBe(true)
  list.reset()
  expect(list.empty).toBe(false)
})

test('sums come and go with the rows that they belong to', async () => {
  const { list, answer } = server(3)
  list.next()
  await answer()
  expect(list.about).toEqual({ total: 3 })
  list.reset()
  expect(list.about).toBeUndefined()
})

test.each([
  ['the last counted page', mallPage({ list: [1, 2], count: 5 }, { page: 3, pageSize: 2 }), false],
  ['a full page that nobody has counted', mallPage({ list: [1, 2] }, { page: 3, pageSize: 2 }), true],
  ['a short page that nobody has counted', mallPage({ list: [1] }, { page: 3, pageSize: 2 }), false],
  [
    'a page of the content server',
    contentPage({ items: [1, 2], pageInfo: { total: 5 } }, { page: 2, pageSize: 2 }),
    true,
  ],
])('%s tells whether there is more', (_, page, more) => {
  expect(page.more).toBe(more)
})

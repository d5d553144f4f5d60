// However the servers write, each page reads the same.
import { beforeAll, expect, test, vi } from 'vitest'
import type { Dialect } from '#sandbox/core/dialects'
import { fieldsOnTop, pageOnTop, visitAll } from './all-pages'

/** What each page says, by its route. */
async function readAll(dialect?: Dialect) {
  const said = new Map<string, string>()
  await visitAll((route) => {
    said.set(route, `${pageOnTop().textContent}|${fieldsOnTop().map(({ value }) => value)}`)
  }, dialect)
  return said
}

let usual: Map<string, string>
beforeAll(async () => {
  // There is no canvas here. Pages that can't be drawn say so themselves.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  usual = await readAll()
}, 600_000)

test.each(['texts', 'lists', 'nulls', 'gaps'] as const)('as %s', { timeout: 600_000 }, async (dialect) => {
  const pages = await readAll(dialect)
  expect(Object.fromEntries(pages)).toEqual(Object.fromEntries(usual))
})

test('what may be missing leaves no hole', { timeout: 600_000 }, async () => {
  const hole = /undefined|NaN|null|\[object|页面出了点问题|加载失败|，点击重试/
  // Without its task an entry says that this has been deleted.
  const deleted = 'packages/save-money/views/pages/mission/task-detail'
  const pages = [...(await readAll('least'))].filter(
    ([route, text]) => hole.test(text) && !hole.test(usual.get(route)!) && route !== deleted,
  )
  expect(pages).toEqual([])
})

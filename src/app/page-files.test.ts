import { expect, test } from 'vitest'
import { files } from './page-files'
import { entryPage, fileOf, pageTable, type PageRow } from './page-table'

test('every page and sub-window has its file', () => {
  const rows = Object.entries(pageTable as Record<string, PageRow>)
  const named = rows.flatMap(([route, { subWindows = {} }]) => [
    route,
    ...Object.values(subWindows).map(({ component }) => component),
  ])
  expect(named.filter((route) => route !== entryPage && !(fileOf(route) in files))).toEqual([])
})

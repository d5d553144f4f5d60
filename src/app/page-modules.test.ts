import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { isBuilt } from './page-modules'
import { fileOf, pageTable, type PageRow } from './page-table'

test('every page and sub-window that has a file can be opened', () => {
  const rows = Object.entries(pageTable as Record<string, PageRow>)
  const named = rows.flatMap(([route, { subWindows = {} }]) => [route, ...Object.values(subWindows).map(({ component }) => component)])
  expect(named.filter((route) => existsSync(`.${fileOf(route)}`) && !isBuilt(route))).toEqual([])
})

/*
 * Removes the only row of a second page and expects the table to step back to a full first page.
 */
import { expect, test } from 'vitest'
import { useTable } from './table'

test('a table leaves its last page with the only row there', async () => {
  // With 10 to a page, the eleventh row, value 10, is alone on page 2.
  const rows = Array.from({ length: 11 }, (_, n) => n)
  const table = useTable(10, async ({ page, limit }) => ({
    data: { list: rows.slice((page - 1) * limit, page * limit), count: rows.length },
  }))
  await table.show(2)
  expect([table.rows, table.hasNext]).toEqual([[10], false])
  rows.pop()
  await table.afterRemoval()
  expect([table.page, table.rows.length, table.hasNext]).toEqual([1, 10, false])
})

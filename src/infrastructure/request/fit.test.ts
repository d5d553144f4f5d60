import { expect, test, vi } from 'vitest'
import { homeApi } from '@/api/content/home'
import { fit, type Shape } from './fit'

const person: Shape = { id: 'n', name: 't', 'motto?': 't', tags: ['t'], isNew: 'b', 'friend?': () => person }
const page: Shape = { items: [person], pageInfo: { total: 'n', totalPage: 'n' }, sum: 'n' }
const blank = { name: '', tags: [], isNew: false }

test.each<[what: string, shape: Shape, written: unknown, read: unknown]>([
  ['numbers as texts', ['n'], ['5', '-0.50', 7, '0'], [5, -0.5, 7, 0]],
  ['codes that begin with a zero, and words', ['n'], ['0044', '1.2w'], ['0044', '1.2w']],
  ['codes as numbers', ['t'], [13800000001], ['13800000001']],
  [
    'addresses without a scheme',
    ['t'],
    ['//host.com/a.jpg', '/a.jpg', '// 好'],
    ['https://host.com/a.jpg', '/a.jpg', '// 好'],
  ],
  [
    'moments that are not set',
    ['t'],
    ['0000-00-00 00:00:00', '1970-01-01 08:00:00', '1970-01-01'],
    ['', '', '1970-01-01'],
  ],
  ['yes and no', ['b'], [1, '1', true, 0, '0', false, ''], [true, true, true, false, false, false, false]],
  ['what there is for a yes', ['b'], [{ id: 3 }, []], [true, false]],
  ['a list as a record', ['n'], { 2: '7', 5: '8' }, [7, 8]],
  ['nothing for a list', [person], null, []],
  ['empty rows', [person], [null, { id: 1 }], [{ id: 1, ...blank }]],
  ['what is left out', person, { id: '3' }, { id: 3, ...blank }],
  [
    'null for what is not set',
    person,
    { id: null, name: null, motto: null, tags: null, friend: null, price: null },
    blank,
  ],
  ['an empty list for a number, a name or a record', person, { id: [], name: [], friend: [] }, blank],
  ['records by their names', { '*': person }, { 红: { id: '1' } }, { 红: { id: 1, ...blank } }],
  ['an empty list for a page', page, [], { items: [], pageInfo: { total: 0, totalPage: 0 } }],
  ['the same where rows are called otherwise', { data: [person], count: 'n' }, null, { data: [], count: 0 }],
  ['a page without its sums', page, { items: [{ id: 1 }] }, { items: [{ id: 1, ...blank }], pageInfo: {} }],
  ['nothing for a record that there is not', person, [], {}],
  ['anything', 0, null, {}],
])('reads %s', (_, shape, written, read) => {
  expect(fit(written, shape)).toEqual(read)
})

test('an operation answers with what its line promises', async () => {
  const follow = { user_id: '7', nickname: 42, is_attention: true, signature: null }
  vi.stubGlobal('fetch', async () => Response.json({ code: 200, data: { items: [follow] } }))
  const { data } = await homeApi.myFansAPI({ page: 1, pageSize: 15 })
  expect(data).toEqual({ items: [{ user_id: 7, nickname: '42', avatar: '', is_attention: 1 }], pageInfo: {} })
})

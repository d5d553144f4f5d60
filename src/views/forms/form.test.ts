// What its user has changed is theirs; the rest goes out as the server has it when it is sent.
import { expect, test } from 'vitest'
import { createForm } from './form'

interface Sku {
  sku: string
  price: string
  stock: string
}
interface Goods {
  title: string
  unit: string
  days: number[]
  terms: { rate: string; kind: number }
  /** Without a choice, and with one. */
  skus: [single: Sku[], several: Sku[]]
}
const sku = (name: string, price: string, stock = '70') => ({ sku: name, price, stock })
const goods = (): Goods => ({
  title: '洗衣液',
  unit: '瓶',
  days: [1, 2],
  terms: { rate: '3', kind: 1 },
  skus: [[], [sku('无香', '29.9'), sku('白桃', '29.9')]],
})

type Edit = (goods: Goods) => unknown

test.each<[string, mine: Edit, theirs: Edit, sent: Partial<Goods>]>([
  [
    'a field each',
    (form) => (form.title = '植物洗衣液'),
    (stored) => (stored.unit = '桶'),
    { title: '植物洗衣液', unit: '桶' },
  ],
  [
    'the same field',
    (form) => (form.title = '植物洗衣液'),
    (stored) => (stored.title = '皂液'),
    { title: '植物洗衣液' },
  ],
  ['a list of choices', (form) => form.days.push(3), (stored) => stored.days.push(7), { days: [1, 2, 3] }],
  [
    'parts of a record',
    (form) => (form.terms.rate = '5'),
    (stored) => (stored.terms.kind = 2),
    { terms: { rate: '5', kind: 2 } },
  ],
  [
    'a row each, and what was sold meanwhile',
    (form) => (form.skus[1][0]!.price = '31'),
    (stored) => (stored.skus[1] = [sku('白桃', '39.9', '65'), sku('无香', '29.9', '69')]),
    { skus: [[], [sku('无香', '31', '69'), sku('白桃', '39.9', '65')]] },
  ],
  [
    'a new row each, and one less',
    (form) => form.skus[1].push(sku('柠檬', '25')),
    (stored) => (stored.skus[1] = [sku('白桃', '29.9'), sku('雪松', '35')]),
    { skus: [[], [sku('白桃', '29.9'), sku('柠檬', '25'), sku('雪松', '35')]] },
  ],
])('two phones change %s', async (_, mine, theirs, sent) => {
  let stored = goods()
  const form = createForm<Goods>({ title: '', unit: '', days: [], terms: { rate: '', kind: 0 }, skus: [[], []] })
  await form.read(
    async () => stored,
    (record) => record,
  )
  mine(form.data)
  stored = goods()
  theirs(stored)
  await form.send(async () => {
    stored = JSON.parse(JSON.stringify(form.data))
  })
  expect(stored).toMatchObject(sent)
})

test('a row that somebody writes on is still there when the record has been read again', async () => {
  const form = createForm<Goods>({ title: '', unit: '', days: [], terms: { rate: '', kind: 0 }, skus: [[], []] })
  const read = () =>
    form.read(
      async () => goods(),
      (record) => record,
    )
  await read()
  const [row] = form.data.skus[1]
  await read()
  row!.price = '31'
  expect(form.data.skus[1][0]!.price).toBe('31')
})

test('what was written while it was sent is still to be sent', async () => {
  let stored = { title: '洗衣液' }
  const form = createForm({ title: '' })
  await form.read(
    async () => stored,
    (record) => record,
  )
  form.data.title = '植物洗衣夜'
  await form.send(async () => {
    stored = { ...form.data }
    form.data.title = '植物洗衣液'
  })
  await form.send(async () => {
    stored = { ...form.data }
  })
  expect(stored.title).toBe('植物洗衣液')
})

test('what was saved stands while the server still shows what was there before', async () => {
  let stored = { title: '洗衣液', unit: '瓶' }
  const form = createForm({ title: '', unit: '' })
  const read = () =>
    form.read(
      async () => stored,
      (record) => record,
    )
  await read()
  form.data.title = '植物洗衣液'
  await form.send(async () => {})
  await read()
  expect(form.data.title).toBe('植物洗衣液')
  form.data.unit = '桶'
  await form.send(async () => {})
  await read()
  expect(form.data).toEqual({ title: '植物洗衣液', unit: '桶' })
  form.data.title = '植物洗衣露'
  await form.send(async () => {})
  stored = { title: '植物洗衣液', unit: '桶' }
  await read()
  expect(form.data.title).toBe('植物洗衣露')
  stored = { title: '植物洗衣露', unit: '桶' }
  await read()
  stored = { title: '皂液', unit: '桶' }
  await read()
  expect(form.data.title).toBe('皂液')
})

import { expect, test, vi } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { trade } from '#sandbox/trade/records'
import { deleteReceiptApi } from '@/api/mall/user'
import { openPage, topPage } from '@/platform/pages'
import { showPage } from '../../../../../../../tests/show-page'

const list = 'packages/mall/views/pages/users/user_invoice_list/index'

test('an invoice is asked for, written when the goods have come, and can be read then', async () => {
  const { text, waitFor, view } = await showPage(list)
  await waitFor('未寄出')
  expect([...view().querySelectorAll('footer span')].map(({ textContent }) => textContent)).toEqual([
    '未开票',
    '未寄出',
    '已开票',
  ])
  const details = [...view().querySelectorAll<HTMLElement>('footer button')]
  details.at(-1)!.click()
  await waitFor('发票查看地址：')
  expect(text()).toContain('开票时间：')
  const address = view().querySelector('.link')!.textContent!
  expect(await (await fetch(address)).text()).toContain('林一舟')
})

test('a title is added, becomes the default, and is deleted after a question', async () => {
  const { tap, type, waitFor, text, view } = await showPage(list, { type: 2 })
  await waitFor('深圳一舟设计有限公司')
  await tap('添加新发票抬头')
  await waitFor('保存')
  await type('需要开具发票的姓名', '苏小满')
  await type('您的联系邮箱', 'wrong')
  await tap('保存')
  await waitFor('请输入正确的邮箱')
  await type('您的联系邮箱', 'xiaoman@example.com')
  await tap('保存')
  await waitFor('添加成功')
  await waitFor('邮箱 xiaoman@example.com')
  expect(topPage()!.route).toBe(list)
  view().querySelectorAll<HTMLElement>('article footer button')[1]!.click()
  await waitFor('删除该发票？')
  await tap('确定')
  await waitFor('删除成功')
  expect(text()).not.toContain('邮箱 yizhou@example.com')
})

test('a refused title stays on the open sheet, which takes the new one that is written instead', async () => {
  const { world, tap, type, waitFor, view } = await showPage('packages/mall/views/pages/users/order_list/index', {
    status: 1,
  })
  await waitFor('申请开票')
  const offers = () => [...view().querySelectorAll('button')].filter(({ textContent }) => textContent === '申请开票')
  const before = offers().length
  offers()[0]!.click()
  await waitFor('选择发票')
  const email = () => view().querySelector<HTMLInputElement>('[placeholder="您的联系邮箱"]')!.value
  await vi.waitFor(() => expect(email()).toBe('yizhou@example.com'))
  await type('需要开具发票的姓名', '林一舟个人')
  disturbNext(world, 'POST order/receipt/:id', { reply: { status: 400, message: '抬头有误' } })
  await tap('提交申请')
  await waitFor('抬头有误')
  await tap('选择')
  await tap('添加新的抬头')
  await waitFor('保存')
  await type('需要开具发票的姓名', '林一舟改')
  await type('您的联系邮箱', 'new@example.com')
  await tap('保存')
  await waitFor('选择发票')
  await vi.waitFor(() => expect(email()).toBe('new@example.com'))
  await tap('提交申请')
  await vi.waitFor(() => expect(view().textContent).not.toContain('选择发票'))
  await vi.waitFor(() => expect(offers()).toHaveLength(before - 1))
  expect(trade(world).orders.filter(({ invoice }) => invoice?.title.receipt_title === '林一舟改')).toHaveLength(1)
})

test('somebody’s first title is taken by the sheet that asked for it', async () => {
  const { tap, type, waitFor, view } = await showPage('packages/mall/views/pages/annex/vip_clause/index')
  for (const id of [1, 2]) await deleteReceiptApi(id)
  await openPage('packages/mall/views/pages/users/order_list/index', { status: 1 })
  await waitFor('申请开票')
  await tap('申请开票')
  await tap('选择')
  await tap('添加新的抬头')
  await waitFor('保存')
  await type('需要开具发票的姓名', '林一舟')
  await tap('保存')
  await waitFor('选择发票')
  await vi.waitFor(() =>
    expect(view().querySelector<HTMLInputElement>('[placeholder="需要开具发票的姓名"]')!.value).toBe('林一舟'),
  )
})

// Templates of specifications, and the goods that were begun with one.
import { expect, test, vi } from 'vitest'
import { goBack, openPage } from '@/platform/pages'
import { showPage } from '../../../../../../tests/show-page'

const pages = 'packages/mall/views/pages'

// Both sellers go through the same steps on pages of the same names; only the folder and the id in
// the query differ.
test.each([
  ['a store', `${pages}/product/addGoods`, { mer_id: 1 }],
  ['a post station', `${pages}/users/post-station/addGoods`, { welfare_post_id: 1 }],
] as const)('%s changes a template and throws it away; goods let go of it', async (_, folder, seller) => {
  const { view, text, type, tap, waitFor } = await showPage(`${folder}/index`, seller, { as: 'merchant' })
  await waitFor('多规格')
  await tap('多规格')
  await tap('选择规格 去选择')
  await waitFor('规格模板管理')
  // Read from the page, so the test works with whichever template is listed first for the seller.
  const name = view().querySelector('.option')!.textContent!.trim()
  await tap(name)
  await waitFor(`选择规格 ${name}`)

  await openPage(`${folder}/mulSpecification`, seller)
  await vi.waitFor(() => expect(text()).toContain(name))
  view().querySelector<HTMLElement>('.name')!.click()
  await waitFor('编辑')
  const groups = () => [...view().querySelectorAll('.group')].map((group) => group.querySelector('h2')!.textContent)
  const [first] = groups()
  await tap('添加规格属性')
  await type('输入规格名称,例如:尺码', '礼盒')
  // The blank line and the break at the end must not become values: the summary awaited below
  // joins just two, 要(加 5 元) and 不要.
  await type('请填写规格属性，例如:大码中码小码，使用换行符换行', '要(加 5 元)\n\n不要\n')
  view().querySelector<HTMLElement>('.sheet footer button')!.click()
  await waitFor('礼盒')
  expect(groups()).toEqual([first, '礼盒'])
  view().querySelector<HTMLElement>('.card-page > .button')!.click()
  await waitFor(`礼盒：要(加 5 元)、不要`)

  await tap('管理')
  await tap('删除')
  await waitFor('请选择规格')
  view().querySelector<HTMLElement>('[role=checkbox]')!.click()
  await tap('删除')
  await tap('确认')
  await waitFor('删除成功')
  expect(text()).not.toContain('礼盒')
  // The goods still had this template chosen when it was deleted. Back on their page the
  // invitation to choose one has to return, not the name of a template that is gone.
  await goBack()
  await waitFor('去选择')
})

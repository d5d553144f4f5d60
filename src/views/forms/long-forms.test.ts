import { expect, test } from 'vitest'
import type { PageRoute } from '@/app/page-table'
import { goBack, openPage } from '@/platform/pages'
import { showPage } from '../../../tests/show-page'

const hunt = 'packages/save-money/views/pages/treasure'

test.each<[PageRoute, query: Record<string, string>, placeholder: string, typed: string]>([
  ['packages/pexi/views/pages/group-chat/create-chat', {}, '请输入名称，2-10字', '周六羽毛球'],
  [`${hunt}/treasure-settings/index`, { title_type: '1' }, '请输入名称', '第一份红包'],
  [`${hunt}/personal-placement/index`, {}, '请输入投放红包总数量', '12'],
])('%s still has what was typed when somebody comes back to it', async (route, query, placeholder, typed) => {
  const page = await showPage(route, query)
  await page.type(placeholder, typed)
  await goBack()
  await openPage(route, query)
  expect(document.querySelector<HTMLInputElement>(`.page.on-top [placeholder="${placeholder}"]`)?.value).toBe(typed)
})

import { expect, test } from 'vitest'
import { notify } from '#sandbox/content/chats/news'
import { buyer } from '#sandbox/world/people'
import { routeNotificationClick } from '@/infrastructure/utils/push'
import { openPages } from '@/platform/pages'
import { showPage } from '../../../../../tests/show-page'

test('whoever taps a pushed notice with the list before them finds it there', async () => {
  const { sandbox, waitFor } = await showPage('packages/pexi/views/pages/message/systemNotification')
  await waitFor('加载中…')
  const before = openPages().length
  notify(sandbox.world, buyer.user_code, '今晚维护', '<p>零点到两点</p>')
  await routeNotificationClick({ msg_type: 'system_message' })
  await waitFor('今晚维护')
  expect(openPages()).toHaveLength(before)
})

// The way to somebody's own page, from wherever they are named.
import type { Id } from '@/api/shared'
import type { Page } from '@/platform/pages'
import { toast } from '@/platform/ui'

/** Servers don't say who has closed their account. Without an id that page would be the user's own. */
export const openPerson = (page: Page, user_id: Id | undefined) =>
  user_id ? page.open('packages/pexi/views/pages/mine/user-page', { user_id }) : toast('用户不存在')

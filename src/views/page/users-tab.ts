// Tabs of the app that only users may see: a guest is asked to log in, and taken to the start page if they come back without.
import { requireLogin } from '@/infrastructure/utils/require-login'
import { switchTab, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** For every show of the page; true for users. */
export function useUsersTab() {
  const page = usePage()
  let asked = false
  return () => {
    const isUser = Boolean(storage.get('isLogin'))
    if (isUser) asked = false
    else if (page.onTop.value) {
      if (asked) void switchTab('packages/pexi/views/pages/home/revision-index')
      else requireLogin()
      asked = !asked
    }
    return isUser
  }
}

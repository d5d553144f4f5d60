// The way out of the account, from the settings and from the personal centre.
import { Unanswered } from '@/infrastructure/request/failure'
import { SessionOver } from '@/infrastructure/request/session'
import { switchTab } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialog, toast, whileLoading } from '@/platform/ui'
import { useMineStore } from '@/store/modules/mine'

export async function logOut() {
  const mine = useMineStore()
  if (!(await dialog({ title: '确认退出账号吗？' }))) return
  const middle_token = storage.get('middle_token')
  // Without one the server can't be told, but nobody is kept from leaving.
  if (middle_token)
    await whileLoading('', () => mine.logoutApi({ middle_token })).catch((failure) => {
      // The answer got lost: the server may no longer know them, and they wanted to leave.
      if (failure instanceof Unanswered && failure.mayBeDone) return mine.closeSession()
      // Their session has ended elsewhere: they are out, and at the login.
      throw failure instanceof SessionOver ? failure : '退出失败'
    })
  else mine.closeSession()
  storage.set('isLogin', '')
  storage.set('resetTabKey', true)
  toast('退出成功', { ms: 1000, mask: true })
  // On whatever page the user is by then: all of them belonged to the account.
  setTimeout(() => switchTab('packages/pexi/views/pages/home/revision-index'), 1000)
}

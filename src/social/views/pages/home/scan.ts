// The start page's scanner. It reads a treasure to be charged off, links, and the share code of a group chat.
import type { GroupBaseInfo } from '@/api/content/group-chat'
import { dispatchLink, isValidLink, openUserLink, pageBehind } from '@/infrastructure/utils/links'
import { scanCode } from '@/infrastructure/utils/scan-for'
import type { Page } from '@/platform/pages'
import { whileLoading } from '@/platform/ui'
import { useGroupStore } from '@/store/modules/group'
import { openGroupChat } from '@/views/chats/groups'

const treasure = 'bzhx:'

/** `askToJoin` is for groups that the user is not in. */
export async function scanHomeCode(page: Page, askToJoin: (group: GroupBaseInfo) => void) {
  const text = await scanCode()
  if (!text) return
  if (text.includes(treasure)) {
    return page.open('packages/save-money/views/pages/treasure/scan-melt/index', { code: text.split(treasure)[1] })
  }
  if (isValidLink(text)) {
    const route = pageBehind(text)
    return route ? dispatchLink({ target: 'internal', url: route }) : openUserLink(text)
  }
  // Those of other apps.
  if (/^[\w-]+:/.test(text)) throw '无法识别的二维码'
  const group = { ...(await whileLoading('', () => useGroupStore().baseInfo({ share_code: text }))), joinGroup: true }
  if (group.join_status !== 1) return askToJoin(group)
  await openGroupChat(page, group)
}

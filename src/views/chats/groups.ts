// What pages about groups have in common.
import type { Page } from '@/platform/pages'
import { useGroupStore } from '@/store/modules/group'

/** What the user calls the group, or else its own name. */
export const groupDisplayName = ({ name = '', group_remark }: { name?: string; group_remark?: string }) =>
  group_remark || name

/** The chat of a group that the user belongs to. */
export function openGroupChat(page: Page, group: { group_id: number }) {
  useGroupStore().$patch({ current_group_id: group.group_id, group_info_simple: group })
  return page.open('packages/pexi/views/pages/group-chat/group-chat', { group_id: group.group_id })
}

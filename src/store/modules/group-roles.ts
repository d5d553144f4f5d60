// What each role in a group chat may see and change on the group's pages.
import type { GroupRole, GroupRules } from '@/api/content/group-chat'

/** 1 sees the row, 2 can use it. */
type Right = 1 | 2
export type RolePermissions = Record<GroupRole, Record<string, readonly Right[]>>

const use = [1, 2] as const
const see = [1] as const
const none = [] as const

const rows: Record<string, readonly [owner: readonly Right[], admin: readonly Right[], member: readonly Right[]]> = {
  'group-name': [use, use, see],
  'group-bg': [use, use, see],
  'group-notice': [use, use, see],
  'group-notes': [use, use, use],
  'group-nickname': [use, use, use],
  'group-manage': [use, use, none],
  'group-disturb': [use, use, use],
  'group-top': [use, use, use],
  'group-record': [use, use, use],
  'group-report': [use, use, use],
  // Members lose these two where the group's rules say so, see below.
  'add-member': [use, use, use],
  'at-all': [use, use, use],
  'remove-member': [use, use, none],
  'group-avatar': [use, use, see],
  'group-introduction': [use, use, see],
  'group-sort': [use, use, see],
  'group-tag': [use, use, see],
  'group-manage-member': [use, none, none],
  'only-natice-all': [use, none, none],
  'only-invite-all': [use, none, none],
  'need-examine': [use, none, none],
  'join-examine': [use, use, none],
  'identity-transfer': [use, none, none],
  'set-private-group': [use, none, none],
}

const ofRole = (column: 0 | 1 | 2) =>
  Object.fromEntries(Object.entries(rows).map(([key, rights]) => [key, rights[column]]))

/** Rows that it doesn't name are open to everybody. */
export const groupRolePermissions = (rules: Partial<GroupRules> = {}): RolePermissions => ({
  3: ofRole(0),
  2: ofRole(1),
  1: {
    ...ofRole(2),
    ...(rules.auth_invite_user === 1 && { 'add-member': none }),
    ...(rules.auth_at_all === 1 && { 'at-all': none }),
  },
})

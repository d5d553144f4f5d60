// The group that all its pages are about, as the store holds it, and what the user's role allows on them.
import type { GroupDetail, GroupRole } from '@/api/content/group-chat'
import { cdnImageUrl } from '@/infrastructure/utils/images'
import { on } from '@/platform/events'
import { goBack, onShow, usePage } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
import { useGroupStore } from '@/store/modules/group'
import { useRecord } from '@/views/lists/record'

/** A row of a group's settings. */
export interface GroupRow {
  title: string
  /** The feature that the role decides about. */
  type: string
  right_text?: string
  /** A second text under the title. */
  describe?: string
  /** Without an arrow: only to be read. */
  is_hide?: boolean
  cpt_type?: 'switch'
  switch_value?: boolean
}

/** Loaded on every show: whatever another page has changed can be seen on the way back. */
export function useGroupDetail() {
  const store = useGroupStore()
  const group_id = store.current_group_id!
  const detail = useRecord(async () => {
    // The user may have been to another group meanwhile.
    store.current_group_id = group_id
    await store.getGroupDetail(group_id)
    return store.group_info as GroupDetail
  })
  onShow(detail.load)
  return detail
}

export function useGroupRights() {
  const store = useGroupStore()
  const role = () => store.user_role ?? 1
  const canUse = (key: string) => store.canOperateGroupItem(role(), key)
  return {
    canUse,
    canSee: (key: string) => store.canViewGroupItem(role(), key),
    /** Rows that the role may see, with an arrow on those that it may use. */
    allowed: (rows: readonly GroupRow[]) =>
      rows
        .filter(({ type }) => store.canViewGroupItem(role(), type))
        .map((row) => ({ ...row, is_hide: row.is_hide || !canUse(row.type) })),
    canInvite: () => store.group_info.group?.manage?.auth_invite_user === 2 || role() > 1,
  }
}

/** Saves, says so, and goes back. A refusal keeps the page with everything on it. */
export function useSaving(text = '修改成功', { pages = 1, ms = 500 } = {}) {
  const page = usePage()
  return async (work: () => Promise<unknown>) => {
    await work()
    toast(text)
    await page.leave(ms, () => page.back(pages))
  }
}

const pictures = { 'group-bg': 'bg_img', 'group-avatar': 'avatar' } as const

/** Pictures of the group are cut on a page of their own, which tells its result under the key and waits to be closed. */
export function useGroupPictures(key: string) {
  const page = usePage()
  const store = useGroupStore()
  on('crop-success', async ({ key: whose, parameter, valData, image_url }) => {
    const field = pictures[parameter as keyof typeof pictures]
    if (whose !== key || !valData || !field) return
    await whileLoading('', () => store.editGroupInfo({ [field]: valData }, true)).finally(() => {
      if (!page.onTop.value) return goBack()
    })
    Object.assign(store.group_info.group!, { [field]: image_url ?? valData })
    toast('修改成功')
  })
  return (type: keyof typeof pictures) =>
    page.open('packages/mall/views/pages/product/addGoods/crop-v2', {
      type,
      key,
      title: '群头像',
      localimg: cdnImageUrl(store.group_info.group?.[pictures[type]]),
      h_ratio: type === 'group-bg' ? 0.46 : 1,
    })
}

export const roleNames: Partial<Record<GroupRole, string>> = { 2: '管理', 3: '群主' }

// The group that a page is about, and what the user's role allows there.
import { computed, watch } from 'vue'
import type { GroupRole } from '@/api/content/group-chat'
import type { PageRoute } from '@/app/page-table'
import { cdnImageUrl } from '@/infrastructure/utils/images'
import { on } from '@/platform/events'
import { onShow, usePage, type QueryRecord } from '@/platform/pages'
import { toast, whileLoading } from '@/platform/ui'
import { useGroupStore } from '@/store/modules/group'
import { usePageRecord } from '@/views/lists/record'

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

/**
 * The group that a page was opened for. Others may be looked at in between, on pages that lie above it: so whatever the page asks and
 * sends goes through this, and so do the pages that it opens.
 */
export function useGroup() {
  const page = usePage()
  const store = useGroupStore()
  const group_id = page.query.group_id ?? store.current_group_id!
  const takeBack = () => {
    store.current_group_id = group_id
  }
  takeBack()
  onShow(takeBack)

  /** As the server has told it last; undefined until it has. */
  const detail = computed(() => store.details[group_id])
  const role = () => detail.value?.user?.role ?? 1
  const canUse = (key: string) => store.canOperateGroupItem(role(), key)
  return {
    ...store.of(group_id),
    group_id,
    load: () => store.getGroupDetail(group_id),
    detail,
    role,
    canUse,
    canSee: (key: string) => store.canViewGroupItem(role(), key),
    /** Rows that the role may see, with an arrow on those that it may use. */
    allowed: (rows: readonly GroupRow[]) =>
      rows
        .filter(({ type }) => store.canViewGroupItem(role(), type))
        .map((row) => ({ ...row, is_hide: row.is_hide || !canUse(row.type) })),
    canInvite: () => detail.value?.group.manage?.auth_invite_user === 2 || role() > 1,
    open: (name: string, query: QueryRecord = {}) =>
      page.open(`packages/pexi/views/pages/group-chat/${name}` as PageRoute, { group_id, ...query }),
  }
}
export type OwnGroup = ReturnType<typeof useGroup>

/** Loaded on every show: whatever another page has changed can be seen on the way back. */
export function useGroupDetail({ load, detail }: OwnGroup) {
  const record = usePageRecord(load)
  onShow(record.refresh)
  // What a page above has changed may be known later still.
  watch(detail, (known) => {
    if (known) record.data = known
  })
  return record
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
export function useGroupPictures(key: string, { group_id, detail, editGroupInfo }: OwnGroup) {
  const page = usePage()
  // The same page may be open for another group.
  const own = `${key} ${group_id}`
  on('crop-success', async ({ key: whose, parameter, valData, image_url, close }) => {
    const field = pictures[parameter as keyof typeof pictures]
    if (whose !== own || !valData || !field) return
    await whileLoading('', () => editGroupInfo({ [field]: valData }, true)).finally(close)
    Object.assign(detail.value!.group, { [field]: image_url ?? valData })
    toast('修改成功')
  })
  return (type: keyof typeof pictures) => {
    const present = detail.value?.group[pictures[type]]
    return page.open('packages/mall/views/pages/product/addGoods/crop-v2', {
      type,
      key: own,
      title: '群头像',
      localimg: present && cdnImageUrl(present),
      h_ratio: type === 'group-bg' ? 0.46 : 1,
    })
  }
}

export const roleNames: Partial<Record<GroupRole, string>> = { 2: '管理', 3: '群主' }

// Where a post of each kind is written, and changed.
import type { PageRoute } from '@/app/page-table'
import type { Post, PostType } from '@/api/shared'
import { openPage } from '@/platform/pages'
import { toast } from '@/platform/ui'

const editors: Record<PostType, PageRoute> = {
  1: 'packages/pexi/views/pages/publish/s_notes',
  2: 'packages/pexi/views/pages/publish/s_article',
  3: 'packages/pexi/views/pages/publish/s_video',
}

export function editPost({ id, type, more_than_3_days }: Post) {
  if (type === 1 && more_than_3_days) return toast('发布超过3天无法修改')
  return openPage(editors[type], { id })
}

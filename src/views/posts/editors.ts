// Where a post of each kind is written.
import type { PageRoute } from '@/app/page-table'
import type { Post, PostType } from '@/api/shared'

const editors: Record<PostType, PageRoute> = {
  1: 'packages/pexi/views/pages/publish/s_notes',
  2: 'packages/pexi/views/pages/publish/s_article',
  3: 'packages/pexi/views/pages/publish/s_video',
}
export const editorOf = ({ type }: Pick<Post, 'type'>) => editors[type]

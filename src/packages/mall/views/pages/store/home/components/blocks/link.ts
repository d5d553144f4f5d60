// Links of a store's design lead to pages of that store.
import type { Id } from '@/api/shared'
import { appendMerId } from '@/infrastructure/utils/mall-links'
import { openRoute } from '@/platform/pages'

export async function openLink(link: string | undefined, storeId: Id | undefined) {
  if (link) await openRoute(appendMerId(link, storeId))
}

// What somebody writes about a group that they are founding.
import type { Id } from '@/api/shared'

export interface NewGroup extends Record<string, unknown> {
  user_name: string
  card_num: string
  card_sort?: Id
  isPrivate: 0 | 1
  password: string
  avatar: { path: string; shown: string }
  labels: string[]
}

declare module '@/platform/storage' {
  interface StorageValues {
    new_group: NewGroup
  }
}

// What is being written against somebody or something.
import type { MediaPreviewPayload } from '@/app/storage-keys'

interface Grievance extends MediaPreviewPayload {
  words: string
}

declare module '@/platform/storage' {
  interface StorageValues {
    grievance: Grievance
  }
}

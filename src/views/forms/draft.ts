// What somebody is writing, kept on the device until it is sent:
//
//     const draft = useDraft('notes_data', { title: '', share: '', imgList: [] })
//     <input v-model="draft.data.title">
//     draft.clear()      // it has been sent
//
// It is stored when the typing pauses and when the page is hidden or left. It belongs to the user, like everything in storage,
// and with `of` to one store, post or the like. Pages that use the same draft at once share one record: what the page for
// pictures takes out is gone from the form below.
import { onScopeDispose, reactive, toRaw, watch } from 'vue'
import { onHide } from '@/platform/pages'
import { storage, type StorageKey, type StorageValues } from '@/platform/storage'

type DraftKey = { [Key in StorageKey]: StorageValues[Key] extends object ? Key : never }[StorageKey]

export interface Draft<Data> {
  readonly data: Data
  /** It was there already, from an earlier visit. */
  readonly restored: boolean
  /** The server's present record, which is no change worth keeping. */
  fill: (data: Partial<Data>) => void
  /** What is written now needs no keeping any more. */
  clear: () => void
  save: () => void
}

/** The drafts that pages have open now. A guest's one belongs to whoever logs in. */
const open = new Set<{ place: DraftKey, user: string | undefined, draft: Draft<object>, pages: number }>()
const pauseMs = 400

const present = () => storage.get('userInfo')?.user_code

/** Where a draft lies. The page for pictures is told it by its query. */
export const draftKey = <Key extends DraftKey>(key: Key, of?: string | number) => (of ? `${key}@${of}` : key) as Key

function openDraft<Key extends DraftKey>(place: Key, empty: StorageValues[Key], user: string | undefined): Draft<StorageValues[Key]> {
  const stored = storage.get(place)
  const data = reactive({ ...empty, ...stored }) as StorageValues[Key]
  let kept = JSON.stringify(data)
  return {
    data,
    restored: stored !== undefined,
    fill(values) {
      Object.assign(data, values)
      kept = JSON.stringify(data)
    },
    clear() {
      storage.remove(place)
      kept = JSON.stringify(data)
    },
    save() {
      const text = JSON.stringify(data)
      // A page that waits for its user to log in again must not write among another one's things.
      if (text === kept || (user && user !== present())) return
      storage.set(place, toRaw(data))
      kept = text
    },
  }
}

export function useDraft<Key extends DraftKey>(key: Key, empty: StorageValues[Key], { of }: { of?: string | number } = {}) {
  const place = draftKey(key, of)
  const user = present()
  const entry = [...open].find((one) => one.place === place && (!one.user || one.user === user))
    ?? { place, user, draft: openDraft(place, empty, user), pages: 0 }
  const draft = entry.draft as Draft<StorageValues[Key]>
  entry.pages += 1
  open.add(entry)

  let pause: ReturnType<typeof setTimeout> | undefined
  watch(draft.data, () => {
    clearTimeout(pause)
    pause = setTimeout(draft.save, pauseMs)
  }, { deep: true })
  onHide(draft.save)
  onScopeDispose(() => {
    clearTimeout(pause)
    draft.save()
    entry.pages -= 1
    if (!entry.pages) open.delete(entry)
  })
  return draft
}

// What somebody is writing, kept on the device until it is sent:
//
//     const draft = useDraft('notes_data', { title: '', share: '', imgList: [] }, { id })
//     <input v-model="draft.data.title">
//     await draft.send(() => publishApi.sendNotes(draft.data))
//
// Stored is only what the user has written, when the typing pauses and when the page is hidden or left. It belongs to the user, like
// everything in storage. A form that changes a record begins with that record: with the record's `id`, unfinished changes of an earlier
// visit are offered once `fill` has brought it. Pages that use the same draft at once share it: what the page for pictures takes out is
// gone from the form below. It also outlives its page for as long as something of it is on its way.
import { effectScope, onScopeDispose, reactive, watch } from 'vue'
import type { Id } from '@/api/shared'
import { onHide } from '@/platform/pages'
import { storage, type StorageKey, type StorageValues } from '@/platform/storage'
import { dialog, toast } from '@/platform/ui'
import { allUploaded, isUploading, withoutUploading } from './uploads'

type DraftKey = { [Key in StorageKey]: StorageValues[Key] extends object ? Key : never }[StorageKey]

export interface Draft<Data> {
  readonly data: Data
  /** Puts in what the server has, or proposes. Whatever the user has written stays, also when this comes late. */
  fill: (values: Partial<Data>) => void
  /**
   * Sends it, once at a time and with all its pictures. Then it is no draft any more, wherever its user is by now; the page that has
   * sent it shows it until it is left.
   */
  send: <Answer>(work: () => Promise<Answer>) => Promise<Answer>
  /** Nothing is written. */
  clear: () => void
}

interface Options<Data> {
  /** Whose it is: each store, order or person has a draft of its own. */
  of?: Id
  /** The record that is being changed. Without one it is something new. */
  id?: Id
  /** Not for the device: numbers of papers, and what will be out of date. */
  unkept?: readonly (keyof Data)[]
}

const pauseMs = 400

const present = () => storage.get('userInfo')?.user_code

/** Where a draft lies. The page for pictures is told it by its query. */
export const draftKey = <Key extends DraftKey>(key: Key, ...whose: (Id | undefined)[]) => {
  const names = whose.filter(Boolean).join(' ')
  return (names ? `${key}@${names}` : key) as Key
}

type Fields = Record<string, unknown>
const textsOf = (fields: Fields) => Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, JSON.stringify(value)]))

function openDraft(place: DraftKey, empty: object, { id, unkept = [] }: Options<Fields>) {
  const user = present()
  const blank = JSON.stringify(empty)
  const left = storage.get(place) as Fields | undefined
  const stored = left && withoutUploading(left)
  if (isUploading(left)) toast('上次没有传完的图片，请重新添加')

  const data = reactive(JSON.parse(blank)) as Fields
  /** What the fields hold without the user, as texts. */
  let given = textsOf(data)
  const written = () => Object.entries(data).filter(([name, value]) => JSON.stringify(value) !== given[name])
  /** Changes of an earlier visit, until the user has decided about them. */
  let earlier = id ? stored : undefined
  let offered = false
  if (!id) Object.assign(data, stored)

  const pages = new Set<object>()
  let sending = false
  const scope = effectScope(true)
  let pause: ReturnType<typeof setTimeout> | undefined

  function save() {
    clearTimeout(pause)
    // A page that waits for its user to log in again must not write among another one's things.
    if (earlier || (user && user !== present())) return
    const kept = written().filter(([name]) => !unkept.includes(name))
    if (kept.length) storage.set(place, Object.fromEntries(kept) as never)
    else storage.remove(place)
  }
  function rest() {
    save()
    if (pages.size || sending || isUploading(data)) return
    scope.stop()
    open.delete(entry)
  }
  scope.run(() => watch(data, () => {
    clearTimeout(pause)
    pause = setTimeout(rest, pauseMs)
  }, { deep: true }))

  async function offer(changes: Fields) {
    offered = true
    if (await dialog({ title: '继续上次编辑？', content: '上次的修改还没有提交', cancelText: '放弃修改', confirmText: '继续编辑' })) Object.assign(data, changes)
    earlier = undefined
    rest()
  }

  const entry = {
    place, user, pages, data, save, rest,
    fill(values: Fields) {
      const own = new Set(written().map(([name]) => name))
      Object.assign(given, textsOf(values))
      Object.assign(data, Object.fromEntries(Object.entries(values).filter(([name]) => !own.has(name))))
      if (earlier && !offered && pages.size) void offer(earlier)
    },
    async send<Answer>(work: () => Promise<Answer>, page: object) {
      const [complete, otherwise] = allUploaded(data)
      if (!complete) throw otherwise
      if (sending) throw '正在提交，请稍候'
      sending = true
      const sent = JSON.stringify(data)
      try {
        const answer = await work()
        if (pages.has(page)) given = textsOf(data)
        // A page that was opened meanwhile begins anew, unless somebody has written on there.
        else if (JSON.stringify(data) === sent) entry.clear()
        return answer
      } finally {
        sending = false
        rest()
      }
    },
    clear() {
      const fresh = JSON.parse(blank) as Fields
      Object.assign(data, fresh)
      for (const name of Object.keys(data)) if (!(name in fresh)) delete data[name]
      given = textsOf(fresh)
      earlier = undefined
      save()
    },
  }
  return entry
}

/** The drafts that pages have open now, or of which something is on its way. A guest's one belongs to whoever logs in. */
const open = new Set<ReturnType<typeof openDraft>>()
const openAt = (place: DraftKey) => {
  const user = present()
  return [...open].find((one) => one.place === place && (!one.user || one.user === user))
}

export function useDraft<Key extends DraftKey>(key: Key, empty: StorageValues[Key], options: Options<StorageValues[Key]> = {}) {
  const place = draftKey(key, options.of, options.id)
  const entry = openAt(place) ?? openDraft(place, empty, options as Options<Fields>)
  const page = {}
  entry.pages.add(page)
  open.add(entry)
  onHide(entry.save)
  onScopeDispose(() => {
    entry.pages.delete(page)
    entry.rest()
  })
  return {
    data: entry.data, fill: entry.fill, send: (work) => entry.send(work, page),
    // Its page may have been left, and another one opened since.
    clear: () => (openAt(place) ?? entry).clear(),
  } as Draft<unknown> as Draft<StorageValues[Key]>
}

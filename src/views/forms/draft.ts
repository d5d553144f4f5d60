// What somebody is writing, kept on the device until it is sent:
//
//     const draft = useDraft('notes_data', { title: '', share: '', imgList: [] }, { id })
//     <input v-model="draft.data.title">
//     await draft.send(() => publishApi.sendNotes(draft.data))
//
// What the user has written is stored when the typing pauses and when the page is hidden or left. It belongs to the user, like everything
// in storage. Pages that use the same draft at once share it: what the page for pictures takes out is gone from the form below.
//
// With `id` the form changes a record of the server. It begins with that record, which `fill` brings; what was left unfinished on an
// earlier visit is offered then.
import { effectScope, onScopeDispose, watch } from 'vue'
import type { Id } from '@/api/shared'
import { shared } from '@/infrastructure/request/session'
import { onHide, topPage } from '@/platform/pages'
import { storage, type StorageKey, type StorageValues } from '@/platform/storage'
import { dialog, toast } from '@/platform/ui'
import { allUploaded, isUploading, withoutUploading } from './uploads'
import { createFields, type Fields } from './written'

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

function openDraft(place: DraftKey, empty: object, { id, unkept = [] }: Options<Fields>) {
  const user = present()
  const { data, written, restore, give, settle, empty: clean } = createFields(empty)
  const pages = new Set<object>()
  const first = topPage()
  let sending = false

  const left = storage.get(place) as Fields | undefined
  if (isUploading(left)) toast('上次没有传完的图片，请重新添加')
  /** Changes of an earlier visit to a record, until the user has decided about them. What is ordered may be paid by now: that goes on. */
  let unfinished = id && left && !left.order ? withoutUploading(left) : undefined
  /** The user has not decided: they stay stored until something else is written, and are offered again on the next visit. */
  let putOff = false
  if (left && !unfinished) restore(withoutUploading(left))

  function save() {
    // A page of another user, who may log in again, must not write into this draft.
    if (unfinished || (user && user !== present())) return
    const kept = Object.entries(written()).filter(([name]) => !unkept.includes(name))
    putOff &&= !kept.length
    if (kept.length) storage.set(place, Object.fromEntries(kept) as never)
    else if (!putOff) storage.remove(place)
  }

  // A scope of its own, since the draft outlives its pages while something is being uploaded or sent.
  const scope = effectScope(true)
  let pause: ReturnType<typeof setTimeout> | undefined
  function rest() {
    clearTimeout(pause)
    save()
    if (pages.size || sending || isUploading(data)) return
    scope.stop()
    open.delete(draft)
  }
  scope.run(() =>
    watch(
      data,
      () => {
        clearTimeout(pause)
        pause = setTimeout(rest, pauseMs)
      },
      { deep: true },
    ),
  )

  const offer = shared(async (changes: Fields) => {
    const goesOn = await dialog(
      { title: '继续上次编辑？', content: '上次的修改还没有提交', cancelText: '放弃修改', confirmText: '继续编辑' },
      first,
    )
    putOff = goesOn === undefined
    if (goesOn) Object.assign(data, changes)
    unfinished = undefined
    rest()
  })

  const draft = {
    place,
    user,
    pages,
    data,
    save,
    rest,
    fill(values: Fields) {
      give(values)
      if (unfinished && pages.size) void offer(unfinished)
    },
    async send<Answer>(work: () => Promise<Answer>, page: object) {
      const [complete, otherwise] = allUploaded(data)
      if (!complete) throw otherwise
      if (sending) throw '正在提交，请稍候'
      sending = true
      const sent = JSON.stringify(data)
      try {
        const answer = await work()
        if (pages.has(page)) settle()
        else {
          toast('提交成功')
          // It may belong into what the user looks at by now.
          topPage()?.life.renew()
          // A page that was opened meanwhile gets an empty draft, unless somebody has typed there.
          if (JSON.stringify(data) === sent) clean()
        }
        return answer
      } finally {
        sending = false
        rest()
      }
    },
    clear() {
      unfinished = undefined
      putOff = false
      clean()
      save()
    },
  }
  return draft
}

/** The drafts that pages have open now, or of which something is on its way. A guest's one belongs to whoever logs in. */
const open = new Set<ReturnType<typeof openDraft>>()
const openAt = (place: DraftKey) => {
  const user = present()
  return [...open].find((one) => one.place === place && (!one.user || one.user === user))
}

export function useDraft<Key extends DraftKey>(
  key: Key,
  empty: StorageValues[Key],
  options: Options<StorageValues[Key]> = {},
) {
  const place = draftKey(key, options.of, options.id)
  const draft = openAt(place) ?? openDraft(place, empty, options as Options<Fields>)
  const page = {}
  draft.pages.add(page)
  open.add(draft)
  onHide(draft.save)
  onScopeDispose(() => {
    draft.pages.delete(page)
    draft.rest()
  })
  return {
    data: draft.data,
    fill: draft.fill,
    send: (work) => draft.send(work, page),
    // This page may have been left, and the draft opened anew by another one.
    clear: () => (openAt(place) ?? draft).clear(),
  } as Draft<unknown> as Draft<StorageValues[Key]>
}

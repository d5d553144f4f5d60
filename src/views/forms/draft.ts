// What somebody is writing, kept on the device until it is sent:
//
//     const draft = useDraft('notes_data', { title: '', share: '', imgList: [] }, { id })
//     <input v-model="draft.data.title">
//     await draft.send(() => publishApi.sendNotes(draft.data))
//
// What the user has written is stored when the typing pauses and when the page is hidden or left. It belongs to the user, like everything
// in storage. Pages that use the same draft at once share it: what the page for pictures takes out is gone from the form below.
//
// Pictures that wait for a network when the app ends go on from the draft at the next start, if it names `sendPicture`.
//
// With `id` the form changes a record of the server, which `read` brings as in any other form. What was left unfinished on an earlier
// visit is offered then, but for what has changed there since.
import { effectScope, onScopeDispose, watch } from 'vue'
import type { Id } from '@/api/shared'
import type { MediaTile } from '@/app/storage-keys'
import { quietly } from '@/infrastructure/request/failure'
import { shared } from '@/infrastructure/request/session'
import { localFile } from '@/platform/device/files'
import { onHide, topPage } from '@/platform/pages'
import { storage, type StorageKey, type StorageValues } from '@/platform/storage'
import { storedFiles } from '@/platform/stored-files'
import { dialog, toast } from '@/platform/ui'
import { createForm, type Changes, type Form } from './form'
import { isUploading, resumeUploads, tellLost, uploadingIn, withoutUploading, type Send } from './uploads'

/** Two names of fields are taken: `order` is what is being paid for (`earning-payment.ts`), `was` what a changed record held before. */
export type DraftKey = { [Key in StorageKey]: StorageValues[Key] extends object ? Key : never }[StorageKey]
type Fields = Changes['values']

/**
 * `send` sends it once at a time. Then it is no draft any more, wherever its user is by now; the page that has sent it shows it until
 * it is left.
 */
export interface Draft<Data> extends Form<Data> {
  /** For `clearDraft`. */
  readonly place: DraftKey
  /** Nothing is written. */
  clear: () => void
}

interface Options<Data> {
  /** Whose it is: each store, order or person has a draft of its own. */
  of?: Id
  /** The record that is being changed. Without one it is something new. */
  id?: Id
  /** Not for the device, such as numbers of papers and cards. What is written there lasts as long as the app runs. */
  unkept?: readonly (keyof Data)[]
  /** How its pictures go up, for a form that takes them with the camera: they are nowhere else. Without it none is kept on the device. */
  sendPicture?: Send
}

const pauseMs = 400

const present = () => storage.get('userInfo')?.user_code

/** Where a draft lies. The page for pictures is told it by its query. */
export const draftKey = <Key extends DraftKey>(key: Key, ...whose: (Id | undefined)[]) => {
  const names = whose.filter(Boolean).join(' ')
  return (names ? `${key}@${names}` : key) as Key
}

/** What is written there and not stored, by user and draft. */
const inMemory = new Map<string, Changes>()

const take = (from: Fields, wanted: (name: string) => boolean) =>
  Object.fromEntries(Object.entries(from).filter(([name]) => wanted(name)))

function openDraft(place: DraftKey, empty: Fields, { id, unkept = [], sendPicture }: Options<Fields>) {
  const user = present()
  const form = createForm(empty)
  const { data } = form
  const pages = new Set<object>()
  const first = topPage()
  let sending = false
  /** The page that has sent something new, and still shows it. */
  let sender: object | undefined
  const isUnkept = (name: string) => unkept.includes(name)
  const owner = `${user} ${place}`

  const stored = storage.get(place) as (Fields & { was?: Fields }) | undefined
  const canResume = ({ type }: MediaTile) => type === 'image' && sendPicture !== undefined
  const broken = uploadingIn(stored)
  const lost = broken.filter((tile) => !canResume(tile))
  if (lost.length) tellLost(lost.some(({ type }) => type === 'video') ? '视频' : '图片')
  const { was: before, ...written } = withoutUploading(stored ?? {}, canResume)
  const known = stored && inMemory.get(owner)
  const left: Changes = { values: { ...written, ...known?.values }, was: { ...before, ...known?.was } }
  /** Changes of an earlier visit to a record, until the user has decided about them. What is ordered may be paid by now: that goes on. */
  let unfinished = id && stored && !stored.order ? left : undefined
  /** The user has not decided: they stay stored until something else is written, and are offered again on the next visit. */
  let putOff = false
  /** For pictures among what has come back. */
  const resume = (values: Fields) => sendPicture && void resumeUploads(data, uploadingIn(values), sendPicture)
  if (!unfinished) {
    form.restore(left.values)
    resume(left.values)
  }

  /** Ids of the pictures whose files lie on the device. */
  let kept = broken.filter(canResume).map((tile) => tile.id!)
  /** Of what is stored, and so of no unkept field. */
  function keepPictures(entry: Fields) {
    const onTheirWay = uploadingIn(entry).filter(canResume)
    // The others are in line behind the one that waits.
    const waiting = onTheirWay.some(({ waits }) => waits) ? onTheirWay : []
    for (const tile of waiting) {
      const file = localFile(tile.url)
      if (!file || kept.includes(tile.id!)) continue
      kept.push(tile.id!)
      quietly(storedFiles.set(tile.id!, file as File))
    }
    const over = kept.filter((name) => !onTheirWay.some((tile) => tile.id === name))
    if (!over.length) return
    kept = kept.filter((name) => !over.includes(name))
    quietly(storedFiles.remove(...over))
  }

  function save() {
    // A page of another user, who may log in again, must not write into this draft.
    if (unfinished || (user && user !== present())) return
    const { values, was } = form.changes()
    const isWritten = Object.keys(values).length > 0
    putOff &&= !isWritten
    if (putOff) return
    inMemory.set(owner, { values: take(values, isUnkept), was: take(was, isUnkept) })
    // The unkept ones are stored as empty: once the app has ended they have to be filled in anew, or older ones would be sent.
    const entry = isWritten && {
      ...values,
      ...take(empty, (name) => isUnkept(name) && name in values),
      ...(id && { was: take(was, (name) => !isUnkept(name)) }),
    }
    if (entry) storage.set(place, entry as never)
    else storage.remove(place)
    keepPictures(entry || {})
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

  /** Once the record is there. */
  const offerUnfinished = shared(async () => {
    if (!unfinished || !pages.size) return
    const values = form.stillNew(unfinished)
    const isLost = Object.keys(values).some((name) => isUnkept(name) && !(name in left.was))
    const goesOn =
      Object.keys(values).length > 0 &&
      (await dialog(
        {
          title: '继续上次编辑？',
          content: `上次的修改还没有提交${isLost ? '，其中的证件和账号需要重新填写' : ''}`,
          cancelText: '放弃修改',
          confirmText: '继续编辑',
        },
        first,
      ))
    putOff = goesOn === undefined
    if (goesOn) {
      Object.assign(data, values)
      resume(values)
    }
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
      form.fill(values)
      void offerUnfinished()
    },
    read: (async (ask, toForm) => {
      const record = await form.read(ask, toForm)
      void offerUnfinished()
      return record
    }) as Form<Fields>['read'],
    async send<Answer>(work: () => Promise<Answer>, page: object) {
      if (sending) throw '正在提交，请稍候'
      sending = true
      try {
        const answer = await form.send(work)
        sender = id ? undefined : page
        if (!pages.has(page)) {
          toast('提交成功')
          // It may belong into what the user looks at by now.
          topPage()?.life.renew()
          draft.leave(page)
        }
        return answer
      } finally {
        sending = false
        rest()
      }
    },
    /** Other pages that have it open begin something new after the one that was sent, unless somebody has written on there. */
    leave(page: object) {
      pages.delete(page)
      if (page === sender) {
        const writesOn = Object.keys(form.changes().values).length > 0
        const written = { ...data }
        form.clear()
        if (writesOn) Object.assign(data, written)
        sender = undefined
      }
      rest()
    },
    clear() {
      unfinished = undefined
      putOff = false
      form.clear()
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

/** For whoever learns elsewhere that it is no draft any more. */
export const clearDraft = (place: DraftKey) => openAt(place)?.clear() ?? storage.remove(place)

export function useDraft<Key extends DraftKey>(
  key: Key,
  empty: StorageValues[Key],
  options: Options<StorageValues[Key]> = {},
) {
  const place = draftKey(key, options.of, options.id)
  const draft = openAt(place) ?? openDraft(place, empty as Fields, options as Options<Fields>)
  const page = {}
  draft.pages.add(page)
  open.add(draft)
  onHide(draft.save)
  onScopeDispose(() => {
    draft.leave(page)
  })
  return {
    data: draft.data,
    place,
    fill: draft.fill,
    read: draft.read,
    send: (work) => draft.send(work, page),
    // This page may have been left, and the draft opened anew by another one.
    clear: () => (openAt(place) ?? draft).clear(),
  } as Draft<unknown> as Draft<StorageValues[Key]>
}

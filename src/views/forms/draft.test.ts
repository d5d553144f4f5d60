// A draft outlives its page, belongs to one user, and is one record for all pages that show it.
import { createApp, h, nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { MediaTile } from '@/app/storage-keys'
import { toLocalAddress } from '@/platform/device/files'
import { createLife, lifeKey } from '@/platform/pages'
import { storage, type StorageValues } from '@/platform/storage'
import { storedFiles } from '@/platform/stored-files'
import { dialogs, notice } from '@/platform/ui'
import { useDraft, type Draft } from './draft'
import { useUploads, type Send } from './uploads'

type Note = StorageValues['notes_data']
const empty = (): Note => ({ title: '', share: '', imgList: [], cover: [], goods: [], city: '' })

function openEditor(id?: number, more: (draft: Draft<Note>) => void = () => {}, sendPicture?: Send) {
  let draft!: Draft<Note>
  const life = createLife()
  const app = createApp({
    setup() {
      draft = useDraft('notes_data', empty(), { id, unkept: ['cover'], sendPicture })
      more(draft)
      return () => h('p')
    },
  })
  app.provide(lifeKey, life)
  app.mount(document.createElement('div'))
  life.show()
  const leave = () => {
    if (open.delete(leave)) app.unmount()
  }
  open.add(leave)
  return { draft, data: draft.data, hide: life.hide, leave }
}
const open = new Set<() => void>()
afterEach(() => open.forEach((leave) => leave()))

/** Work that ends when it is told to. */
function slow<Answer>() {
  let end!: (answer: Answer) => void
  const answer = new Promise<Answer>((resolve) => {
    end = resolve
  })
  return {
    work: () => answer,
    end: (value: Answer) => {
      end(value)
      return vi.waitFor(() => nextTick())
    },
  }
}

const login = (user_code: string) => storage.set('userInfo', { user_code } as never)
beforeEach(() => {
  login('A1')
  storage.remove('notes_data', 'notes_data@7' as never)
})

test('what was typed is there again until it has been sent; what is not for the device ends with the app', async () => {
  const first = openEditor()
  first.data.title = '莲花山'
  first.hide()
  expect(storage.get('notes_data')).toEqual({ title: '莲花山' })
  Object.assign(first.data, { title: '莲花山的风', cover: [{ url: '/card.jpg' }] })
  first.leave()
  expect(storage.get('notes_data')).toEqual({ title: '莲花山的风', cover: [] })

  const second = openEditor()
  expect(second.data).toMatchObject({ title: '莲花山的风', cover: [{ url: '/card.jpg' }] })
  await expect(second.draft.send(() => Promise.reject('服务器繁忙'))).rejects.toBe('服务器繁忙')
  expect(storage.get('notes_data')).toBeDefined()
  await second.draft.send(async () => {})
  expect(storage.get('notes_data')).toBeUndefined()
  expect(second.data.title).toBe('莲花山的风')
  second.leave()
  expect(openEditor().data.title).toBe('')
})

test('a form that was opened while the same text was on its way sends nothing twice, and begins anew', async () => {
  const { work, end } = slow<string>()
  const first = openEditor()
  first.data.title = '莲花山'
  const sent = first.draft.send(work)
  first.leave()
  const second = openEditor()
  expect(second.data.title).toBe('莲花山')
  await expect(second.draft.send(work)).rejects.toBe('正在提交，请稍候')
  await end('好')
  expect(await sent).toBe('好')
  expect(second.data.title).toBe('')

  // Whoever has written on keeps it.
  second.data.title = '第二篇'
  const next = slow<void>()
  void second.draft.send(next.work)
  second.leave()
  const third = openEditor()
  third.data.title = '第二篇，改过'
  await next.end()
  third.leave()
  expect(storage.get('notes_data')).toEqual({ title: '第二篇，改过' })
})

test('a record that is being changed begins as its server has it; what was left unfinished is offered', async () => {
  const first = openEditor(7)
  first.draft.fill({ title: '已发布的', share: '原文' })
  first.data.share = '改了一半'
  first.leave()
  openEditor(7).leave()

  // The back key decides nothing: the next visit asks again.
  for (const [answer, share] of [
    [undefined, '原文'],
    [true, '改了一半'],
    [false, '原文'],
  ] as const) {
    const again = openEditor(7)
    again.draft.fill({ title: '别处改过的', share: '原文' })
    expect(again.data).toMatchObject({ title: '别处改过的', share: '原文' })
    dialogs[0]!.answer(answer)
    await nextTick()
    expect(again.data).toMatchObject({ title: '别处改过的', share })
    again.leave()
  }
  openEditor(7).draft.fill({ title: '已发布的' })
  expect(dialogs).toHaveLength(0)
})

test.each<[string, kept: Partial<Note>, now: Partial<Note>, question: string | undefined, offered: Partial<Note>]>([
  [
    'both fields',
    { title: '新名', share: '改了一半' },
    {},
    '上次的修改还没有提交',
    { title: '新名', share: '改了一半' },
  ],
  [
    'what is as it was',
    { title: '新名', share: '改了一半' },
    { share: '更新的原文' },
    '上次的修改还没有提交',
    { title: '新名', share: '更新的原文' },
  ],
  ['nothing', { share: '改了一半' }, { share: '更新的原文' }, undefined, { title: '旧名', share: '更新的原文' }],
  [
    'an empty field for what the device may not keep',
    { cover: [] },
    {},
    '上次的修改还没有提交，其中的证件和账号需要重新填写',
    { cover: [] },
  ],
])('changes that the app has ended in offer %s', async (_, kept, now, question, offered) => {
  const was = { title: '旧名', share: '原文' }
  storage.set('notes_data@8' as 'notes_data', { ...kept, was } as never)
  const { draft, data, leave } = openEditor(8)
  await draft.read(
    async () => ({ ...was, cover: [{ url: '/old-card.jpg' }], ...now }),
    (stored) => stored,
  )
  expect(dialogs[0]?.content).toBe(question)
  dialogs[0]?.answer(true)
  await nextTick()
  expect(data).toMatchObject(offered)
  leave()
})

test('a late answer takes nothing that was typed before it', () => {
  const { draft, data, leave } = openEditor()
  data.title = '刚写的'
  draft.fill({ title: '建议的标题', share: '建议的内容' })
  expect(data).toMatchObject({ title: '刚写的', share: '建议的内容' })
  leave()
  expect(storage.get('notes_data')).toEqual({ title: '刚写的' })
})

test('an upload goes on when its page is left; what the app has broken off is told', async () => {
  const { work, end } = slow<Partial<MediaTile>>()
  const first = openEditor(undefined, ({ data }) => {
    void useUploads(() => data.imgList, work).add([{ address: 'blob:1', size: 1, file: new File(['x'], '1') }])
  })
  await expect(first.draft.send(work)).rejects.toBe('图片正在上传中，请稍等')
  first.leave()
  const second = openEditor()
  second.leave()
  await end({ url: '/1.jpg', sendUrl: '1' })
  await vi.waitFor(() =>
    expect(storage.get('notes_data')?.imgList).toMatchObject([{ url: '/1.jpg', status: 'success' }]),
  )

  storage.set('notes_data', {
    ...empty(),
    imgList: [
      { url: '/1.jpg', status: 'success' },
      { url: 'blob:2', status: 'uploading' },
    ],
  })
  login('A2')
  expect(openEditor().data.imgList).toMatchObject([{ url: '/1.jpg' }])
  expect(notice.text).toBe('上次没有传完的图片，请重新添加')
})

test('a picture that waits for a network goes on after the app has ended, but for one that is not for the device', async () => {
  const device = new Map<string, File>()
  vi.spyOn(storedFiles, 'get').mockImplementation(async (id) => device.get(id))
  vi.spyOn(storedFiles, 'set').mockImplementation(async (id, file) => void device.set(id, file))
  vi.spyOn(storedFiles, 'remove').mockImplementation(async (...ids) => ids.forEach((id) => device.delete(id)))
  const waits: Send = (_, { onProgress }) => {
    onProgress!()
    return new Promise(() => {})
  }
  const photo = (name: string) => {
    const file = new File(['x'], name)
    return { address: toLocalAddress(file), size: 1, file }
  }
  const open = (id?: number, sendPicture = waits) => openEditor(id, undefined, sendPicture)
  const names = () => [...device.values()].map(({ name }) => name)

  for (const id of [undefined, 7]) {
    login('courier')
    const first = open(id)
    first.draft.fill({ title: '原来的' })
    void useUploads(() => first.data.imgList, waits).add([photo('shop'), photo('door')])
    void useUploads(() => first.data.cover, waits).add([photo('card')])
    await vi.waitFor(() => expect(first.data.cover[0]!.waits && first.data.imgList[0]!.waits).toBe(true))
    first.hide()
    expect(names()).toEqual(['shop', 'door'])

    // For somebody else the draft is opened anew, as after a start. No field is there yet that would send it.
    login('courier, later')
    const sent: string[] = []
    const second = open(id, async ({ name }) => {
      sent.push(name)
      return { url: `/${name}.jpg` }
    })
    second.draft.fill({ title: '原来的' })
    dialogs[0]?.answer(true)
    await vi.waitFor(() => expect(second.data.imgList).toMatchObject([{ url: '/shop.jpg' }, { url: '/door.jpg' }]))
    expect([sent, second.data.cover]).toEqual([['shop', 'door'], []])
    second.leave()
    expect(names()).toEqual([])
  }
})

test('once a page above has sent something new, the one below begins another, with what was proposed', async () => {
  const below = openEditor()
  below.draft.fill({ share: '建议的内容' })
  const above = openEditor()
  above.data.title = '第一篇'
  await above.draft.send(async () => {})
  expect(above.data.title).toBe('第一篇')
  above.leave()
  expect(below.data).toMatchObject({ title: '', share: '建议的内容' })
  below.leave()
})

test('two pages share it, two users never do', async () => {
  const editor = openEditor()
  const above = openEditor()
  above.data.title = '改自上层'
  expect(editor.data.title).toBe('改自上层')
  above.leave()

  storage.remove('notes_data')
  login('A2')
  editor.data.title = '迟到的字'
  await nextTick()
  editor.leave()
  expect(openEditor().data.title).toBe('')
})

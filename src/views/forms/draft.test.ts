// A draft outlives its page, belongs to one user, and is one record for all pages that show it.
import { createApp, h, nextTick } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { createLife, lifeKey } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useDraft, type Draft } from './draft'

const empty = () => ({ title: '', share: '', imgList: [], cover: [] })

function openEditor(of?: number) {
  let draft!: Draft<{ title: string }>
  const life = createLife()
  const app = createApp({
    setup() {
      draft = useDraft('notes_data', empty(), { of })
      return () => h('p')
    },
  })
  app.provide(lifeKey, life)
  app.mount(document.createElement('div'))
  life.show()
  return { draft, hide: life.hide, leave: () => app.unmount() }
}

const login = (user_code: string) => storage.set('userInfo', { user_code } as never)
beforeEach(() => login('A1'))

test('what was typed is there again, until it has been sent', async () => {
  const first = openEditor()
  expect(first.draft.restored).toBe(false)
  first.draft.data.title = '莲花山'
  first.hide()
  expect(storage.get('notes_data')).toMatchObject({ title: '莲花山' })
  first.draft.data.title = '莲花山的风'
  first.leave()

  const second = openEditor()
  expect(second.draft).toMatchObject({ restored: true, data: { title: '莲花山的风' } })
  second.draft.clear()
  second.leave()
  expect(storage.get('notes_data')).toBeUndefined()
})

test('posts that are being changed have drafts of their own, and what the server holds is none', () => {
  const fresh = openEditor()
  fresh.draft.data.title = '新的'
  const change = openEditor(7)
  change.draft.fill({ title: '已发布的' })
  change.leave()
  expect(openEditor(7).draft.restored).toBe(false)
  expect(fresh.draft.data.title).toBe('新的')
})

test('two pages share it, two users never do', async () => {
  const editor = openEditor()
  const above = openEditor()
  above.draft.data.title = '改自上层'
  expect(editor.draft.data.title).toBe('改自上层')
  above.leave()

  storage.remove('notes_data')
  login('A2')
  editor.draft.data.title = '迟到的字'
  await nextTick()
  editor.leave()
  expect(openEditor().draft.data.title).toBe('')
})

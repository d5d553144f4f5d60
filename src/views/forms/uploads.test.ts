// Files of one form go up in turn; one that fails takes nothing else with it.
import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import type { MediaTile } from '@/app/storage-keys'
import { notice } from '@/platform/ui'
import { wait } from '@/platform/wait'
import { allUploaded, storedTile, useUploads } from './uploads'

test('the tiles keep their order, whatever fails or is taken out meanwhile', async () => {
  const form = reactive({ tiles: [storedTile('/old.jpg')] as MediaTile[] })
  const sent: string[] = []
  let running = 0
  const uploads = useUploads(
    () => form.tiles,
    async ({ name }) => {
      running += 1
      expect(running).toBe(1)
      await wait(0)
      running -= 1
      sent.push(name)
      if (name === '2') throw '文件格式不正确'
      return { url: `/${name}.jpg`, sendUrl: name }
    },
  )
  const done = uploads.add(
    ['1', '2', '3', '4'].map((name) => ({ address: `blob:${name}`, size: 1, file: new File(['x'], name) })),
  )
  expect(uploads.busy).toBe(true)
  expect(form.tiles.map(({ url }) => url)).toEqual(['/old.jpg', 'blob:1', 'blob:2', 'blob:3', 'blob:4'])
  form.tiles = form.tiles.filter(({ url }) => url !== 'blob:3')
  await done
  expect(form.tiles.map(({ url }) => url)).toEqual(['/old.jpg', '/1.jpg', '/4.jpg'])
  expect(uploads.busy).toBe(false)
  expect(notice.text).toBe('第2张图片上传失败：文件格式不正确')
})

test('a form says what its picture waits for, and taking that out calls it off', async () => {
  const form = reactive({ tiles: [] as MediaTile[] })
  const uploads = useUploads(
    () => form.tiles,
    (_, { onProgress, signal }) => {
      onProgress!()
      return new Promise((__, reject) => {
        signal!.addEventListener('abort', reject)
      })
    },
  )
  const done = uploads.add([{ address: 'blob:1', size: 1, file: new File(['x'], '1') }])
  await vi.waitFor(() => expect(allUploaded(form)).toEqual([false, '没有网络，连上后会继续上传']))
  form.tiles.pop()
  await done
  expect(allUploaded(form)[0]).toBe(true)
})

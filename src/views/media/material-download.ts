// Takes a file of the publicity material to the phone: pictures and videos into the album, everything else among the app's files.
import { reactive } from 'vue'
import { tellFailure } from '@/infrastructure/request/failure'
import { keepFile, openFile } from '@/platform/device/files'
import { saveToAlbum } from '@/platform/device/media'
import { download } from '@/platform/network'
import { dialog, toast } from '@/platform/ui'

const forAlbum = ['.mp4', '.png', '.jpg', '.jpeg', '.webp']

/** Offers the file until it has been opened or isn't wanted. */
async function offer(path: string) {
  if (!(await dialog({ title: '下载成功', content: `文件地址:${path}`, confirmText: '打开' }))) return
  await openFile(path).catch((failure) => {
    tellFailure(failure)
    return offer(path)
  })
}

export function useMaterialDownload(address: string, name: string) {
  const [ending = ''] = /\.\w+(?=$|[?#])/.exec(address) ?? []
  /** A caption has no ending, and without it phones don't know what opens the file. */
  const fileName = name.endsWith(ending) ? name : name + ending
  const state = reactive({
    busy: false,
    /** In percent. */
    progress: 0,
    done: false,
    async start() {
      if (state.busy || state.done) return
      state.busy = true
      try {
        const file = await download(address, {
          onProgress: (percent) => {
            state.progress = percent
          },
        })
        if (forAlbum.includes(ending)) {
          await saveToAlbum(file, address)
          toast('下载成功')
        } else void offer(await keepFile(fileName, file))
        state.done = true
      } catch {
        toast('下载失败')
      } finally {
        state.busy = false
      }
    },
  })
  return state
}

// What a sub-window knows of its own frame. Its life hooks are those of a page.
import { inject, onScopeDispose, type InjectionKey } from 'vue'
import { onHide, onShow } from './pages/life'
import { takeBackKey } from './pages/back-key'

export interface SubWindowFrame {
  hide: (ms?: number) => Promise<void>
  setName: (name: string) => void
}

export const subWindowKey: InjectionKey<SubWindowFrame> = Symbol('sub-window')

interface Options {
  /** What it is read out as. */
  name?: string
  /** Takes the back key, which leaves the page below otherwise. */
  onBack?: () => void
}

export function useSubWindow({ name, onBack }: Options = {}) {
  const frame = inject(subWindowKey)
  if (!frame) throw new Error('useSubWindow belongs into a sub-window')
  if (name) frame.setName(name)
  if (onBack) {
    let release = () => {}
    onShow(() => {
      release = takeBackKey(() => {
        onBack()
        return true
      })
    })
    onHide(() => release())
    onScopeDispose(() => release())
  }
  return frame
}

import type { Ref } from 'vue'

/** Lets a page open a popup by its template ref: `defineExpose(openable(shown))`. */
export const openable = (shown: Ref<boolean>) => ({
  open() {
    shown.value = true
  },
  close() {
    shown.value = false
  },
})

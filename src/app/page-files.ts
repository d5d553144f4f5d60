// Which file each page and sub-window is: a list of 400 names that the first screen does without.
import type { Component } from 'vue'

type Load = () => Promise<{ default: Component }>

export const files: Record<string, Load> = {
  ...import.meta.glob<{ default: Component }>([
    '/src/social/views/pages/**/*.vue',
    '/src/packages/*/views/pages/**/*.vue',
    '!/src/**/pages/**/components/**',
    // In the main bundle already, so it needs no chunk of its own.
    '!/src/social/views/pages/home/revision-index.vue',
  ]),
  // Sub-windows. They need a glob of their own: a pattern can't bring back what a "!" of the same glob has left out.
  ...import.meta.glob<{ default: Component }>([
    '/src/views/components/{updatePopup,day-task-popup,system-popup,mine-tip-popup}/*.vue',
    '/src/views/components/group-modal.vue',
    '/src/social/views/pages/{home,message}/components/{drawer,unread-msg-popup,del-msg-popup}.vue',
  ]),
}

if (import.meta.env.DEV) Object.assign(files, import.meta.glob('/src/app/frame/kit-page.vue'))

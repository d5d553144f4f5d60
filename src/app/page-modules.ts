// Loads what lies behind a route. Each page is a chunk of its own, fetched when it is first opened.
import type { Component } from 'vue'
import EntryPage from '@/social/views/pages/home/revision-index.vue'
import { entryPage, fileOf, type PageRoute } from './page-table'

type Load = () => Promise<{ default: Component }>

const files = {
  ...import.meta.glob<{ default: Component }>([
    '/src/social/views/pages/**/*.vue',
    '/src/packages/*/views/pages/**/*.vue',
    '!/src/**/pages/**/components/**',
    // Comes with the app: whoever has one has the other.
    '!/src/social/views/pages/home/revision-index.vue',
  ]),
  // Sub-windows. What one list leaves out, no other line of it brings back.
  ...import.meta.glob<{ default: Component }>([
    '/src/views/components/{updatePopup,day-task-popup,system-popup,mine-tip-popup}/*.vue',
    '/src/views/components/group-modal.vue',
    '/src/social/views/pages/{home,message}/components/{drawer,unread-msg-popup,del-msg-popup}.vue',
  ]),
}

if (import.meta.env.DEV) Object.assign(files, import.meta.glob('/src/app/frame/kit-page.vue'))

files[fileOf(entryPage)] = async () => ({ default: EntryPage })

export const isBuilt = (route: string) => fileOf(route) in files

export async function loadComponent(route: string): Promise<Component> {
  const load: Load = files[fileOf(route)] ?? (() => import('./frame/unbuilt-page.vue'))
  return (await load()).default
}

const patience = 15_000

/** Gives up on a file that doesn't arrive: every other change of page waits for this one. */
export function loadPage(route: PageRoute) {
  return new Promise<Component>((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(`${route} does not arrive`)), patience)
    void loadComponent(route).then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

// Loads what lies behind a route. Each page is a chunk of its own, fetched when it is first opened.
import type { Component } from 'vue'
import EntryPage from '@/social/views/pages/home/revision-index.vue'
import { entryPage, fileOf, tabPages, type PageRoute } from './page-table'

export async function loadComponent(route: string): Promise<Component> {
  if (route === entryPage) return EntryPage
  const { files } = await import('./page-files')
  return (await files[fileOf(route)]!()).default
}

/**
 * The other tabs, and with them what most pages share (`vite.config.ts`).
 * For after the first screen, so that no first tap waits for it.
 */
export const fetchTabs = () => Promise.all(tabPages.map(loadComponent))

/** Tests have to compile their pages, and wait longer. */
export const patience = { ms: 15_000 }

/** Gives up on a file that doesn't arrive: every other change of page waits for this one. */
export function loadPage(route: PageRoute) {
  return new Promise<Component>((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(`${route} does not arrive`)), patience.ms)
    void loadComponent(route)
      .then(resolve, reject)
      .finally(() => clearTimeout(timer))
  })
}

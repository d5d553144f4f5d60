import type { TestProject } from 'vitest/node'
import { startApp } from '../scripts/phone.mjs'

declare module 'vitest' {
  export interface ProvidedContext {
    urls: string[]
  }
}

/** Several people can build at once: `npx vite build --outDir OWN`, then `BUILD_DIR=OWN npm run e2e`. */
export default async function setup(project: TestProject) {
  const start = () => startApp(undefined, { built: process.env.BUILD_DIR ?? 'dist' })
  const apps = await Promise.all(Array.from({ length: Number(project.config.maxWorkers) }, start))
  project.provide(
    'urls',
    apps.map(({ url }) => url),
  )
  return () => Promise.all(apps.map(({ stop }) => stop()))
}

import type { TestProject } from 'vitest/node'
import { startApp } from '../scripts/phone.mjs'

declare module 'vitest' {
  export interface ProvidedContext { url: string }
}

/** Several people can build at once: `npx vite build --outDir OWN`, then `BUILD_DIR=OWN npm run e2e`. */
export default async function setup(project: TestProject) {
  const app = await startApp(undefined, { built: process.env.BUILD_DIR ?? 'dist' })
  project.provide('url', app.url)
  return app.stop
}

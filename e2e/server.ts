import type { TestProject } from 'vitest/node'
import { startApp } from '../scripts/phone.mjs'

declare module 'vitest' {
  export interface ProvidedContext { url: string }
}

export default async function setup(project: TestProject) {
  const app = await startApp(undefined, { built: true })
  project.provide('url', app.url)
  return app.stop
}

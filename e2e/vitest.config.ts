// Browser tests run against the built app and a sandbox of their own.
import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['e2e/**/*.test.ts'],
    globalSetup: 'e2e/server.ts',
    setupFiles: ['e2e/fresh-sandbox.ts'],
    // Nothing is measured here: a busy machine gets its time.
    testTimeout: 300_000,
    hookTimeout: 120_000,
    expect: { poll: { timeout: 30_000 } },
    maxWorkers: 3,
  },
})

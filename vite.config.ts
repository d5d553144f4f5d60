import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import Icons from 'unplugin-icons/vite'
import IconsResolver from 'unplugin-icons/resolver'
import Components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import olderEngines from './scripts/older-engines.ts'
import ownFonts from './scripts/own-fonts.ts'
import { realBuild } from './scripts/real-build.ts'
import { replyShapes } from './scripts/reply-shapes.ts'
import rpx from './scripts/rpx.ts'
import { sandbox } from './scripts/sandbox-plugin.ts'

export default defineConfig({
  plugins: [
    replyShapes(),
    vue(),
    // <van-button>, <i-mingcute-left-line> and <i-emoji-robot> need no import.
    Components({
      dirs: [],
      dts: false,
      resolvers: [
        VantResolver(),
        IconsResolver({
          prefix: 'i',
          enabledCollections: ['mingcute', 'fluent-emoji-flat'],
          alias: { emoji: 'fluent-emoji-flat' },
        }),
      ],
    }),
    Icons({ compiler: 'vue3', scale: 1 }),
    sandbox(),
    realBuild(),
  ],
  resolve: {
    alias: {
      '@': fileURLToPath(new URL('src', import.meta.url)),
      '#sandbox': fileURLToPath(new URL('sandbox', import.meta.url)),
    },
  },
  // Found only while a page is compiled: without this the first picture of a page would run with two copies of Vue.
  optimizeDeps: { include: ['vue', 'vant/es'] },
  css: { postcss: { plugins: [olderEngines(), rpx(), ownFonts()] } },
  build: {
    target: 'es2022',
    cssTarget: ['chrome88', 'ios15'],
    chunkSizeWarningLimit: 800,
    rolldownOptions: {
      output: {
        // A file for the first screen, one for what many pages share, and then mostly one a page.
        codeSplitting: {
          groups: [
            { name: 'first', tags: ['$initial'], priority: 1 },
            { name: 'shared', minShareCount: 6 },
          ],
        },
      },
    },
  },
  test: {
    environment: 'happy-dom',
    include: ['src/**/*.test.ts', 'tests/**/*.test.ts', 'sandbox/**/*.test.ts', 'scripts/**/*.test.ts'],
    setupFiles: ['tests/setup.ts'],
    // The first test of a file loads the whole app, on a busy machine for half a minute.
    testTimeout: 90_000,
    hookTimeout: 90_000,
    expect: { poll: { timeout: 30_000 } },
    // What an app that a test has left behind still waits for ends with its session. What a busy server refuses is told to the user.
    onUnhandledError: ({ message }) => !['登录状态已变化，请重试', '未登录', '服务器正忙'].includes(message),
    server: { deps: { inline: ['vant'] } },
  },
})

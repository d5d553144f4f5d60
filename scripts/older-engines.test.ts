import { readdirSync, readFileSync } from 'node:fs'
import compat, { type Identifier } from '@mdn/browser-compat-data/forLegacyNode'
import postcss from 'postcss'
import { expect, test } from 'vitest'
import olderEngines from './older-engines'

test.each([
  ['translate: -50% 4px', 'transform: translate(-50%, 4px)'],
  ['transition: opacity 1s, rotate 1s', 'transition: opacity 1s, transform 1s'],
  ['contain-intrinsic-height: auto 9px', 'contain-intrinsic-size: 1px 9px; contain-intrinsic-height: auto 9px'],
])('older engines read "%s" in their own words', (said, older) => {
  const process = (css: string) => postcss([olderEngines()]).process(css, { from: undefined }).css
  expect(process(`.a { color: red; ${said} }`)).toContain(`@supports not (scale: 1) {.a { ${older} }`)
  expect(process(`@keyframes b { to { color: red; ${said} } }`)).toContain(
    `@supports not (scale: 1) {@keyframes b { to { color: red; ${older} }`,
  )
})

/** As README.md names them. */
const oldest = { webview_android: 88, safari_ios: 15 }

/** Whether one of them lacks what its successors have. */
const isNew = (feature?: Identifier) =>
  Object.entries(oldest).some(([engine, version]) => {
    const since = [feature?.__compat?.support[engine as keyof typeof oldest]]
      .flat()
      .map((state) => parseFloat(String(state?.version_added).replace('≤', '')))
      .filter(Boolean)
    return since.length && Math.min(...since) > version
  })

const sources = (kinds: RegExp) =>
  readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((name) => kinds.test(name) && !name.endsWith('.test.ts'))
    .map((name) => ({ name, text: readFileSync(`src/${name}`, 'utf8') }))

test('styles use nothing that a page needs and an older engine lacks', () => {
  const spared = new Set([
    // Said by the step above, and by page-frame.vue.
    ...['translate', 'rotate', 'scale', 'contain-intrinsic-height', 'contain-intrinsic-size', 'justify-content', 'cqh'],
    ...['contain', 'container-type'],
    // Without these a page is plainer or slower, no more. In grids older engines know `start` and `end`.
    ...['align-content', 'align-self', 'place-content', 'place-items', 'color-mix', 'content-visibility'],
    ...['field-sizing', 'overflow', 'overflow-x', 'overflow-anchor', 'overflow-wrap', 'overscroll-behavior'],
    ...['scrollbar-width', 'text-wrap', 'text-wrap-style', ':focus-visible'],
  ])
  const { properties, selectors, types, 'at-rules': rules } = compat.css as Record<string, Identifier>
  const found = sources(/\.(vue|css)$/).flatMap(({ name, text }) => {
    const asked: [string, Identifier?][] = []
    const css = name.endsWith('.css')
      ? text
      : [...text.matchAll(/<style.*?>([^]*?)<\/style>/g)].map(([, css]) => css).join('')
    postcss.parse(css).walk((node) => {
      if (node.type === 'atrule') asked.push([`@${node.name}`, rules![node.name]])
      if (node.type === 'rule')
        for (const [, word] of node.selector.matchAll(/:([a-z-]+)/g)) asked.push([`:${word}`, selectors![word!]])
      if (node.type !== 'decl') return
      const property = properties![node.prop]
      asked.push([node.prop, property])
      for (const [word] of node.value.matchAll(/[a-z][a-z-]*/g)) {
        const unit = /^(cq|[dls]v)(w|h|i|b|min|max)$/.test(word)
          ? types!.length!.container_query_length_units
          : undefined
        asked.push([node.prop, property?.[word]], [word, types![word] ?? types!.color![word] ?? unit])
      }
    })
    return asked.flatMap(([word, feature]) => (isNew(feature) && !spared.has(word) ? `${word} in ${name}` : []))
  })
  expect(found).toEqual([])
})

test('scripts ask for nothing that an older engine lacks and nobody lends', () => {
  const spared = new Set([
    // Not the only sign that is waited for.
    ...["'cancel", '@scrollend'],
    // Only browsers are asked.
    'navigator.permissions',
    // Not the engine's.
    ...['.role', '.getHTML', '.setHTML', '@cancel', "'command", "'selectionchange", 'navigation', 'viewport'],
  ])
  /** What stands before the names of each. Lists, texts and elements may be called anything. */
  const owners = {
    ...{ Array: '.', String: '.', Element: '.', HTMLElement: '.', HTMLInputElement: '.', Window: '' },
    ...{ Object: 'Object.', Promise: 'Promise.', AbortSignal: 'AbortSignal.', URL: 'URL.' },
    ...{ Crypto: 'crypto.', Document: 'document.', Navigator: 'navigator.' },
  }
  const features = { ...compat.api, ...compat.javascript.builtins } as Record<string, Record<string, Identifier>>
  const lacking = new Set(
    Object.entries(owners).flatMap(([owner, before]) =>
      Object.entries(features[owner]!).flatMap(([name, feature]) => {
        const [word, kind] = name.split('_')
        if (!isNew(feature)) return []
        return kind === 'event' ? [`'${word}`, `@${word}`] : `${before}${word}`
      }),
    ),
  )
  const lent = new Set(readFileSync('src/app/older-engines.ts', 'utf8').match(/\w+(?=[:(,'])/g))
  const found = sources(/\.(vue|ts)$/).flatMap(({ name, text }) => {
    const code = text.replace(/<style[^]*|\/\*[^]*?\*\/|\/\/.*/g, '')
    // What is followed by `?.` is known to be missing at times.
    return [...code.matchAll(/(\w*\.|['@]|)\b(\w+)\b(?!\?\.)/g)].flatMap(([whole, before, word]) => {
      const asked = [whole, before!.endsWith('.') ? `.${word}` : whole].find((one) => lacking.has(one))
      return asked && !spared.has(asked) && !lent.has(word!) ? `${asked} in ${name}` : []
    })
  })
  expect(found).toEqual([])
})

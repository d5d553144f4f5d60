/*
 * Mounts the field on a ref and records the words at each search, so that the tests can tell
 * typing, which leaves the ref at 伞, from an accepted search or clearing, which changes it.
 */
import { h, ref } from 'vue'
import { expect, test } from 'vitest'
import { showPart } from '../../../tests/show-part'
import SearchField from './search-field.vue'

async function show(settings: object) {
  const words = ref('伞')
  const searched: string[] = []
  const shown = await showPart(() =>
    h(SearchField, {
      modelValue: words.value,
      'onUpdate:modelValue': (now: string) => {
        words.value = now
      },
      // Reads the ref, not an argument, so the new words must have been written to it before the
      // search is reported.
      onSearch: () => searched.push(words.value),
      placeholder: '搜索',
      ...settings,
    }),
  )
  return {
    ...shown,
    words,
    searched,
    submit: () =>
      shown
        .view()
        .querySelector('form')!
        .dispatchEvent(new Event('submit', { cancelable: true })),
  }
}

test('words count from the search on, and clearing searches for everything', async () => {
  const { type, tap, submit, words, searched } = await show({})
  await type('搜索', '雨伞')
  expect(words.value).toBe('伞')
  submit()
  await tap('清空')
  expect(searched).toEqual(['雨伞', ''])
})

test('where the page asks for words, none are no search', async () => {
  const { type, submit, words, searched } = await show({ needed: '请输入搜索内容' })
  // A lone space counts as no words.
  await type('搜索', ' ')
  submit()
  expect(searched).toEqual([])
  expect(words.value).toBe('伞')
})

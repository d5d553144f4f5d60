import { h, nextTick, reactive, ref } from 'vue'
import { expect, test } from 'vitest'
import { showPart } from '../../../tests/show-part'
import LetterNavList, { type LetterItem } from './letter-nav-list.vue'

const lin = { user_code: 'A1', name: '林一舟' }
const namesake = { user_code: 'A2', name: '林一舟' }
const bai = { user_code: 'A3', name: '白茶' }
const robot = { user_code: 'A4', name: '007' }
const everybody = { name: '所有人', other: true }
const byLetter = { L: [lin, namesake], '#': [robot], B: [bai] }

async function show(config: object) {
  const chooser = ref<{ complete: () => LetterItem[] }>()
  const everyone: LetterItem[] = [everybody, lin, namesake, bai, robot]
  const props = reactive({ config, list: byLetter as Record<string, LetterItem[]>, init_list: everyone })
  const searches: string[] = []
  const shown = await showPart(() =>
    h(LetterNavList, { ref: chooser, ...props, onSearchUpdate: (text: string) => searches.push(text) }),
  )
  const rows = () => [...shown.view().querySelectorAll('li')]
  return {
    ...shown,
    props,
    searches,
    texts: () => rows().map(({ textContent }) => textContent),
    tapRow: (index: number) => rows()[index]!.querySelector('button')!.click(),
    chosen: () => chooser.value!.complete().map(({ user_code }) => user_code),
  }
}

test('people of one name are told apart, and ticks outlive a search', async () => {
  const { texts, tapRow, chosen, tap, type, view, props, searches } = await show({
    use_search: true,
    show_check: true,
    show_all_check: true,
  })
  expect(texts()).toEqual(['所有人', 'B', '白茶', 'L', '林一舟', '林一舟', '#', '007'])
  tapRow(5)
  expect(chosen()).toEqual(['A2'])

  await type('搜索', ' 白 ')
  const confirm = () =>
    view()
      .querySelector('form')!
      .dispatchEvent(new Event('submit', { cancelable: true }))
  confirm()
  confirm()
  expect(searches).toEqual(['白'])
  Object.assign(props, { list: { B: [bai] }, init_list: [bai] })
  await tap('白茶')
  expect(chosen()).toEqual(['A2', 'A3'])

  // "All" are those in sight, nobody whom the search has left out.
  await tap('全选')
  expect(chosen()).toEqual(['A2'])
  await tap('全选')
  expect(chosen()).toEqual(['A2', 'A3'])
})

test('a single choice moves, stays on a second tap and goes with the kind of choice', async () => {
  const { tapRow, chosen, props, waitFor } = await show({ single_select: true })
  await waitFor('白茶')
  tapRow(2)
  tapRow(4)
  tapRow(4)
  expect(chosen()).toEqual(['A1'])
  // Hosts write the record in their templates: each time they are drawn it is another one.
  props.config = { single_select: true }
  await nextTick()
  expect(chosen()).toEqual(['A1'])
  props.config = { show_check: true }
  await expect.poll(chosen).toEqual([])
})

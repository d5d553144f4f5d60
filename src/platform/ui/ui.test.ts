import { beforeEach, expect, test } from 'vitest'
import { goBack, openPage, startPages, switchTab, topPage } from '../pages'
import { wait } from '../wait'
import {
  chooseFrom,
  dialog,
  dialogs,
  holdsTaps,
  sheets,
  shownDialogs,
  shownWork,
  toast,
  whileLoading,
  whileWanted,
} from './index'

beforeEach(async () => {
  startPages({ beforeEach() {}, load: async () => ({}) })
  await switchTab('packages/pexi/views/pages/home/revision-index')
})

/** Work that ends when the test says so. */
function begin(text: string) {
  let end = () => {}
  const done = whileLoading(
    text,
    () =>
      new Promise<void>((resolve) => {
        end = resolve
      }),
  )
  return () => {
    end()
    return done
  }
}

test('taps are held back until the last work is done, on the page that waits for it', async () => {
  const page = topPage()!
  const endSlow = begin('慢')
  const endQuick = begin('快')
  expect(shownWork()?.text).toBe('快')
  toast('价格已更新')
  await endQuick()
  expect(holdsTaps(page)).toBe(true)

  await openPage('packages/pexi/views/pages/mine/login')
  expect(holdsTaps(topPage()!)).toBe(false)
  await endSlow()
  expect(holdsTaps(page)).toBe(false)
})

test('an answer counts once and closes nothing else', async () => {
  const [first, second] = [dialog({ title: '一' }), dialog({ title: '二' })]
  const [{ answer }] = [dialogs[1]!]
  answer(true)
  answer(false)
  expect(dialogs.map(({ title }) => title)).toEqual(['一'])
  dialogs[0]!.answer(false)
  expect(await Promise.all([first, second])).toEqual([false, true])

  const choices = [chooseFrom(['a']), chooseFrom(['b'])]
  const { answer: choose } = sheets[1]!
  choose(0)
  choose(-1)
  sheets[0]!.answer(-1)
  expect(await Promise.all(choices)).toEqual([-1, 0])
})

test('a question is seen on the page that has asked it, and goes with it', async () => {
  await openPage('packages/pexi/views/pages/mine/login')
  const answer = dialog({ title: '确定吗' })
  await openPage('packages/pexi/views/pages/mine/sign')
  expect(shownDialogs()).toEqual([])
  await goBack()
  expect(shownDialogs()).toHaveLength(1)
  await goBack()
  expect(await answer).toBeUndefined()
})

test('nobody is fetched from where they have gone while an answer was on its way', async () => {
  await openPage('packages/pexi/views/pages/mine/login')
  const answer = wait(20)
  const leading = whileWanted(() => answer)
  const staying = whileWanted(() => Promise.resolve('订单'))
  expect(await staying).toBe('订单')
  await goBack()
  await expect(leading).rejects.toMatchObject({ reason: 'cancelled' })
})

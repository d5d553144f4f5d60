/*
 * Plays the pages of buyers' posts against a sandbox mall, whose next answer to a route can be
 * delayed, refused or lost. A test opens a page, taps and types by the words on it, and waits for
 * a text before it looks at what the mall has stored. The posts and replies taken from `world` are
 * the mall's own records, so they show what really arrived, whatever the page says.
 */
import { expect, test, vi } from 'vitest'
import { personBy } from '#sandbox/world/people'
import { disturbNext } from '#sandbox/core/controls'
import { goodsPosts, postBy } from '#sandbox/mall/community/posts'
import { goBack, openPage } from '@/platform/pages'
import { loadMallGlobalConfig } from '@/infrastructure/utils/mall-config'
import { storage } from '@/platform/storage'
import { storedTile } from '@/views/forms/uploads'
import { showPage } from '../../../../../../tests/show-page'

test('whoever has no phone binds one before they say anything, and keeps what they wanted to say', async () => {
  const { world, tap, type, waitFor } = await showPage('packages/mall/views/pages/plantGrass/plant_detail/index', {
    id: 701,
  })
  await loadMallGlobalConfig()
  await waitFor('评论4')
  const me = personBy(world, 'mall_uid', 50_001)!
  const { replies } = postBy(world, undefined, 701)
  const before = replies.length
  // Emptied on the mall's own record, so the refusal to send comes from there being no number, not
  // from the text.
  me.mobile = ''
  await type('快来说点儿什么吧...', '好鞋')
  await tap('发送')
  await waitFor('绑定手机号')
  expect(replies.length).toBe(before)

  // The text isn't typed again: the second tap on 发送 has to find it still in the field.
  me.mobile = '13800000001'
  await tap('关闭')
  await tap('发送')
  await waitFor('好鞋')
  expect(replies.at(-1)).toMatchObject({ text: '好鞋', thread: 0, author: me.user_code })

  // An answer to an answer stays in its thread, whatever is tapped while it is on its way.
  await tap('回复阿南')
  await type('回复：阿南', '周末就来')
  // Refused only after 100 ms, so the tap on another reply falls while the answer is on its way.
  // It must not change whom the text is for.
  disturbNext(world, 'POST community/reply/create/:id', { delay: 100, reply: { status: 400, message: '稍后再试' } })
  await tap('发送')
  await tap(`回复${me.nickname}`)
  await waitFor('稍后再试')
  // This time the answer is lost, and the list of replies comes late as well, which leaves room
  // for the same stray tap.
  disturbNext(world, 'POST community/reply/create/:id', { lost: true })
  disturbNext(world, 'GET community/:id/reply', { delay: 100 })
  await tap('发送')
  await tap(`回复${me.nickname}`)
  // Four replies at first, then 好鞋 and 周末就来 make 6. A second copy of the lost one would make 7.
  await waitFor('评论6')
  expect(replies.at(-1)).toMatchObject({ text: '周末就来', thread: replies[0]!.id })
})

test('a like that is still on its way holds up no other one', async () => {
  const { sandbox, view, waitFor } = await showPage('packages/mall/views/pages/plantGrass/plant_detail/index', {
    id: 701,
  })
  await loadMallGlobalConfig()
  await waitFor('评论4')
  // Far longer than `vi.waitFor` waits, so the first like is still open when both hearts are
  // looked at.
  disturbNext(sandbox.world, 'POST community/reply/start/:id', { delay: 60_000 })
  // Collected before the taps, because a heart that has turned no longer matches this selector.
  const hearts = [...view().querySelectorAll<HTMLElement>('.comment [aria-pressed=false]')]
  for (const heart of hearts.slice(0, 2)) heart.click()
  await vi.waitFor(() => expect(hearts[1]!.getAttribute('aria-pressed')).toBe('true'))
  expect(hearts[0]!.getAttribute('aria-pressed')).toBe('false')
})

test('a post whose answer gets lost is published once, and shown', async () => {
  // Stored before the page opens, which takes it up as its draft. A picture and words are what
  // saving asks for.
  storage.set('plant_data', {
    pictures: [storedTile('/boots.png')],
    video: [],
    content: '走了三天，脚不疼',
    goods: [],
    topic: undefined,
  })
  const { world, tap, waitFor } = await showPage('packages/mall/views/pages/plantGrass/plant_release/index')
  disturbNext(world, 'POST community/create', { lost: true })
  await tap('发布')
  await waitFor('正在审核')
  await waitFor('走了三天，脚不疼')
  // Sending again after the lost answer, without looking for the post first, would leave two here.
  expect(goodsPosts(world).filter(({ text }) => text === '走了三天，脚不疼')).toHaveLength(1)
})

test('a refused post tells its author why, and takes neither words nor shares', async () => {
  const { text, waitFor } = await showPage('packages/mall/views/pages/plantGrass/plant_detail/index', { id: 726 })
  await waitFor('审核未通过')
  expect(text()).toContain('内容含有联系方式')
  // Limited to the page on top, so that no page beneath it can answer the selector.
  expect(document.querySelector('.page.on-top textarea, .page.on-top [aria-label=分享]')).toBeNull()
})

test('a deleted post is gone from every page that showed it', async () => {
  const { tap, waitFor } = await showPage('packages/mall/views/pages/plantGrass/plant_detail/index', { id: 726 })
  await waitFor('审核未通过')
  // The same post ends up open twice with its author's page in between, so going back shows
  // whether the lower page has heard of the deletion.
  await openPage('packages/mall/views/pages/plantGrass/plant_user/index', { id: 50_001 })
  await openPage('packages/mall/views/pages/plantGrass/plant_detail/index', { id: 726 })
  await waitFor('管理')
  await tap('管理')
  await tap('删除')
  await tap('确定')
  await waitFor('作品')
  await goBack()
  await waitFor('内容不存在，可能被删除了哦~')
})

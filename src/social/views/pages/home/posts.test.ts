import { expect, test, vi } from 'vitest'
import { homeApi } from '@/api/content/home'
import { loginAs } from '@/app/dev-tools'
import { goBack, openPage, topPage } from '@/platform/pages'
import { notice } from '@/platform/ui'
import { usePostsStore } from '@/store/modules/posts'
import { blockUser, followUser } from '@/views/posts/reactions'
import { follows } from '#sandbox/content/follows'
import { comments } from '#sandbox/content/comments'
import { posts as storedPosts } from '#sandbox/content/posts/record'
import { reactions } from '#sandbox/content/posts/reactions'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { buyer, codeById, merchant } from '#sandbox/world/people'
import { posts } from '#sandbox/world/texts'
import { showPage, type ShownPage } from '../../../../../tests/show-page'

const title = '做一张凳子要几天'
const { id, author } = posts.find((post) => post.title === title)!
const sent = ({ sandbox }: ShownPage, operation: string) =>
  callLog(sandbox.world)
    .filter((call) => call.operation === operation)
    .map(({ data }) => data)
const likes = (page: ShownPage) => page.view().querySelector('[aria-label*=点赞]')!

test('what is liked on its own page shows as liked where it was found, and a double tap is one like', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  await page.type('请输入搜索内容', '凳子')
  page.view().querySelector('form')!.dispatchEvent(new Event('submit'))
  await page.waitFor(title)
  const before = likes(page).getAttribute('aria-pressed')
  disturbNext(page.sandbox.world, 'GET home/postDetail', { delay: 300 })
  page.view().querySelector<HTMLElement>('.cover')!.click()
  // The page begins with what was tapped.
  await vi.waitFor(() => expect(page.view().querySelector('.note-page .pictures img')).toBeTruthy())
  expect(page.text()).not.toContain('说点什么...')
  await page.waitFor('说点什么...')
  const bar = page.view().querySelector<HTMLElement>('.bar [aria-pressed]')!
  bar.click()
  bar.click()
  await vi.waitFor(() => expect(bar.getAttribute('aria-pressed')).not.toBe(before))
  await goBack()
  expect(likes(page).getAttribute('aria-pressed')).not.toBe(before)
  expect(sent(page, 'POST post/like')).toEqual([{ id }])
})

test('a post has its text also when a list that it stands in comes before it', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  disturbNext(page.sandbox.world, 'GET home/postDetail', { late: 500 })
  await openPage('packages/pexi/views/pages/home/essay', { id })
  const search = async () => (await homeApi.searchApi({ keyword: '凳子', tab: 'post', page: 1, pageSize: 40 })).data
  const { items } = await usePostsStore().holdAll(search)
  expect(items.find((post) => post.id === id)!.content).toBeUndefined()
  await page.waitFor('说点什么...')
  expect(page.text()).toContain(posts.find((post) => post.id === id)!.content.slice(0, 10))
})

test('whoever comes to a post of their own by a list or a message can change and delete it, also without an answer', async () => {
  const own = posts.find((post) => post.author === buyer.id && post.type === 'note')!
  const { world, tap, waitFor, text } = await showPage('packages/pexi/views/pages/home/essay', { id: own.id })
  await waitFor('赞和收藏')
  await tap('更多')
  await waitFor('置顶到主页')
  expect(text()).not.toContain('举报')
  await tap('删除')
  disturbNext(world, 'DELETE post/delete', { lost: true })
  await tap('确定')
  await vi.waitFor(() => expect(notice.text).toBe('删除成功'))
  expect(storedPosts(world).some((post) => post.id === own.id)).toBe(false)
})

test('the posts of somebody who is blocked in their chat leave the lists at once, also without an answer, and come back', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  await page.type('请输入搜索内容', '凳子')
  page.view().querySelector('form')!.dispatchEvent(new Event('submit'))
  await page.waitFor(title)
  await openPage('packages/pexi/views/pages/message/chatSetup', { user_id: author })
  const block = () => page.view().querySelector<HTMLElement>('[aria-label="加入黑名单"]')!
  const becomes = (on: boolean) => vi.waitFor(() => expect(block().getAttribute('aria-checked')).toBe(String(on)))
  await becomes(false)
  disturbNext(page.sandbox.world, 'POST chat/blacklist/add', { lost: true })
  block().click()
  await becomes(true)
  await goBack()
  await vi.waitFor(() => expect(page.text()).not.toContain(title))
  await blockUser(author, false)
  await page.waitFor(title)
})

test('whoever is followed on their own page is followed where they were found', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  await page.type('请输入搜索内容', '阿森')
  page.view().querySelector('form')!.dispatchEvent(new Event('submit'))
  await page.waitFor('用户')
  await page.tap('用户')
  await page.waitFor('阿森')
  const button = () => page.view().querySelector('li .button')!.textContent!.trim()
  const before = button()
  await followUser(author, before === '关注')
  await vi.waitFor(() => expect(button()).toBe(before === '关注' ? '已关注' : '关注'))
})

test('an answer stands below its comment at once and counts when it has come; what was not sent is back in the field', async () => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  const answered = comments(page.sandbox.world).find(
    ({ under, post }) => under && posts.some((one) => one.id === post && one.type === 'note'),
  )!
  await openPage('packages/pexi/views/pages/home/essay', { id: answered.post })
  await vi.waitFor(() => expect(page.text()).toMatch(/评论（\d+）/))
  const count = () => Number(/评论（(\d+)）/.exec(page.text())![1])
  const before = count()
  page.view().querySelector<HTMLElement>('.comment .comment .answer')!.click()
  await page.waitFor('发送')
  const field = document.querySelector('textarea')!
  field.value = '下次教我'
  field.dispatchEvent(new Event('input'))
  disturbNext(page.sandbox.world, 'POST post/comment', { reply: { code: 500, message: '服务器开小差了' } })
  await page.tap('发送')
  await vi.waitFor(() => expect(notice.text).toBe('服务器开小差了'))
  expect(field.value).toBe('下次教我')
  disturbNext(page.sandbox.world, 'POST post/comment', { lost: true, delay: 100 })
  await page.tap('发送')
  expect(page.text()).toMatch(/下次教我\s*发送中/)
  await vi.waitFor(() => expect(count()).toBe(before + 1))
  expect(page.text()).toContain('下次教我')
  const [answer] = sent(page, 'POST post/comment') as { comment_pid: number; comment_rid: number }[]
  expect(answer!.comment_rid).not.toBe(answer!.comment_pid)
})

test('a comment that is liked while the comments are being read anew stays liked', async () => {
  const page = await showPage('packages/pexi/views/pages/home/essay', { id })
  const { world } = page.sandbox
  const heart = () => page.view().querySelector<HTMLElement>('.comment [aria-pressed]')!
  await vi.waitFor(() => expect(heart()).not.toBeNull())
  expect(heart().getAttribute('aria-pressed')).toBe('false')
  disturbNext(world, 'GET home/commentList', { late: 200 })
  topPage()!.life.renew()
  await vi.waitFor(() => expect(sent(page, 'GET home/commentList')).toHaveLength(2))
  comments(world).find(({ post, under }) => post === id && !under)!.text = '木头要先放半年'
  heart().click()
  await page.waitFor('木头要先放半年')
  expect(heart().getAttribute('aria-pressed')).toBe('true')
})

test('a comment stands there once, also when the phone is online again while it is sent', async () => {
  const page = await showPage('packages/pexi/views/pages/home/essay', { id })
  const { world } = page.sandbox
  await vi.waitFor(() => expect(page.view().querySelector('.comment')).not.toBeNull())
  disturbNext(world, 'POST post/comment', { late: 500 })
  await page.tap('说点什么...')
  await page.waitFor('发送')
  const field = document.querySelector('textarea')!
  field.value = '这凳子我也想要'
  field.dispatchEvent(new Event('input'))
  await page.tap('发送')
  const shown = () => page.text().match(/这凳子我也想要/g)
  await vi.waitFor(() => expect(comments(world).some(({ text }) => text === '这凳子我也想要')).toBe(true))
  topPage()!.life.renew()
  await vi.waitFor(() => expect(shown()).toHaveLength(2))
  await vi.waitFor(() => expect(shown()).toHaveLength(1))
})

test('what has been said stays in sight when the comments can’t be read afterwards', async () => {
  const page = await showPage('packages/pexi/views/pages/home/essay', { id })
  const { world } = page.sandbox
  const say = async (text: string) => {
    await page.waitFor('发送')
    const field = document.querySelector('textarea')!
    field.value = text
    field.dispatchEvent(new Event('input'))
    await page.tap('发送')
  }
  await vi.waitFor(() => expect(page.view().querySelector('.comment')).not.toBeNull())
  disturbNext(world, 'GET home/commentList', { lost: true })
  await page.tap('说点什么...')
  await say('这凳子我也想要')
  await vi.waitFor(() => expect(page.text()).toMatch(/这凳子我也想要\s*已发送/))

  // It is asked before and afterwards.
  disturbNext(world, 'GET post/levelComment', {})
  disturbNext(world, 'GET post/levelComment', { lost: true })
  page.view().querySelector<HTMLElement>('.comment .answer')!.click()
  await say('我也是')
  await vi.waitFor(() => expect(page.text()).toMatch(/我也是\s*(刚刚|\d+秒前)/))
  expect(page.text()).toMatch(/这凳子我也想要\s*(刚刚|\d+秒前)/)
  expect(page.text().match(/我也是/g)).toHaveLength(1)
})

async function comment(page: ShownPage) {
  await page.tap('说点什么...')
  await page.waitFor('发送')
  const field = document.querySelector('textarea')!
  field.value = '这凳子我也想要'
  field.dispatchEvent(new Event('input'))
  await page.tap('发送')
}
const tapIn = (label: string) => (page: ShownPage) =>
  page.view().querySelector<HTMLElement>(`.bar [aria-label*=${label}]`)!.click()

test.each([
  ['comments on', comment],
  ['likes', tapIn('点赞')],
  ['keeps', tapIn('收藏')],
])('whoever %s a post that was deleted meanwhile reads so, is led back, and finds it no longer', async (_, act) => {
  const page = await showPage('packages/pexi/views/pages/home/search')
  await page.type('请输入搜索内容', '凳子')
  page.view().querySelector('form')!.dispatchEvent(new Event('submit'))
  await page.waitFor(title)
  await openPage('packages/pexi/views/pages/home/essay', { id })
  await page.waitFor('说点什么...')
  const stored = storedPosts(page.sandbox.world)
  stored.splice(
    stored.findIndex((post) => post.id === id),
    1,
  )
  await act(page)
  await vi.waitFor(() => expect(notice.text).toBe('作品已被用户删除'))
  await vi.waitFor(() => expect(topPage()!.route).toContain('home/search'))
  expect(page.text()).not.toContain(title)
})

test('who logs in at the heart of a post that they have liked before takes nothing back', async () => {
  const page = await showPage('packages/pexi/views/pages/home/index', {}, { as: 'guest' })
  const { world } = page.sandbox
  const liked = reactions(world).find(({ person, kind }) => person === buyer.user_code && kind === 'like')!
  const post = storedPosts(world).find((one) => one.id === liked.post)!
  const heart = () =>
    [...page.view().querySelectorAll('article')]
      .find((card) => card.textContent!.includes(post.title))!
      .querySelector<HTMLElement>('.like')!
  // The feed begins with it.
  storedPosts(world).sort((one, other) => Number(other === post) - Number(one === post))
  await page.waitFor(post.title)
  heart().click()
  await vi.waitFor(() => expect(topPage()!.route).toContain('login'))
  await loginAs('buyer')
  await goBack()
  heart().click()
  await vi.waitFor(() => expect(heart().getAttribute('aria-pressed')).toBe('true'))
  expect(sent(page, 'POST post/like')).toEqual([])
})

test('what a guest has opened is shown anew once they have logged in', async () => {
  const page = await showPage('packages/pexi/views/pages/home/essay', { id }, { as: 'guest' })
  follows(page.sandbox.world).push({ follower: merchant.user_code, followed: codeById(author), at: 0 })
  await page.waitFor('说点什么...')
  await page.tap('关注')
  await loginAs('merchant')
  await goBack()
  await page.waitFor('已关注')
})

test('a notice of an answer leads to its thread, unfolded', async () => {
  const page = await showPage('packages/pexi/views/pages/message/interact')
  const answer = comments(page.sandbox.world).find(
    ({ post, to, author }) =>
      post &&
      author !== buyer.user_code &&
      comments(page.sandbox.world).some((one) => one.id === to && one.author === buyer.user_code && one.under),
  )!
  await page.waitFor(`回复你: ${answer.text}`)
  await page.tap(`回复你: ${answer.text}`)
  await vi.waitFor(() => expect(page.view().querySelector('.wanted')!.textContent).toContain(answer.text))
  expect(page.view().querySelectorAll('.wanted')).toHaveLength(1)
})

test('a like is what its heart says, whether its answer gets lost or an older one comes after it', async () => {
  const page = await showPage('packages/pexi/views/pages/home/essay', { id })
  const { world } = page.sandbox
  const isLiked = () =>
    reactions(world).some(({ person, kind, post }) => kind === 'like' && post === id && person === buyer.user_code)
  await page.waitFor('说点什么...')
  const heart = page.view().querySelector<HTMLElement>('.bar [aria-pressed]')!
  const before = isLiked()
  const showsLike = () => heart.getAttribute('aria-pressed') === 'true'
  expect(showsLike()).toBe(before)

  disturbNext(world, 'GET home/postDetail', { late: 200 })
  const older = usePostsStore().load(id)
  disturbNext(world, 'POST post/like', { lost: true })
  heart.click()
  await vi.waitFor(() => expect(showsLike()).toBe(!before))
  expect(isLiked()).toBe(!before)
  await older
  expect(showsLike()).toBe(!before)
})

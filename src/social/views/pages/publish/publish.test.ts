// From an empty editor to a post that others can see, with whatever goes wrong on the way.
import { expect, test, vi } from 'vitest'
import { playNext } from '@/platform/device/played'
import { goBack, openPage, pagesSettled, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialogs, notice } from '@/platform/ui'
import { posts } from '#sandbox/content/posts/record'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { merchant } from '#sandbox/world/people'
import { posts as samplePosts } from '#sandbox/world/texts'
import { showPage } from '../../../../../tests/show-page'

const pages = 'packages/pexi/views/pages/publish'
const picture = (name: string, size = 10) => new File([new Uint8Array(size)], name, { type: 'image/png' })
const arrives = (route: string) => vi.waitFor(() => expect(topPage()?.route).toBe(route))

test('a merchant publishes a note with pictures and a product, once', async () => {
  const { world, view, tap, type, waitFor } = await showPage(`${pages}/s_notes`, {}, { as: 'merchant' })
  const tiles = () => view().querySelectorAll('.media-tiles img').length
  await tap('发布')
  await vi.waitFor(() => expect(notice.text).toBe('请输入标题'))

  await type('添加标题', '驿站今天到了新椅子')
  await type('值得记录的事…', '来坐坐。')
  disturbNext(world, 'POST post/uploadImage', { reply: { code: 500, message: '图片不清晰' } })
  playNext('pickImages', {
    value: [picture('1.png'), picture('large.png', 5 * 2 ** 20 + 1), picture('2.png'), picture('3.png')],
  })
  await tap('添加图片')
  await tap('从相册选择')
  await waitFor('第1张图片上传失败：图片不清晰')
  await vi.waitFor(() =>
    expect(storage.get('notes_data')?.imgList.map(({ status }) => status)).toEqual(['success', 'success']),
  )
  expect(tiles()).toBe(2)

  await tap('选择商品')
  await waitFor('老式洗衣皂 五块')
  await tap('老式洗衣皂 五块')
  await tap('确认（1）')
  void tap('发布')
  await tap('发布')
  await arrives('packages/pexi/views/pages/mine/user-page')
  expect(storage.get('notes_data')).toBeUndefined()
  expect(callLog(world).filter(({ operation }) => operation === 'POST post/submitNews')).toHaveLength(1)
  expect(posts(world)[0]).toMatchObject({
    author: merchant.user_code,
    title: '驿站今天到了新椅子',
    city: '深圳',
    goods: [expect.any(Number)],
  })
  expect(posts(world)[0]!.pictures).toHaveLength(2)
})

test('the library gives as many pictures as there is room for, and the preview takes them out again', async () => {
  const { view, tap, waitFor } = await showPage(`${pages}/s_notes`)
  await tap('添加图片')
  await tap('图片素材库')
  await waitFor('风景')
  const boxes = await vi.waitFor(() => {
    const found = view().querySelectorAll<HTMLElement>('[role=checkbox]')
    expect(found.length).toBeGreaterThan(9)
    return [...found]
  })
  await tap('使用该素材')
  await waitFor('请选择您要使用的素材')
  for (const box of boxes.slice(0, 10)) box.click()
  await waitFor('无法选择更多素材')
  await tap('使用该素材（9/9）')
  await arrives(`${pages}/s_notes`)
  await vi.waitFor(() => expect(view().querySelectorAll('.media-tiles img')).toHaveLength(9))

  await tap('查看第9个')
  await waitFor('9/9')
  await tap('删除')
  await waitFor('确认删除此内容？')
  await tap('确定')
  await waitFor('8/8')
  await tap('返回')
  await arrives(`${pages}/s_notes`)
  expect(view().querySelectorAll('.media-tiles img')).toHaveLength(8)
})

test('a post that is being changed leaves the unsent one alone; one that cannot be loaded is not written over', async () => {
  const { world, view, type, waitFor, tap } = await showPage(`${pages}/s_notes`, {}, { as: 'merchant' })
  await type('添加标题', '还没写完')
  const own = posts(world).find((post) => post.author === merchant.user_code && post.type === 1)!
  // Older notes can no longer be changed.
  own.created = world.now()
  const title = () => view().querySelector<HTMLInputElement>('[placeholder=添加标题]')?.value
  await openPage(`${pages}/s_notes`, { id: own.id })
  await vi.waitFor(() => expect(title()).toBe(own.title))
  await type('添加标题', '改过的标题')
  await tap('添加图片')
  await tap('图片素材库')
  const box = await vi.waitFor(() => view().querySelector<HTMLElement>('[role=checkbox]') ?? expect.fail('no pictures'))
  box.click()
  const use = `使用该素材（1/${9 - own.pictures.length}）`
  await waitFor(use)
  await tap(use)
  await arrives(`${pages}/s_notes`)
  await tap('发布')
  await vi.waitFor(() => expect(own.title).toBe('改过的标题'))
  await arrives('packages/pexi/views/pages/mine/user-page')
  await tap('返回')
  await pagesSettled()
  expect(title()).toBe('还没写完')
  expect(view().querySelectorAll('.media-tiles img')).toHaveLength(0)

  await openPage(`${pages}/s_notes`, { id: 987654 })
  await waitFor('作品不存在或已被删除，点击重试')
  expect(title()).toBeUndefined()
})

const { id } = samplePosts.find(({ title }) => title === '一个驿站老板娘的一天')!

test('a post opens for a change as it stands by now; what was left unfinished is offered', async () => {
  const { world, view, type, tap, waitFor } = await showPage(`${pages}/s_article`, { id }, { as: 'merchant' })
  const post = posts(world).find((one) => one.id === id)!
  const title = () => view().querySelector<HTMLInputElement>('[placeholder=添加标题]')?.value
  const visit = async (words: string) => {
    await goBack()
    await openPage(`${pages}/s_article`, { id })
    await vi.waitFor(() => expect(title()).toBe(words))
  }
  await vi.waitFor(() => expect(title()).toBe(post.title))
  await visit(post.title)
  expect(dialogs).toHaveLength(0)

  await type('添加标题', '改了一半')
  post.content = '<p>在别的手机上改过</p>'
  await visit(post.title)
  await waitFor('继续上次编辑？')
  await tap('继续编辑')
  await vi.waitFor(() => expect(title()).toBe('改了一半'))
  await waitFor('在别的手机上改过')
})

test('a changed post keeps its goods, whoever takes its author for no merchant, and shows as changed below, also without an answer', async () => {
  const { world, type, tap, waitFor, text } = await showPage(
    'packages/pexi/views/pages/home/article',
    { id, isMyEnter: true },
    { as: 'merchant' },
  )
  const post = posts(world).find((one) => one.id === id)!
  const goods = [...post.goods]
  expect(goods).not.toHaveLength(0)
  await waitFor(post.title)
  disturbNext(world, 'GET mall/merchant/info', { status: 500 })
  await tap('更多')
  await tap('编辑')
  await waitFor('发布')
  await type('添加标题', '换了个题目')
  disturbNext(world, 'POST post/edit', { lost: true })
  await tap('发布')
  await vi.waitFor(() => expect(post.title).toBe('换了个题目'))
  expect(post.goods).toEqual(goods)
  await arrives('packages/pexi/views/pages/mine/user-page')
  await tap('返回')
  await pagesSettled()
  expect(text()).toContain('换了个题目')
})

test('a video without a cover of its own shows how it begins; its answer may get lost, it is there once', async () => {
  const { world, type, tap, view, waitFor } = await showPage(`${pages}/s_video`)
  await type('值得记录的事…', '窗外的雨')
  await tap('添加视频')
  await tap('视频素材库')
  const box = await vi.waitFor(() => view().querySelector<HTMLElement>('[role=checkbox]') ?? expect.fail('no videos'))
  box.click()
  await waitFor('使用该素材（1/1）')
  await tap('使用该素材（1/1）')
  await arrives(`${pages}/s_video`)
  disturbNext(world, 'POST post/submitVideo', { lost: true })
  await tap('发布')
  await arrives('packages/pexi/views/pages/mine/user-page')
  expect(posts(world).filter(({ title }) => title === '窗外的雨')).toMatchObject([
    { cover: expect.stringContaining('snapshot') },
  ])
})

test('a video whose cover was refused waits for its author', async () => {
  const { world, type, tap, waitFor } = await showPage(`${pages}/s_video`)
  await type('值得记录的事…', '海边的早晨')
  playNext('pickVideo', { value: new File([new Uint8Array(10)], '1.mp4', { type: 'video/mp4' }) })
  await tap('添加视频')
  await tap('从相册选择')
  await waitFor('上传成功')
  disturbNext(world, 'POST post/uploadImage', { delay: 300, reply: { code: 500, message: '图片不清晰' } })
  playNext('pickImages', { value: [picture('1.png')] })
  await tap('添加封面')
  await tap('从相册选择')
  await tap('发布')
  await waitFor('图片不清晰')
  await waitFor('添加封面')
  expect(callLog(world).some(({ operation }) => operation === 'POST post/submitVideo')).toBe(false)
})

// What one person shows, another finds, likes and answers.
import { expect, test } from 'vitest'
import { openPhone } from '../scripts/phone.mjs'
import { url } from './app'

const pages = 'packages/pexi/views/pages'
const picture = (colour: string) => ({
  name: `${colour}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="800"><rect width="600" height="800" fill="${colour}"/></svg>`,
  ),
})

test('a note with pictures and a product is found, liked and answered by somebody else, and its author sees it', async () => {
  const author = await openPhone(url, { as: 'merchant' })
  await author.open(`${pages}/publish/s_notes`)
  await author.page.getByPlaceholder('添加标题').fill('门口多了一把椅子')
  await author.page.getByPlaceholder('值得记录的事…').fill('谁都可以坐。')
  await author.tap('添加图片')
  const chooser = author.page.waitForEvent('filechooser')
  await author.page.getByText('从相册选择').click()
  await (await chooser).setFiles(['tomato', 'gold', 'teal'].map(picture))
  await author.tap('查看第3个')
  await author.tap('返回')
  await author.tap(/选择商品/)
  await author.page.getByText('老式洗衣皂').first().click()
  await author.page.getByText('确认（1）').click()
  await author.tap('发布')
  await author.page.getByRole('status').getByText('发布成功').waitFor()
  await author.page.request.post(`${url}/sandbox/control/advance`, { data: { ms: 10_000 } })

  const reader = await openPhone(url, { as: 'buyer' })
  const onTop = reader.page.locator('.page.on-top')
  await reader.open(`${pages}/home/search`)
  await reader.page.getByPlaceholder('请输入搜索内容').fill('一把椅子')
  await reader.page.keyboard.press('Enter')
  await reader.tap('门口多了一把椅子')
  await onTop.getByText('老式洗衣皂').waitFor()
  await reader.tap(/^点赞/)
  await onTop.getByRole('button', { name: '取消点赞' }).waitFor()
  await reader.tap('说点什么...')
  await reader.page.getByPlaceholder('说点什么...').fill('明天来坐')
  await reader.tap('发送')
  await onTop.getByText('评论（1）').waitFor()
  await reader.tap('返回')
  await onTop.getByRole('button', { name: '取消点赞' }).waitFor()

  const { id } = await reader.page.evaluate(async () => {
    const found = await fetch('/sandbox/content/api/home/search?tab=post&keyword=一把椅子&page=1&pageSize=1')
    return (await found.json()).data.items[0]
  })
  await author.open(`${pages}/home/essay`, { id, isMyEnter: true })
  await author.page.getByText('明天来坐').waitFor()
  await author.page.getByRole('tab', { name: '赞和收藏' }).click()
  await author.page.getByText('1赞 · 0收藏').waitFor()
  expect([...author.problems, ...reader.problems]).toEqual([])
  await Promise.all([author.close(), reader.close()])
})

// What one person shows, another finds, likes and answers.
import { test } from 'vitest'
import { control, photo, takePhone } from './app'

const pages = 'packages/pexi/views/pages'

test('a note with pictures and a product is found, liked and answered by somebody else, and its author sees it', async () => {
  const author = await takePhone({ as: 'merchant' })
  await author.open(`${pages}/publish/s_notes`)
  await author.page.getByPlaceholder('添加标题').fill('门口多了一把椅子')
  await author.page.getByPlaceholder('值得记录的事…').fill('谁都可以坐。')
  await author.pick('添加图片', photo('tomato'), photo('gold'), photo('teal'))
  // Only a third picture has this button, so the tap also shows that all three files were taken
  // in. It leaves the form, hence the way back.
  await author.tap('查看第3个')
  await author.tap('返回')
  await author.tap(/选择商品/)
  await author.page.getByText('老式洗衣皂').first().click()
  // The number in the label counts the chosen products, here one.
  await author.page.getByText('确认（1）').click()
  await author.tap('发布')
  await author.hears('发布成功')
  await control('advance', { ms: 10_000 })

  const reader = await takePhone({ as: 'buyer' })
  const { top } = reader
  await reader.open(`${pages}/home/search`)
  await reader.page.getByPlaceholder('请输入搜索内容').fill('一把椅子')
  await reader.page.keyboard.press('Enter')
  await reader.tap('门口多了一把椅子')
  await top.getByText('老式洗衣皂').waitFor()
  // The `^` matters: once the note is liked the button reads 取消点赞, which also contains 点赞, and a
  // looser pattern could take the like back.
  await reader.tap(/^点赞/)
  await top.getByRole('button', { name: '取消点赞' }).waitFor()
  await reader.tap('说点什么...')
  await reader.page.getByPlaceholder('说点什么...').fill('明天来坐')
  await reader.tap('发送')
  await top.getByText('评论（1）').waitFor()
  await reader.tap('返回')
  // The like has to be there still after the visit to the comments.
  await top.getByRole('button', { name: '取消点赞' }).waitFor()

  // No page shows the id, so the reader's page asks the search itself, with the same keyword and
  // room for a single result. The author needs this id to open the note.
  const { id } = await reader.page.evaluate(async () => {
    const found = await fetch('/sandbox/content/api/home/search?tab=post&keyword=一把椅子&page=1&pageSize=1')
    return (await found.json()).data.items[0]
  })
  await author.open(`${pages}/home/essay`, { id, isMyEnter: true })
  await author.page.getByText('明天来坐').waitFor()
  await author.page.getByRole('tab', { name: '赞和收藏' }).click()
  // The reader liked the note once and did not collect it, which gives 1 and 0.
  await author.page.getByText('1赞 · 0收藏').waitFor()
})

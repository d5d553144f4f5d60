/*
 * Goes on with a half-written article and checks the HTML that leaves the phone. The draft is laid
 * into `localStorage` before the publishing page opens, so the editor starts from old markup.
 * Words and a picture from the library are then added by keyboard and taps. The body of the
 * submitting request is what counts: the old table and video must be in it unchanged, the script
 * must not.
 */
import { expect, test } from 'vitest'
import { takePhone } from './app'

const old =
  '<h2 style="text-align:center">旧文章</h2><table border="1"><tbody><tr><td colspan="2">一</td></tr></tbody></table>' +
  '<p><video src="/sandbox/media/steaming-bowl.mp4" controls=""></video></p><p><font color="#1b9aff">蓝字</font><script>alert(1)</script></p>'

test('an article that goes on keeps its old tables, colours and videos, and takes a picture from the library', async () => {
  const { page, top, open, tap, hears } = await takePhone({ as: 'buyer' })
  await page.evaluate((share) => {
    localStorage.setItem(
      'article_data',
      `q:${JSON.stringify({ title: '写到一半', share, imgList: [{ url: '/a.svg', sendUrl: '/a.svg', type: 'image' }] })}`,
    )
  }, old)
  await open('packages/pexi/views/pages/publish/s_article')
  const text = top.getByRole('textbox', { name: '值得记录的事…' })
  await text.getByText('蓝字').click()
  // The click may land anywhere in the blue words; End moves the caret behind them, so that what
  // is typed continues their colour.
  await page.keyboard.press('End')
  await page.keyboard.type('，新的字')
  await tap('插入图片')
  await page.getByRole('button', { name: '图片素材库' }).click()
  await top.getByRole('checkbox').first().click()
  await tap(/使用该素材/)
  await text.locator('img.insert_img').waitFor()
  await page.keyboard.type('图下的字')

  // The wait is set up before the tap, or a quick request could be gone before it is looked for.
  const sent = page.waitForRequest(/post\/submitArticle/)
  await tap('发布')
  const { title, content } = (await sent).postDataJSON() as { title: string; content: string }
  expect(title).toBe('写到一半')
  expect(content).toContain('<td colspan="2">一</td>')
  expect(content).toContain('<video src="/sandbox/media/steaming-bowl.mp4" controls=""></video>')
  // `#1b9aff` is the same colour: 1b is 27, 9a is 154 and ff is 255. Old and new words stand side
  // by side in one coloured piece, and the picture comes before the words typed under it.
  expect(content).toMatch(
    /rgb\(27, 154, 255\);">蓝字，新的字.*<img src="[^"]+" width="100%" class="insert_img".*图下的字/,
  )
  expect(content).not.toMatch(/<script|data-video|tabindex/)
  await hears('发布成功')
})

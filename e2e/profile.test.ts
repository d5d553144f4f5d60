// What people show of themselves, and the poster that brings others in.
import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import type jsQR from 'jsqr'
import { photo, takePhone } from './app'

const pages = 'packages/pexi/views/pages'

test('another user sees the new name, city and picture', async () => {
  const { page, open, tap, hears, isAt, pick } = await takePhone({ as: 'buyer' })

  await open(`${pages}/personal-data/index`)
  await tap(/^昵称/)
  await page.getByPlaceholder('请输入昵称').fill('林二舟')
  await tap('保存')
  // The row carries its label and its value, so this tap finds it only once the new name has been
  // saved. It opens the editor a second time, which is why the way back follows.
  await tap(/^昵称 ?林二舟/)
  await tap('返回')

  await tap(/^城市/)
  await tap('湖南省')
  await tap('株洲市')
  await tap('保存')
  // As with the name, tapping the row proves the saved value and opens the picker again, to be
  // cancelled.
  await tap(/^城市 ?湖南省 株洲市/)
  await tap('取消')

  await tap(/^头像/)
  await pick('更换图片', photo('#0c0'))
  await tap('上传')
  await hears('保存成功')
  await isAt('personal-data/index')

  const other = await takePhone({ as: 'merchant' })
  await other.open(`${pages}/personal-data/details`, { user_id: 1 })
  const profile = other.top
  await profile.getByText('林二舟').waitFor()
  await profile.getByText('湖南省 株洲市').waitFor()
  const colour = await profile
    .getByRole('button', { name: '头像' })
    .locator('img')
    .evaluate(async (image: HTMLImageElement) => {
      // An image that is not loaded yet paints nothing, and the pixel would read as four zeros.
      await image.decode()
      const pen = document.createElement('canvas').getContext('2d')!
      pen.drawImage(image, 0, 0)
      return [...pen.getImageData(5, 5, 1, 1).data]
    })
  // `#0c0` is short for `#00cc00`, and cc is 12 × 16 + 12 = 204. The last number is full opacity.
  expect(colour).toEqual([0, 204, 0, 255])
})

test('the code on a saved poster leads to the inviter, and a lost picture locks nobody out', async () => {
  const { page, open } = await takePhone({ as: 'buyer' })
  await open(`${pages}/invite-friends/index`)
  await page.getByText('生成邀请图片').click()
  // The wait has to begin together with the click, since a download that starts before anybody
  // listens is missed.
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByText('保存图片').click()])
  await page.getByText('图片已保存到相册').waitFor()

  // Running the library's source inside the page puts `jsQR` on its window, where the next step
  // picks it up.
  await page.evaluate(await readFile('node_modules/jsqr/dist/jsQR.js', 'utf8'))
  const poster = await page.evaluate(
    async (content) => {
      // The page cannot read the downloaded file from the disk, so the test hands it over as
      // base64 text.
      const image = Object.assign(new Image(), { src: `data:image/png;base64,${content}` })
      await image.decode()
      const { naturalWidth: width, naturalHeight: height } = image
      const pen = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
      pen.drawImage(image, 0, 0)
      const code = (window as never as { jsQR: typeof jsQR }).jsQR(
        pen.getImageData(0, 0, width, height).data,
        width,
        height,
      )
      // Without a readable code there is no `link`, and the request for it below fails.
      return { width, height, link: code?.data }
    },
    await readFile(await file.path(), 'base64'),
  )
  expect(poster).toMatchObject({ width: 600, height: 1000 })
  // The link is followed from the test itself, without the inviter's session, and still has to
  // name the inviter.
  expect(await (await fetch(poster.link!)).text()).toContain('A10001')

  // From here on the logo cannot be loaded. Saving must then end in a message that can be closed,
  // and the poster must go away with its button.
  await page.route('**/pictures/**/pexi_logo.png', (route) => route.abort('internetdisconnected'))
  await page.getByText('保存图片').click()
  await page.getByText('图片加载失败，请稍后重试').waitFor()
  await page.getByRole('button', { name: '关闭' }).click()
  await page.getByText('保存图片').waitFor({ state: 'hidden' })
})

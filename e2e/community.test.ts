// What a buyer tells about goods, others read where they look at them.
import { test } from 'vitest'
import { control, photo, takePhone } from './app'

const pages = 'packages/mall/views/pages'

test('a buyer posts about boots; somebody else finds it on the page of the boots and answers', async () => {
  const author = await takePhone({ as: 'merchant' })
  const written = author.top
  const sheet = author.page.getByRole('dialog').last()
  await author.open(`${pages}/goods_details/index`, { id: 1001 })
  await written.getByText('防滑登山鞋').first().waitFor()

  await author.open(`${pages}/plantGrass/plant_release/index`)
  await written.getByLabel('使用心得').fill('陪我走完了整个冬天。下雨天也不怕。')
  await author.pick('添加图片', photo())
  await written.getByRole('button', { name: '查看第1个' }).waitFor()
  await author.tap(/^添加宝贝/)
  await sheet.getByRole('tab', { name: '浏览' }).click()
  await sheet.getByRole('checkbox', { name: /^防滑登山鞋/ }).click()
  await sheet.getByRole('button', { name: '确定(1)' }).click()
  await author.tap(/^参与话题/)
  await sheet.getByRole('tab', { name: '出门走走' }).click()
  await sheet.getByRole('button', { name: '周末去山上' }).click()
  await author.tap('发布')
  await written.getByText('正在审核').waitFor()
  await control('advance', { ms: 10_000 })

  const reader = await takePhone({ as: 'buyer' })
  const read = reader.top
  await reader.open(`${pages}/goods_details/index`, { id: 1001 })
  await reader.tap('查看图文')
  await read.getByText('陪我走完了整个冬天').waitFor()
  await read.getByText('暂无评论，快去抢沙发吧~').waitFor()
  await read.getByPlaceholder('快来说点儿什么吧...').fill('请问偏大还是偏小？')
  await reader.tap('发送')
  await read.getByText('请问偏大还是偏小？').waitFor()

  // Its author answers below.
  await author.open(`${pages}/plantGrass/plant_user/index`, { id: 50_002 })
  await author.tap('陪我走完了整个冬天')
  await author.tap('回复')
  await written.getByPlaceholder('回复：林一舟').fill('正好，配厚袜子大半码。')
  await author.tap('发送')
  await written.getByText('评论2').waitFor()
})

// A store hides a prize in the city, somebody finds it, and fetches it at the counter.
import { test } from 'vitest'
import { takePhone } from './app'

const treasure = 'packages/save-money/views/pages/treasure'

test('a voucher is laid out, found by its task, and redeemed once', async () => {
  const [store, player] = [await takePhone({ as: 'merchant' }), await takePhone({ as: 'newcomer' })]
  // Takes the place at which the map opens, without moving it. It is needed twice: for the
  // treasure itself, and for the check-in that the finder has to do.
  const choosePlace = async () => {
    await store.top.getByRole('button', { name: '地图选择' }).click()
    await store.page.getByRole('dialog', { name: '选择位置' }).getByRole('button', { name: '确定' }).click()
  }

  await store.open(`${treasure}/personal-placement/index`)
  await store.top.getByRole('tab', { name: '商家投放' }).click()
  await store.tap('禾木生活馆')
  await store.tap(/选择赞助的活动/)
  await store.tap('周末户外寻宝')
  await store.tap(/选择奖励/)
  await store.tap(/日用 30 元抵扣券/)
  await store.top.getByPlaceholder('请输入投放红包总数量').fill('2')
  await choosePlace()
  await store.tap('位置打卡')
  await choosePlace()
  await store.top.getByRole('checkbox').click()
  await store.tap('提交')
  await store.page.getByRole('button', { name: '确定' }).click()
  await store.page.getByText('保存成功').waitFor()

  await player.open(`${treasure}/food-treasure-unt/index`, { code: '4403', title: '周末户外寻宝', type_id: 3 })
  // Tells a full box from an empty one. If box 1 is empty, the button stays away, the search goes
  // on and box 2 is tried, until the button shows.
  const signs = player.top.getByRole('button', { name: '点击打卡' })
  // Some of its boxes are empty.
  for (let box = 1; !(await signs.isVisible()); box += 1) {
    await player.tap('禾木生活馆的宝藏')
    await player.tap(`宝箱${box}`)
    // isVisible() answers at once, without waiting. This line waits for either outcome first;
    // otherwise a box that is still opening would count as empty.
    await signs.or(player.top.getByText('继续寻宝')).waitFor()
    if (!(await signs.isVisible())) await player.tap('继续寻宝')
  }
  await signs.click()
  // The password is shown in bold after its label. It is read before the next tap leads on to the
  // form that asks for it.
  const password = await player.top.getByText('宝藏口令为：').locator('b').textContent()
  await player.tap('去填写')
  await player.top.getByPlaceholder('请输入输入口令').fill(password!)
  await player.tap('开启宝藏')
  await player.top.getByText('任务全部完成').waitFor()
  await player.tap('开启宝藏')
  await player.top.getByText('恭喜您！获得店铺抵扣券一份！').waitFor()
  await player.tap('查看宝藏')
  await player.tap('待核销')
  // The address of the picture carries the text of the QR code as a parameter, so nothing has to
  // be scanned. The merchant's page below gets that text without its prefix.
  const picture = await player.top.getByAltText('核销二维码').getAttribute('src')

  await store.open(`${treasure}/scan-melt/index`, {
    code: new URL(picture!).searchParams.get('text')!.replace('bzhx:', ''),
  })
  await store.top.getByText('日用 30 元抵扣券').waitFor()
  await store.tap('确认核销')
  // The button tapped just before has a longer name that begins with the same word, so the match
  // has to be exact.
  await store.page.getByRole('button', { name: '确认', exact: true }).click()
  await store.page.getByText('核销成功').waitFor()
  await player.tap('关闭')
  // The player's side has to learn of it too: after the code is closed, the voucher is listed as
  // used.
  await player.top.locator('article', { hasText: '日用 30 元抵扣券' }).getByText('已使用').waitFor()
})

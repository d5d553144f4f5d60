/*
 * Plays the treasure game from start to finish against the sandbox, whose hunt records the tests
 * edit directly to set up shops, boxes and tasks. Most cases start from play(), which writes a
 * road for the buyer, opens the game and goes into the first shop; the last two build their own
 * state instead. The tests then tap through the page by its visible texts. Disturbances and device
 * answers are queued just before the step that uses them, so their order matters.
 */
import { expect, test } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { cardOf } from '#sandbox/content/hunt/paths'
import { hunt } from '#sandbox/content/hunt/records'
import { buyer, merchant, newcomer } from '#sandbox/world/people'
import { playNext } from '@/platform/device/played'
import { openPage, openPages } from '@/platform/pages'
import { forgetPlace, showPage } from '../../../../../../../tests/show-page'

const here = 'packages/save-money/views/pages/treasure/food-treasure-unt/index'

/** The game with two shops on its path. Two tasks lead to the first box of the first shop, nothing is in the others. */
async function play() {
  // Another page comes first because it brings up the sandbox, so its records can be changed
  // before the game loads them.
  const page = await showPage('packages/save-money/views/pages/mine/agreement', { type: 11 })
  const { placements, roads } = hunt(page.sandbox.world)
  const placement = placements.find(({ store }) => store === 1)!
  placement.tasks = [
    { task_name: '', task_tag: 'reach-store-card', task_addr: '景田北街 18 号', location: '114.04,22.55' },
    { task_name: '', task_tag: 'watch-video', video_url: '/sandbox/media/camping.mp4' },
  ]
  // Only box 901 points to a placement, and with it to the tasks and a prize. Box 902 has none, so
  // it opens at once and turns out empty.
  const boxes = [
    { id: 901, placement: placement.id, opened: false },
    { id: 902, opened: false },
  ]
  roads.push({
    player: buyer.user_code,
    activity: 1,
    current: [
      { id: 900, sponsor: merchant.user_code, store: 1, boxes },
      { id: 910, sponsor: newcomer.user_code, store: 0, boxes: [{ id: 911, opened: false }] },
    ],
    past: [],
  })
  await openPage(here, { code: '4403', title: '深圳美食寻宝季', type_id: 1 })
  await page.waitFor('禾木生活馆的宝藏')
  await page.tap('禾木生活馆的宝藏')
  await page.waitFor('开宝藏啦！')
  return page
}

test('a player goes on with the box whose tasks have begun, found from another shop, does them, and gets the prize, also over a bad net', async () => {
  const page = await play()
  await page.tap('宝箱1')
  await page.waitFor('到店扫描宝藏卡')
  await page.tap('关闭')
  // The other shop has a box 1 of its own, but with tasks already begun elsewhere, tapping it
  // offers to go on with those. What follows is therefore the card scan of the first shop's box.
  await page.tap(`${newcomer.nickname}的宝藏`)
  await page.waitFor('开宝藏啦！')
  await page.tap('宝箱1')
  await page.waitFor('继续完成')
  await page.tap('继续完成')
  await page.waitFor('扫一扫')

  // A code that isn't the shop's card is refused and leaves the task open, so the same button can
  // scan again.
  playNext('scan', { value: 'bzhx:1234' })
  await page.tap('扫一扫')
  await page.waitFor('请扫描正确的二维码')
  playNext('scan', { value: `宝藏卡 zelpo:${cardOf(merchant.user_code)}zelpo:9` })
  await page.tap('扫一扫')
  await page.waitFor('恭喜你，到店扫描成功！')
  // Each finished task shows a password that has to be typed back in. It is read from the page, as
  // the sandbox makes it up. The button differs: "提交任务" while another task remains, "开启宝藏" for the
  // last one.
  const finish = async (task: string, button: string) => {
    const password = /口令为：(\d+)/.exec(page.text())![1]!
    await page.tap('去填写')
    await page.waitFor(`${task}的口令`)
    await page.type(`${task}的口令`, password)
    await page.tap(button)
  }
  await finish('到店扫描宝藏卡', '提交任务')
  await page.waitFor('已完成')
  await page.tap('去观看')
  const video = page.view().querySelector('video')!
  expect(new URL(video.src).pathname).toBe('/sandbox/media/camping.mp4')
  disturbNext(page.sandbox.world, 'POST hunt/roadmap/obtainThePassword', { lost: true })
  // No film plays in the test, so its end is announced by hand; that is what makes the page ask
  // for the password. The answer gets lost, and "领取口令" asks again without the video being watched
  // twice.
  video.dispatchEvent(new Event('ended'))
  await page.waitFor('请求失败')
  await page.tap('领取口令')
  await page.waitFor('恭喜你，完成观看视频任务！')
  // The submission reaches the sandbox and only its answer is lost. The page still has to find out
  // that all tasks are done, and the same goes for the prize below.
  disturbNext(page.sandbox.world, 'POST hunt/roadmap/submitTask', { lost: true })
  await finish('观看视频', '开启宝藏')
  await page.waitFor('任务全部完成')
  disturbNext(page.sandbox.world, 'POST hunt/roadmap/extractTreasure', { lost: true })
  await page.tap('开启宝藏')
  await page.waitFor('恭喜您！获得实物奖励一份！')
  await page.tap('查看宝藏')
  await page.waitFor('我的宝藏')
  // Going to the prizes must take the game off the page stack, so that going back doesn't return
  // to a box already emptied.
  expect(openPages().map(({ route }) => route)).not.toContain(here)
})

test('a chest that somebody else has emptied is seen to be open, though no answer has told', async () => {
  const page = await play()
  const [placement] = hunt(page.sandbox.world).placements.filter(({ store }) => store === 1)
  // One task instead of two, set before the box is tapped, so a single password leads straight to
  // "开启宝藏".
  placement!.tasks = [{ task_name: '', task_tag: 'watch-video', video_url: '/sandbox/media/camping.mp4' }]
  await page.tap('宝箱1')
  await page.tap('去观看')
  page.view().querySelector('video')!.dispatchEvent(new Event('ended'))
  await page.waitFor('去填写')
  const password = /口令为：(\d+)/.exec(page.text())![1]!
  await page.tap('去填写')
  await page.type('观看视频的口令', password)
  await page.tap('开启宝藏')
  await page.waitFor('任务全部完成')
  // The stock runs out only after the tasks are done. With the answer lost as well, the page can
  // learn from the records alone that the box is open.
  placement!.left = 0
  disturbNext(page.sandbox.world, 'POST hunt/roadmap/extractTreasure', { lost: true })
  await page.tap('开启宝藏')
  await page.waitFor('宝箱1，已打开')
})

test('who gives a task up sees the boxes again, and a finished shop stays behind', async () => {
  const page = await play()
  await page.tap('宝箱1')
  await page.waitFor('到店扫描宝藏卡')
  await page.tap('关闭')
  await page.tap('禾木生活馆的宝藏')
  await page.waitFor('宝箱2')
  await page.tap('宝箱2')
  await page.waitFor('放弃任务')
  await page.tap('放弃任务')
  await page.waitFor('放弃成功')
  await page.tap('宝箱2')
  await page.waitFor('好可惜，什么都没有，再接再厉！')

  // The second box has just been opened by the tap. Marking the first one open in the records
  // completes the shop, which the page notices when the player goes on hunting.
  hunt(page.sandbox.world).roads[0]!.current[0]!.boxes[0]!.opened = true
  await page.tap('继续寻宝')
  await page.waitFor('禾木生活馆，已完成')
  await page.tap('禾木生活馆，已完成')
  await page.waitFor('已完成寻宝，去其他店铺看看吧')
})

test('who has found everything still sees the way behind them', async () => {
  const page = await showPage('packages/save-money/views/pages/mine/agreement', { type: 11 })
  const { placements, roads } = hunt(page.sandbox.world)
  for (const placement of placements) placement.left = 0
  const found = { id: 900, sponsor: merchant.user_code, store: 1, boxes: [{ id: 901, placement: 1, opened: true }] }
  // Nothing is left to hunt, so the shop stands among the past ones only. Its label below can come
  // from nowhere else.
  roads.push({ player: buyer.user_code, activity: 1, current: [], past: [found] })
  await openPage(here, { code: '4403', title: '深圳美食寻宝季', type_id: 1 })
  await page.waitFor('附近的宝藏都找完啦，过些时候再来看看')
  await page.waitFor('禾木生活馆，已完成')
})

test("how many treasures there are shows also to players who can't be found", async () => {
  const page = await showPage('packages/save-money/views/pages/mine/agreement', { type: 11 })
  await forgetPlace()
  // The remembered place is dropped first and the next attempt to locate is refused, so the page
  // has no position from either source.
  playNext('locate', 'refused')
  await openPage(here, { code: '4403', title: '深圳美食寻宝季', type_id: 1 })
  await page.waitFor('99+')
})

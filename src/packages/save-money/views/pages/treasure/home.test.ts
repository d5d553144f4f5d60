/*
 * Walks through the hunt's home page as different users: finding the city, signing up for
 * activities and competitions, and looking at other cities. Each test starts with open(), which
 * queues a position for the device before the page asks for one. Several cases disturb the answer
 * to a sign-up, to see that the page still ends up showing what the sandbox has recorded.
 */
import { expect, test } from 'vitest'
import { callLog, disturbNext } from '#sandbox/core/controls'
import { loginAs } from '@/app/dev-tools'
import { goBack, openPage } from '@/platform/pages'
import { playNext } from '@/platform/device/played'
import { showPage } from '../../../../../../tests/show-page'

const home = 'packages/save-money/views/pages/treasure/index'

async function open(as?: string) {
  const page = await showPage('packages/save-money/views/pages/mine/agreement', { type: 11 }, { as })
  // The position lies in Shenzhen, so that city's activities come up first and any other city has
  // to be tapped.
  playNext('locate', { value: { longitude: 114.0596, latitude: 22.5431 } })
  await openPage(home)
  return page
}

test('once it is known where its user is, the page asks once for what is on', async () => {
  const page = await open()
  await page.waitFor('广州市')
  await page.waitFor('景田街坊寻宝赛')
  // The whole log is compared, so a second request for the same list, such as one sent before the
  // city is known, would fail the test. Sorting leaves open which of the two goes first.
  const asked = callLog(page.sandbox.world).map(({ operation }) => operation)
  expect(asked.filter((one) => /^GET hunt\/activity/.test(one)).sort()).toEqual([
    'GET hunt/activity/city',
    'GET hunt/activity/homepage',
  ])
})

test('players sign up for an activity and go on into its hunt', async () => {
  const page = await open()
  await page.waitFor('周末户外寻宝')
  await page.tap('去报名')
  await page.waitFor('恭喜您！报名成功！')
  await page.tap('去比赛')
  await expect.poll(() => page.view().dataset.route).toContain('food-treasure-unt')
})

test('who has signed up without hearing of it can begin all the same, in whatever city', async () => {
  const page = await open()
  await page.waitFor('广州市')
  await page.tap('广州市')
  await page.waitFor('羊城早茶寻宝')
  const begun = () =>
    [...page.view().querySelectorAll('button')].filter(({ textContent }) => textContent === '去寻宝').length
  // Other activities may offer "去寻宝" already, so what counts is one button more than before, not
  // that there is one.
  const before = begun()
  disturbNext(page.sandbox.world, 'POST hunt/apply/activity', { lost: true })
  await page.tap('去报名')
  await expect.poll(begun).toBe(before + 1)
  // The refresh after the lost answer must stay in the chosen city and not fall back to the user's
  // own.
  expect(page.text()).toContain('羊城早茶寻宝')
})

test('what can be done with a competition depends on how far it is, and on the group', async () => {
  const page = await open()
  await page.waitFor('深圳美食寻宝季比赛')
  await page.tap('禾木杯美食寻宝赛')
  await page.waitFor('比赛已结束')
  // It runs, but the user's group lacks players.
  await page.tap('景田街坊寻宝赛')
  await page.waitFor('您报名的5人赛，因参与人数不够，不能进行比赛，请等待')
  await page.tap('向日葵寻宝赛')
  await page.waitFor('已满员')
  await page.tap('点击报名')
  await page.waitFor('恭喜您！报名成功！')
})

test('a guest who logs in to sign up sees what they have signed up for already', async () => {
  const page = await open('guest')
  await page.waitFor('景田街坊寻宝赛')
  await page.tap('景田街坊寻宝赛')
  await page.waitFor('点击报名')
  await page.tap('点击报名')
  await expect.poll(() => page.view().dataset.route).toContain('mine/login')
  await loginAs('buyer')
  // Coming back from the login has to load the competition anew: the guest's view offered a
  // sign-up, while the buyer is registered already.
  await goBack()
  await page.waitFor('去比赛')
})

test('a sign-up that is answered late is told by its name, while another competition is looked at', async () => {
  const page = await open()
  await page.waitFor('向日葵寻宝赛')
  await page.tap('向日葵寻宝赛')
  await page.waitFor('点击报名')
  // The answer is held back long enough to close this competition and open another. Hence the
  // message has to name the one it belongs to.
  disturbNext(page.sandbox.world, 'POST hunt/apply/game', { late: 400 })
  await page.tap('点击报名')
  await page.tap('关闭')
  await page.tap('日出登顶寻宝赛')
  await page.waitFor('“向日葵寻宝赛”报名成功')
})

test('another city is a tap away, and one that is still to come takes registrations', async () => {
  const page = await open()
  await page.waitFor('广州市')
  await page.tap('广州市')
  await page.waitFor('羊城早茶寻宝')
  await page.tap('即将开启活动')
  await page.waitFor('杭州市')
  await page.tap('杭州市')
  await page.waitFor('西湖茶香寻宝')
  await page.tap('点击报名')
  await page.waitFor('比赛还未开始，请耐心等待并关注系统消息通知！')
})

import { expect, test, vi } from 'vitest'
import { playNext } from '@/platform/device/played'
import { topPage } from '@/platform/pages'
import { disturbNext } from '#sandbox/core/controls'
import { showPage } from '../../../../../tests/show-page'

const mine = 'packages/pexi/views/pages/mine'

test('the arrow climbs back through the categories before it leaves', async () => {
  const { tap, waitFor, text } = await showPage(`${mine}/material`)
  await waitFor('节日活动')
  await tap('节日活动')
  await waitFor('中秋')
  await tap('中秋')
  await waitFor('中秋海报')
  await tap('返回')
  await waitFor('春节')
  await tap('返回')
  await waitFor('品牌介绍')
  expect(text()).toContain('宣发素材')
  await tap('返回')
  await vi.waitFor(() => expect(topPage()!.route).not.toBe(`${mine}/material`))
})

test('a file is reported as saved once it is, and can be tried again when not', async () => {
  const { view, waitFor } = await showPage(`${mine}/material3`, { id: 12, title: '邀请好友有礼' })
  await waitFor('朋友圈文案九则.txt')
  const [picture, , text] = [...view().querySelectorAll<HTMLElement>('.load')]
  playNext('saveToAlbum', 'refused')
  picture!.click()
  await waitFor('下载失败')
  playNext('saveToAlbum', 'done')
  picture!.click()
  await waitFor('下载成功')
  await waitFor('下载完成')
  playNext('keepFile', { value: 'files/文案.txt' })
  text!.click()
  await waitFor('文件地址:files/文案.txt')
})

test('what is no picture and no video for the album keeps its ending under its caption: phones open it by that', async () => {
  const { sandbox, view, tap, waitFor } = await showPage('packages/save-money/views/pages/mine/assist')
  await tap('素材中心')
  const clip = { url: '/sandbox/media/noodles.mp3', title: '早起的人有金币' }
  const data = { items: [clip], pageInfo: { total: 1, totalPage: 1 } }
  disturbNext(sandbox.world, 'GET help/material', { reply: { code: 200, message: '', data } })
  await tap('视频')
  await waitFor('早起的人有金币')
  view().querySelector<HTMLElement>('.load')!.click()
  await waitFor('文件地址:/files/早起的人有金币.mp3')
})

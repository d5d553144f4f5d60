// Web pages on a phone, where they have a view of their own above the app.
import { phone } from '../../../../../tests/phone'
import { expect, test, vi } from 'vitest'
import { loginAs } from '@/app/dev-tools'
import { openPartnerPage } from '@/infrastructure/utils/links'
import { emit } from '@/platform/events'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialog, dialogs, toast } from '@/platform/ui'
import { useMineStore } from '@/store/modules/mine'
import { showPage } from '../../../../../tests/show-page'

const home = 'packages/pexi/views/pages/home/revision-index'

async function openCashier() {
  const shown = await showPage(home)
  await openPartnerPage('https://cashier.example/付款/{4}', '收银台')
  expect(await phone.waitForCall('InAppBrowser.openWebView')).toMatchObject({
    url: 'https://cashier.example/%E4%BB%98%E6%AC%BE/%7B4%7D',
    title: '收银台',
  })
  return shown
}

test('a web page stays open whatever part of it fails, and says what the app has to say', async () => {
  await openCashier()
  phone.happen('InAppBrowser.pageLoadError')
  await phone.waitForCall('CapacitorHttp.request')
  phone.happen('InAppBrowser.browserPageLoaded', { id: 'view' })
  phone.answer('CapacitorHttp.request', () => {
    throw new Error('no network')
  })
  phone.happen('InAppBrowser.pageLoadError')
  toast('网络已断开')
  expect(await phone.waitForCall('InAppBrowser.executeScript')).toMatchObject({
    code: expect.stringContaining('"网络已断开"'),
  })
  void dialog({ content: '继续支付？' })
  await phone.waitForCall('InAppBrowser.hide')
  dialogs[0]!.answer(true)
  await phone.waitForCall('InAppBrowser.show')
  expect(phone.asked('InAppBrowser.close')).toEqual([])
})

test('a window that the page has opened ends by itself, says nothing for the page, and goes with it', async () => {
  await openCashier()
  phone.happen('InAppBrowser.popupWindowOpened', { id: 'terms' })
  phone.happen('InAppBrowser.urlChangeEvent', { id: 'terms', url: 'https://bank.example/terms' })
  void dialog({ content: '继续支付？' })
  expect(await phone.waitForCall('InAppBrowser.hide')).toEqual({ id: 'view' })
  dialogs[0]!.answer(true)
  phone.happen('InAppBrowser.closeEvent', { id: 'terms' })
  expect(topPage()!.query.title).toBe('收银台')

  phone.happen('InAppBrowser.popupWindowOpened', { id: 'code' })
  phone.happen('InAppBrowser.messageFromWebview', { id: 'code', data: [{ action: 'close' }] })
  expect(topPage()!.query.title).toBe('收银台')
  phone.happen('InAppBrowser.messageFromWebview', { id: 'view', data: [{ action: 'close' }] })
  await vi.waitFor(() =>
    expect(phone.asked('InAppBrowser.close').slice(-2)).toMatchObject([{ id: 'code' }, { id: 'view' }]),
  )
})

test('a web page outlives the late farewell of the one before', async () => {
  await openCashier()
  phone.happen('InAppBrowser.closeEvent', { id: 'earlier' })
  phone.happen('InAppBrowser.messageFromWebview', { id: 'view', data: [{ action: 'close' }] })
  await vi.waitFor(() => expect(phone.asked('InAppBrowser.close').at(-1)).toEqual({ id: 'view' }))
})

test('a site out of reach gives way to the app, which says so', async () => {
  const { waitFor } = await openCashier()
  phone.answer('CapacitorHttp.request', () => {
    throw new Error('no network')
  })
  const closed = phone.asked('InAppBrowser.close').length
  phone.happen('InAppBrowser.pageLoadError')
  await waitFor('网页打不开，请检查网络')
  expect(phone.asked('InAppBrowser.close')).toHaveLength(closed + 1)
  expect(topPage()!.query.title).toBe('收银台')
})

test('partners take nobody for the user before, and still know who comes back after a lost session', async () => {
  await showPage(home)
  await phone.waitForCall('InAppBrowser.clearAllCookies')
  const forgotten = phone.asked('InAppBrowser.clearAllCookies').length
  emit('session-lost')
  await loginAs('buyer')
  expect(phone.asked('InAppBrowser.clearAllCookies')).toHaveLength(forgotten)
  emit('session-lost')
  await loginAs('merchant')
  await vi.waitFor(() => expect(phone.asked('InAppBrowser.clearAllCookies')).toHaveLength(forgotten + 1))
  await useMineStore().logoutApi({ middle_token: storage.get('middle_token')! })
  await vi.waitFor(() => expect(phone.asked('InAppBrowser.clearAllCookies')).toHaveLength(forgotten + 2))
})

test('a picture that a web page offers is fetched by the phone itself, and only the album keeps it', async () => {
  await openCashier()
  phone.happen('InAppBrowser.urlChangeEvent', { id: 'view', url: 'https://www.cashier.example/code' })
  phone.happen('InAppBrowser.messageFromWebview', { id: 'view', data: [{ url: 'https://cdn.example/code.png' }] })
  expect(await phone.waitForCall('Filesystem.downloadFile')).toMatchObject({ url: 'https://cdn.example/code.png' })
  expect(await phone.waitForCall('InAppBrowser.executeScript')).toMatchObject({
    code: expect.stringContaining('"图片已保存"'),
  })
  const [written] = phone.asked('Filesystem.writeFile')
  expect(phone.asked('Media.savePhoto')).toEqual([
    { path: expect.stringContaining(written!.path as string), albumIdentifier: 'ours' },
  ])
  await vi.waitFor(() => expect(phone.files.size).toBe(0))
})

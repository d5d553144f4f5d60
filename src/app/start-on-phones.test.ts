import { phone } from '../../tests/phone'
import { expect, test, vi } from 'vitest'
import { pickImages } from '@/platform/device/media'
import { askPermission } from '@/platform/device/permissions'
import { system } from '@/platform/device/system'
import { dialogs } from '@/platform/ui'
import { showPage } from '../../tests/show-page'
import { loginAs } from './dev-tools'
import { entryPage } from './page-table'
import { takeStartSteps } from './start-steps'

test('at its first start an iPhone asks for one thing at a time, and for notifications after the login', async () => {
  system.name = 'ios'
  const { allowed, questions } = phone.user
  allowed.microphone = allowed.location = allowed.notifications = 'prompt'
  await showPage(entryPage, {}, { as: 'guest' })
  takeStartSteps()
  await vi.waitFor(() => expect(questions).toEqual(['microphone', 'location']))
  await loginAs('buyer')
  await vi.waitFor(() => expect(questions).toEqual(['microphone', 'location', 'notifications']))
})

test('whoever has said no is asked again when they need it, and not at each start', async () => {
  const { allowed, questions } = phone.user
  allowed.microphone = allowed.location = 'prompt-with-rationale'
  await showPage(entryPage, {}, { as: 'guest' })
  takeStartSteps()
  await phone.waitForCall('Geolocation.checkPermissions')
  await phone.waitForCall('VoiceRecorder.checkPermissions')
  expect(await askPermission('location')).toBe(1)
  expect(questions).toEqual(['location'])
})

test('whoever comes back to the app finds no number on its icon any more', async () => {
  await showPage(entryPage)
  takeStartSteps()
  await phone.waitForCall('Badge.set')
  const before = phone.asked('Badge.set').length
  await phone.leave()
  phone.comeBack()
  await vi.waitFor(() => expect(phone.asked('Badge.set').length).toBeGreaterThan(before))
})

test('whose photo was lost because the camera took all the memory learns another way', async () => {
  const { sandbox } = await showPage(entryPage)
  void pickImages({ source: 'camera' })
  await vi.waitFor(() => expect(document.querySelector('input[capture]')).toBeTruthy())
  await showPage(entryPage, {}, { sandbox })
  takeStartSteps()
  await vi.waitFor(() => expect(dialogs.map(({ content }) => content)).toEqual([expect.stringContaining('从相册选择')]))
})

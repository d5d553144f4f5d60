/*
 * Has a store's clerk hand over a prize while the answer to the request is lost.
 */
import { expect, test } from 'vitest'
import { disturbNext } from '#sandbox/core/controls'
import { originOf } from '#sandbox/content/hunt/prizes'
import { hunt } from '#sandbox/content/hunt/records'
import { storeBy } from '#sandbox/trade/records'
import { newcomer } from '#sandbox/world/people'
import { openPage } from '@/platform/pages'
import { showPage } from '../../../../../../../tests/show-page'

test('a clerk whose answer gets lost reads that the prize is handed over', async () => {
  const page = await showPage('packages/save-money/views/pages/mine/agreement', { type: 11 }, { as: 'newcomer' })
  const { world } = page.sandbox
  // The prize must come from a store, as the clerk is added to that store's staff, and must not
  // have been handed over yet.
  const prize = hunt(world).finds.find((find) => !find.redeemed && originOf(world, find).store)!
  storeBy(world, originOf(world, prize).store).staff.push({ person: newcomer.user_code, rights: [] })
  await openPage('packages/save-money/views/pages/treasure/scan-melt/index', { code: prize.code })
  await page.waitFor('获奖用户：')
  disturbNext(world, 'POST hunt/treasure/chargeOff', { lost: true })
  await page.tap('确认核销')
  await page.tap('确认')
  // First the sandbox has to have recorded the handover; then the page must report it, though no
  // answer told it so.
  await expect.poll(() => prize.redeemed).toBeDefined()
  await page.waitFor('核销成功')
})

/*
 * Feeds copied share texts to the mall store and watches what the mounted popup does with them.
 * copyPwd tells the outcome: null once the goods are shown, still the text when the popup passes
 * it over.
 */
import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { getShareCommandApi } from '@/api/mall/products'
import { topPage } from '@/platform/pages'
import { wait } from '@/platform/wait'
import { useMallAppStore } from '@/store/modules/mall-app'
import { goodsNamed } from '#sandbox/world/goods'
import { showPart } from '../../../../../tests/show-part'
import ShareCodePopup from './share-code-popup.vue'

const boots = goodsNamed('防滑登山鞋')

test("a friend's goods are shown once, and never one's own", async () => {
  const { waitFor, tap } = await showPart(() => h(ShareCodePopup))
  const mall = useMallAppStore()
  const { data } = await getShareCommandApi({ id: boots, product_type: 0 })
  // The digits before "-0-" tell who shares, so swapping them makes a text one's own or a
  // friend's.
  const own = data.str.replace(/\d+(-0-\d+)/, `${mall.uid}$1`)
  const friends = data.str.replace(/\d+(-0-\d+)/, '4$1')

  mall.PARSE_PWD(own)
  // Nothing visible marks a text that is passed over, so the popup just gets time to react.
  await wait(50)
  expect(mall.copyPwd).toBe(own)
  mall.PARSE_PWD(friends)
  await waitFor('查看详情')
  expect(mall.copyPwd).toBeNull()
  await tap('查看详情')
  await vi.waitFor(() => expect(topPage()?.query).toEqual({ id: String(boots) }))

  mall.PARSE_PWD(friends)
  await wait(50)
  expect(mall.copyPwd).toBe(friends)
})

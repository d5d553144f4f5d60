// What becomes of a cut picture, on the three pages that cut one. The cutting itself is tested in a browser, see e2e/cropping.test.ts.
import { beforeEach, expect, test, vi } from 'vitest'
import type { CropResult } from '@/app/events'
import { entryPage } from '@/app/page-table'
import { playNext } from '@/platform/device/played'
import { on } from '@/platform/events'
import { goBack, openPage, topPage } from '@/platform/pages'
import { holdsTaps, notice } from '@/platform/ui'
import { useGroupStore } from '@/store/modules/group'
import { useMainStore } from '@/store/modules/main'
import { useTerritoryStore } from '@/store/modules/territory'
import { groups } from '#sandbox/content/chats/groups'
import { territoryAt } from '#sandbox/content/earning/territories'
import { disturbNext } from '#sandbox/core/controls'
import type { World } from '#sandbox/core/world'
import { accounts } from '#sandbox/world/people'
import { showPage } from '../../../../tests/show-page'

const picture = '/sandbox/pictures/faces/panda.svg'
const stored = expect.stringMatching(/\/sandbox\/uploads\/.*\.png$/)
const crop = 'packages/mall/views/pages/product/addGoods/crop'
const cropper = 'packages/pexi/views/pages/image-cropper/index'

const buyerOf = (world: World) => accounts(world)[0]!

beforeEach(() => {
  notice.text = ''
  // The parts of a browser that draw.
  const pen = { translate() {}, rotate() {}, scale() {}, drawImage() {} }
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation((done) =>
    done(new Blob(['png'], { type: 'image/png' })),
  )
  HTMLImageElement.prototype.decode = async () => {}
})

/** Who hears what, and which page is on top then. */
function hear() {
  const heard: [CropResult | 'fail', top: string][] = []
  on('crop-success', (result) => heard.push([result, topPage()!.route]))
  on('crop-fail', () => heard.push(['fail', topPage()!.route]))
  return heard
}

test('the opener hears of the picture when its own page shows again', async () => {
  const { tap, waitFor } = await showPage(crop, { key: 'add_good', localimg: picture })
  const heard = hear()
  await waitFor('上传')
  await tap('上传')
  await vi.waitFor(() => expect(heard).toEqual([[{ key: 'add_good', parameter: '', valData: stored }, entryPage]]))
})

test('a picture that could not be stored can be sent again', async () => {
  const { tap, waitFor, sandbox } = await showPage(crop, { key: 'add_good', localimg: picture })
  const heard = hear()
  disturbNext(sandbox.world, 'POST upload/image/field', { reply: { status: 200, message: 'ok', data: null } })
  await waitFor('上传')
  await tap('上传')
  await waitFor('数据格式不正确，请重试')
  expect(heard).toEqual([['fail', crop]])
  await tap('上传')
  await vi.waitFor(() => expect(heard).toHaveLength(2))
})

test('the page with the present picture leaves going back to its opener', async () => {
  const { tap, waitFor } = await showPage(`${crop}-v2`, {
    key: 'group_info',
    type: 'common',
    title: '群头像',
    localimg: picture,
  })
  const heard = hear()
  await waitFor('群头像')
  playNext('pickImages', { value: [new File(['jpg'], 'me.jpg', { type: 'image/jpeg' })] })
  await tap('更换图片')
  await waitFor('上传')
  await tap('上传')
  const result = {
    key: 'group_info',
    parameter: 'common',
    valData: stored,
    image_url: stored,
    isBack: true,
    close: expect.any(Function) as () => Promise<void>,
  }
  await vi.waitFor(() => expect(heard).toEqual([[result, `${crop}-v2`]]))
})

test('a picture that is still being saved closes no page that its user has gone on to', async () => {
  const profile = 'packages/pexi/views/pages/personal-data'
  const { tap, waitFor, sandbox } = await showPage(`${profile}/index`)
  await waitFor('头像')
  await tap('头像')
  await waitFor('更换图片')
  playNext('pickImages', { value: [new File(['jpg'], 'me.jpg', { type: 'image/jpeg' })] })
  await tap('更换图片')
  await waitFor('上传')
  disturbNext(sandbox.world, 'POST user/editBaseInfo', { delay: 500 })
  await tap('上传')
  await vi.waitFor(() => expect(holdsTaps(topPage()!)).toBe(true))
  await goBack()
  await openPage(`${profile}/edit`, { name: 'nickname' })
  await waitFor('保存成功')
  expect(topPage()!.route).toBe(`${profile}/edit`)
})

test.each<[string, string, (world: World) => unknown]>([
  ['avatar', '保存成功', (world) => buyerOf(world).avatar],
  ['bg_img', '保存成功', (world) => buyerOf(world).bg_img],
  ['announcement', '设置成功', (world) => territoryAt(world, '440309').board],
  ['group-avatar', '修改成功', (world) => groups(world)[1]!.avatar],
  ['common', '', () => useMainStore().cropper_data.result_src],
])('the cropper page puts a picture for "%s" where it belongs', async (type, told, placeOf) => {
  const { tap, waitFor, sandbox } = await showPage(cropper, { type, url: picture })
  useTerritoryStore().announcement_info.area_code = '440309'
  useGroupStore().current_group_id = 2
  groups(sandbox.world)[1]!.members.find(({ user_code }) => user_code === buyerOf(sandbox.world).user_code)!.role = 2
  await waitFor('上传')
  await tap('上传')
  await vi.waitFor(() => expect(topPage()!.route).toBe(entryPage))
  expect(placeOf(sandbox.world)).toEqual(stored)
  expect(notice.text).toBe(told)
})

test('a group that refuses its new picture is left all the same', async () => {
  const { tap, waitFor } = await showPage(cropper, { type: 'group-bg', url: picture })
  useGroupStore().current_group_id = 1
  await waitFor('上传')
  await tap('上传')
  await waitFor('修改失败')
  await vi.waitFor(() => expect(topPage()!.route).toBe(entryPage))
})

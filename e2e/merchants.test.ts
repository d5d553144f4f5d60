// How somebody comes to have a store.
import { test } from 'vitest'
import { photo, takePhone } from './app'
import { newestCode, solveCaptcha } from './sms'

// Carries an application for a store from one phone to another and back. Both phones stay open
// side by side: the salesman's page yields the invitation code, the newcomer sends it with the
// form, and the salesman then finds the application by the store's name and submits his decision.
// After that the newcomer can open the back office, which asks for more details before it lets
// goods be managed.
test('a newcomer applies for a store, a salesman lets it in, and its back office opens', async () => {
  const newcomer = await takePhone({ as: 'newcomer' })
  const salesman = await takePhone({ as: 'salesman' })
  const { page, top, open, tap, hears } = newcomer
  const type = (placeholder: string, text: string) => top.getByPlaceholder(placeholder).fill(text)
  async function upload(place: string) {
    await newcomer.pick(place, photo())
    await top.getByRole('button', { name: `查看${place}` }).waitFor()
  }

  await salesman.open('packages/mall/views/pages/users/salesman/index')
  const code = await salesman.page
    .getByRole('button', { name: /^商户邀请码/ })
    .locator('b')
    .textContent()

  await open('packages/mall/views/pages/store/settled/index')
  await tap('立即入驻')
  await type('请输入门店名称', '柚子的糖水铺')
  await type('选填', code!)
  await tap('商户分类 请选择商户分类')
  await tap('本地美食')
  await tap('专营店')
  for (const place of ['营业执照', '店铺门头照', '身份证人像照', '身份证国徽照']) await upload(place)
  await tap('门店地址 请选择省市')
  await page.getByText('广东省', { exact: true }).click()
  await page.getByText('深圳市', { exact: true }).click()
  await type('请输入门店详细地址', '福田区水围二街 18 号')
  await type('请输入联系人电话', '13800000003')
  // The first attempt has no code yet and must be held back with a hint; the form keeps what was
  // typed for the second.
  await tap('提交审核申请')
  await top.getByText('请填写验证码').waitFor()

  await top.getByRole('checkbox').click()
  await tap('获取验证码')
  await solveCaptcha(page)
  await hears('验证码已发送')
  // Read after the notice that the code was sent; earlier there might be none, or an older one.
  await type('请输入验证码', await newestCode('13800000003'))
  await tap('提交审核申请')
  await top.getByText('恭喜，您的资料提交成功！').waitFor()

  await open('packages/mall/views/pages/store/applicationRecord/index')
  await top.getByText('待审核').waitFor()

  await salesman.page.getByRole('tab', { name: /^待审核/ }).click()
  await salesman.tap('柚子的糖水铺')
  await salesman.page.getByText('福田区水围二街 18 号').waitFor()
  await salesman.tap('提交')
  await salesman.page.getByText('提交成功！').waitFor()
  await salesman.page.getByRole('tab', { name: /^已入驻/ }).click()
  await salesman.top.getByRole('button', { name: '柚子的糖水铺' }).waitFor()

  await tap('返回')
  await open('packages/mall/views/pages/admin/business/index', { is_sys: 0 })
  await top.getByText('柚子的糖水铺').waitFor()
  await tap(/^商品管理/)
  await hears('请先完善店铺信息，再管理商品')
  await top.getByText('店铺资质（最多1张）').waitFor()
})

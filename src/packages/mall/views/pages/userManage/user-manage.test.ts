import { expect, test, vi } from 'vitest'
import { showPage } from '../../../../../../tests/show-page'

test('a merchant makes a customer an agent for a city, and no longer', async () => {
  const { tap, waitFor, view } = await showPage(
    'packages/mall/views/pages/userManage/setProxy/index',
    { mer_id: 1, uid: 50_001, nickname: '林一舟' },
    { as: 'merchant' },
  )
  await waitFor('广东省深圳市福田区')
  await tap('市级代理')
  await tap('请选择省')
  await waitFor('湖南省')
  await tap('湖南省')
  await tap('保存')
  await waitFor('请选择市')
  await tap('请选择市')
  await waitFor('长沙市')
  await tap('长沙市')
  await tap('保存')
  await waitFor('湖南省长沙市')
  await tap('取消湖南省长沙市代理')
  await tap('确定')
  await waitFor('取消成功')
  await vi.waitFor(() => expect(view().querySelector('[aria-label=取消湖南省长沙市代理]')).toBeNull())
})

test('a merchant sees all agents of the store and dismisses one', async () => {
  const { tap, waitFor, view } = await showPage(
    'packages/mall/views/pages/userManage/index',
    { mer_id: 1, uid: 50_002, authorization: 1 },
    { as: 'merchant' },
  )
  await tap('店铺代理配置')
  const rows = () => [...view().querySelectorAll('tbody tr')]
  await vi.waitFor(() => expect(rows()).toHaveLength(4))
  rows()[1]!.querySelector('button')!.click()
  await waitFor('是否取消代理?')
  await tap('确定')
  await waitFor('取消成功')
  await vi.waitFor(() => expect(rows()).toHaveLength(3))
})

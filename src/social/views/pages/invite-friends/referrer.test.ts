import { expect, test } from 'vitest'
import { inviters } from '#sandbox/world/inviters'
import { showPage } from '../../../../../tests/show-page'

test('a referrer can be named once, and not by blanks or by the own code', async () => {
  const { sandbox, tap, type, waitFor, text } = await showPage(
    'packages/pexi/views/pages/invite-friends/index',
    {},
    { as: 'newcomer' },
  )
  await waitFor('设置推荐人')
  await tap('设置推荐人')
  const enter = async (code: string, answer: string) => {
    await type('请输入推荐人邀请码', code)
    await tap('确定')
    await waitFor(answer)
  }
  await enter('  ', '请输入推荐人邀请码')
  await enter('A10003', '不能填写自己的邀请码')
  await enter('A10001', '林一舟')
  expect(text()).not.toContain('我的推荐人：无')
  expect(inviters(sandbox.world).get('A10003')).toBe('A10001')
})

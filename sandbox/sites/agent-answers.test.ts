import { expect, test } from 'vitest'
import { createSandbox } from '#sandbox/index'
import { answerOf } from './agent-answers'

test.each([
  ['我想买鞋', '找到3款', '防滑登山鞋', '双排溜冰鞋', '手工德比鞋'],
  ['想买一双爬山穿的鞋，42码，300块以内', '300元以内的没有，最便宜的是这款', '防滑登山鞋'],
  ['想买个行李箱', '商城里没有找到'],
  ['附近哪家花店好', '找到了', '朵朵花店'],
  ['附近哪里能修车', '找到了', '风车单车行'],
  ['附近哪里可以修鞋', '找到了', '老周皮具'],
  ['附近哪里有洗衣液', '找到了', '禾木生活馆'],
  ['附近的洗衣店', '找到了', '晚安家纺'],
  ['附近哪里可以剪头发', '附近的商家里没有找到'],
  ['想修手机', '找到1款', '修手机'],
  ['番茄炒蛋怎么做', '番茄两个切块'],
  ['金币怎么赚', '金币怎么得到？'],
  ['在哪里发布一个悬赏任务？', '进入任务大厅'],
  ['福田区，50元以内', '答不上来'],
  ['送同事的礼物，50元以内', '找到3款', '风信子', '线装笔记本', '黄铜书签'],
  ['五岁的孩子下雨天上学，有什么挡雨的推荐？预算50元', '找到1款', '自动折叠伞'],
])('the assistant is asked: %s', (question, words, ...names) => {
  const answer = answerOf(createSandbox().world, question)
  expect(answer.map(({ content }) => (typeof content === 'string' ? content : '')).join('')).toContain(words)
  const found = answer.flatMap(({ content }) =>
    Array.isArray(content) ? (content as { name?: string; store_name?: string }[]) : [],
  )
  expect(found.map(({ name, store_name = name }) => store_name!.split(' ')[0])).toEqual(names)
})

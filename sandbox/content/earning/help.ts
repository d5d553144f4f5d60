// The earning area's manual: questions with their answers, material to pass on, and whom to ask.
import type { HelpMaterial, taskCenterApi } from '@/api/earning/task-center'
import { answer, operations, paged } from '../../core/server'
import { personBy } from '../../world/people'
import { codePicture, media, picture } from '../../world/pictures'
import { exchangeFee } from '../../trade/coupon-market'
import { leastWithdrawal, withdrawalFee } from '../../trade/withdrawals'
import { inviters } from '../../world/inviters'
import { invitationCoins } from './coins'
import { commission } from './tasks/life'

/** The assistant answers from it, too. */
export const manual: [question: string, answer: string][] = [
  [
    '怎么赚钱？',
    '在任务页上方点“赚钱”，挑一个悬赏任务，按步骤做完，交上截图，审核通过就有赏金。地图上还有红包和宝箱。路过的店可以做拍店任务：点首页右上角的“+”，在“自定义入口”里添上“拍店任务”，首页就有它的入口。',
  ],
  [
    '金币怎么得到？',
    '每天签到、看视频、点赞、评论和发布都有金币，第一次填完个人资料另有 20 金币。完成后自动到账，在“我的金币”里能看到最近七天的每一笔。',
  ],
  ['金币有什么用？', '打开一个红包要 10 金币，也可以用来打赏红包主。会员还能参加金币抽奖。金币不能提现，也不能转让。'],
  [
    '余额、兑换券和米粒有什么不同？',
    '余额是悬赏任务的赏金和退款，可以在商城付款。兑换券来自红包、抽奖和拍店任务，可以兑成米粒。米粒可以提现。三样都在“我的—我的钱包”里。',
  ],
  [
    '赚到的钱、余额和米粒怎么提现？',
    `能提现的是米粒，每次至少 ${leastWithdrawal}，手续费 ${withdrawalFee}%，总数不超过你在商城消费的九成。悬赏任务的赏金进入余额，不能提现，可以在商城花。`,
  ],
  [
    '兑换券怎么变成米粒？',
    `在“我的钱包”点“兑换”，按当天的比例兑出，手续费 ${exchangeFee}%。能兑多少看信用额度：商城订单完成后三十天，额度会增加。`,
  ],
  [
    '在哪里发布悬赏任务？',
    '在任务页上方点“赚钱”，再点地图上的金币，把下面的任务卡片划到最后，点“更多”进入任务大厅。大厅上方就是“发布任务”，付清赏金，通过审核后就上线。',
  ],
  ['悬赏任务多久到账？', '提交后由发布人审核，最长 24 小时。审核通过，赏金马上进入余额。'],
  [
    '为什么我的任务没有通过？',
    '多半是截图不完整或看不清。打开“我的任务”，被退回的任务会写明原因，改好后可以再次提交。',
  ],
  [
    '红包打不开、领不到怎么办？',
    '先看看金币够不够：打开一个要 10 金币。有的红包只发给附近的人或指定身份的用户，领完也会消失。点地图上的“刷新”，看看周围新的红包。',
  ],
  ['领主有什么好处？', '每个来看这块领地的人，都会看到你的头像和公告。你可以用会员价发红包，也可以把领地加价卖出去。'],
  [
    '怎么邀请好友？',
    `在“签到任务”页点右上角的分享，把链接或海报发给朋友。朋友注册时填上你的邀请码，完成实名后，你们各得 ${invitationCoins} 金币。`,
  ],
  [
    '和好友一起做任务，佣金怎么算？',
    `受你邀请注册的好友每完成一个悬赏任务，你都得到赏金的 ${commission}%，由平台另付，马上进入余额。`,
  ],
]

/**
 * Each row is a picture's name, an ASCII colon and the caption. The colon may occur only once,
 * since materials splits on it and keeps just the first two parts: 'crown:会员更划算' becomes
 * posters/crown.svg with 会员更划算 as its text.
 */
const pictures = [
  'wrapped-gift:一起来玩吧',
  'money-bag:边逛边赚',
  'red-envelope:附近有红包',
  'world-map:藏着宝箱的地图',
  'bullseye:动动手指赚零花',
  'crown:会员更划算',
]
/**
 * Keyed by the type that the app asks for: 1 posters, 2 video clips, 3 bare texts, which have no
 * url. It is built once, when the module loads, so nothing in it can depend on the world or on who
 * asks.
 */
const materials: Record<string, HelpMaterial[]> = {
  1: pictures.map((row) => {
    const [thing, text] = row.split(':')
    // The caption serves twice: as the title and in the picture's query, where URLSearchParams
    // encodes the Chinese characters.
    return {
      url: picture(`posters/${thing}.svg?${new URLSearchParams({ text: text!, note: 'Quvaro' })}`),
      title: text!,
    }
  }),
  2: [
    ['sunrise-over-mountains', '早起的人有金币'],
    ['steaming-bowl', '楼下的店，先领红包再去吃'],
    ['night-with-stars', ''],
  ].map(([clip, title]) => ({ url: media(`${clip}.mp4`), title: title! })),
  3: [
    '今天走路去上班，顺手捡了三个红包。你也来附近找找？',
    '周末和孩子寻宝，找到一张面包店的兑换券。地图上还有好多宝箱。',
    '每天签到五分钟，金币攒起来抽大奖。用我的邀请码注册，新人有见面礼。',
  ].map((title) => ({ url: '', title })),
}

/**
 * The manual holds plain text and gets its paragraph tags only on the way out, so other users of
 * it see no markup. A type that materials lacks gives an empty list, not an error.
 */
export default operations({
  'GET help/manual': answer<typeof taskCenterApi.getHelpManualApi>(({ data }) =>
    paged(manual, data, ([question, text]) => ({ question, answer: `<p>${text}</p>` })),
  ),
  'GET help/material': answer<typeof taskCenterApi.getHelpMaterialApi>(({ data }) =>
    paged(materials[data.type] ?? [], data),
  ),
  'GET help/guide': answer<typeof taskCenterApi.getHelpGuideApi>(({ world, me, http }) => {
    // The map leads from a person's code to the code of whoever invited them. Without an inviter
    // the lookup is undefined, and the reply counts on personBy finding nobody then.
    const guide = personBy(world, 'user_code', inviters(world).get(me.user_code))
    // The shape stays the same without a guide; exist_guide_user tells the app that the id 0 is a
    // filler.
    return {
      exist_guide_user: Boolean(guide),
      guide_user: { user_id: guide?.id ?? 0, avatar: guide?.avatar ?? '', nickname: guide?.nickname ?? '' },
      platform_kf: new URL(codePicture('quvaro-service'), http.req.url).href,
    }
  }),
})

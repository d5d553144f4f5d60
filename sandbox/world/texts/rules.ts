// The platform's agreements and rules, by the tag under which the app asks for them. An empty line ends a paragraph, "## " begins a heading.
import { earningRules } from './earning-rules'
import { mallRules } from './mall-rules'

const texts: Record<string, [title: string, text: string]> = {
  user_agreement: ['用户协议', `
欢迎使用 Quvaro。这份协议说明你和我们各自的权利与责任。注册或登录，即表示你已读过并同意它。

## 一、账号

一个手机号注册一个账号。账号归你本人使用，不能出借、转让或出售。请保管好密码和验证码，我们的员工不会向你索要。

## 二、你发布的内容

内容的权利仍然属于你。你允许我们在应用内展示、推荐它。请不要发布违法、侵权、低俗或虚假的内容；违反的内容会被下架，情节严重的账号会被停用。

## 三、任务与奖励

任务的要求、名额和奖励以任务页为准。用刷量、冒充等方式取得的奖励会被收回。

## 四、在商城购物

商品由入驻的店铺出售，价格、运费和退换条件以下单时的页面为准。遇到纠纷，你可以在订单里申请平台介入。

## 五、停用与注销

你可以随时在“设置—账号安全”里注销账号。注销后资料和资产都无法恢复。

## 六、协议的变更

协议变更会提前七天在应用内公布。不同意新的协议，可以停止使用并注销账号。`],

  privacy_agreement: ['隐私政策', `
我们只收集让功能运转所需要的信息，并在这里说清楚每一样的用途。

## 我们收集什么

手机号用于注册和登录；头像、昵称和你填写的资料会展示给其他用户；位置只在你允许后使用，用来显示附近的店铺和任务；收货信息只交给卖家和快递公司。

## 我们不做什么

我们不出售你的个人信息，不读取通讯录，不在后台录音。

## 你可以决定什么

在“设置—隐私设置”里，可以决定谁能看到你的关注、粉丝和收藏，谁可以私信你，是否显示 IP 属地。相机、相册、位置和通知的权限，可以随时在手机的系统设置中关闭。

## 信息保存多久

账号存在期间我们保存你的信息。注销后三十天内删除，法律要求保留的交易记录除外。

## 未成年人

未满十四周岁的用户，请由监护人陪同阅读并同意后再使用。`],

  cancellation_rules: ['账号注销须知', `
# 注销账号前，请先确认

注销是不可恢复的操作。为了你的权益，请花一分钟读完。

## 注销以后

你将无法再登录这个账号，也无法找回其中的任何内容。

个人资料、发布的内容、评论、收藏、关注和粉丝会被删除。

米粒、兑换券、金币、优惠券和未提现的余额视为放弃。

领地、会员和体验官身份立即失效，剩余时间不退款。

## 注销以前

请先完成或取消进行中的订单、退款和悬赏任务。

请先把余额提现到银行卡。

如果你是店铺的经营者，请先结清货款并关闭店铺。

## 之后还想回来

同一个手机号可以重新注册，但会是一个全新的账号。`],
}

/**
 * Several empty lines in a row count as one break, so no empty paragraphs arise.
 */
const toHtml = (text: string) => text.trim().split(/\n\n+/).map((part) => {
  // The s flag lets a heading run over a single line break; without it such a part would become a
  // paragraph. A part without marks gives no match, and the empty array leaves `marks` undefined.
  const [, marks, heading] = /^(#{1,2}) (.*)$/s.exec(part) ?? []
  // One level is added to the marks: "# " becomes h2 and "## " h3.
  return marks ? `<h${marks.length + 1}>${heading}</h${marks.length + 1}>` : `<p>${part}</p>`
}).join('')

/**
 * Later tables win where a tag occurs twice. sys_userr_privacy comes last and shows the same text
 * as privacy_agreement, always the one from `texts`.
 */
export const rules = Object.fromEntries(Object.entries({ ...texts, ...earningRules, ...mallRules, sys_userr_privacy: texts.privacy_agreement! })
  .map(([tag, [title, text]]) => [tag, { title, content: toHtml(text) }]))

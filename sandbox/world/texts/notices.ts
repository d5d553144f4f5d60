// Messages of the platform itself.

export interface SystemNoticeText {
  /**
   * Notices carry no time; their place in the list alone tells which is newer.
   */
  title: string
  /**
   * Names of shops and screens are typed into the text. If 拾光书屋 is renamed among the shops, the
   * notice that mentions it keeps the old name.
   */
  content: string
  /** Name of an emoji. */
  sign: string
  /** Nickname of whom alone it is about. */
  to?: string
}

/**
 * Kept out of `notices`, so code that goes through that list doesn't meet it, and its place among
 * the newest first needs no thought. Without `to` it is meant for everybody, like the notices that
 * name nobody.
 */
export const welcome: SystemNoticeText = {
  title: '欢迎来到 Quvaro',
  sign: 'waving-hand',
  content: '先去广场逛逛，关注几个有意思的人。想发点什么，点下面正中间的加号。',
}

/** The newest first. */
export const notices: SystemNoticeText[] = [
  {
    title: '周末版本更新',
    sign: 'rocket',
    content: '这次我们修好了视频偶尔没有声音的问题，聊天里的长图也能看清楚了。更新只要几秒钟。',
  },
  {
    title: '新春年货节开始啦',
    sign: 'firecracker',
    content: '领券中心有满 199 减 30 的券，街坊小店都能用。正月初八照常发货。',
  },
  {
    title: '签到第七天有转盘',
    sign: 'calendar',
    to: '林一舟',
    content: '每一轮签到的第七天，签完可以转一次轮盘，最多得 88 金币。漏了一天也不要紧，用补签卡补上。',
  },
  {
    title: '请留意冒充客服的电话',
    sign: 'shield',
    content: '我们不会打电话让你转账，也不会索要验证码。遇到这样的来电，请直接挂断，并在「我的—反馈」告诉我们。',
  },
  {
    title: '大雾天气，部分快递会晚到',
    sign: 'foggy',
    content: '受大雾影响，进出深圳、珠海、惠州的包裹预计晚一到两天。骑手的安全最重要，谢谢你的耐心。',
  },
  {
    title: '你的随记被推荐到了广场',
    sign: 'sparkles',
    to: '林一舟',
    content: '编辑很喜欢你写的那一段。已经有 300 多人看到它了。',
  },
  { title: '悬赏任务结算规则调整', sign: 'money-bag', content: '任务审核通过，赏金马上进入余额，不再等到周五。' },
  {
    title: '新的店铺入驻',
    sign: 'convenience-store',
    content: '你附近新开了「拾光书屋」和「毛孩子补给站」，带上这条通知去，有小礼物。',
  },
  {
    title: '系统维护通知',
    sign: 'hammer-and-wrench',
    content: '周三凌晨 2:00 到 4:00 升级服务器，期间不能付款和提现，聊天不受影响。',
  },
  {
    title: '实名认证提醒',
    sign: 'identification-card',
    content: '提现前需要完成实名认证，大约一分钟。资料只用于核对身份，不会展示给别人。',
  },
  { title: '社区公约更新', sign: 'scroll', content: '新增一条：拍路人请先问一声。好的照片，值得一句「可以吗」。' },
]

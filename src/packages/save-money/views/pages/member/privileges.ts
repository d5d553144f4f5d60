// What members may do, by package: month, quarter and year in this order.
const packages = [
  { name: '月度会员', chats: '每日私聊30人；', profiles: '每日查看30人的个人信息；' },
  { name: '季度会员', chats: '每日私聊100人；', profiles: '每日查看100人的个人信息；' },
  { name: '年度会员', chats: '每日私聊无限制；', profiles: '每日查看个人信息无限制；' },
]

/** The whole statement, with a heading where the package is one of the three. */
export function statementOf(at: number) {
  const { chats, profiles } = packages[at] ?? packages[0]!
  const sections = [
    {
      title: '发布特权',
      lines: [
        '更低的价格，更多的用户看到你发布的资讯（城市红包雨）；',
        '半价发布红包信息（会员发布）；',
        ...(at === 2 ? ['每日自动引流（年度会员专属）；'] : []),
        '免费全面展示项目信息',
      ],
    },
    {
      title: '优先特权',
      lines: [
        '红包优先领取权；',
        '红包无限领取；',
        chats,
        profiles,
        '专属昵称；',
        '专属身份标识；',
        '专属会员红包领取；',
      ],
    },
    {
      title: '重要提示',
      lines: [
        '会员续费套餐，会员有效期时长自动叠加，权益按最高等级计算；',
        '平台禁止任何形式的虚假交易，平台保留对此行为的冻结收益或封号处理的权利；',
      ],
    },
  ]
  return { name: packages[at]?.name ?? '', sections }
}

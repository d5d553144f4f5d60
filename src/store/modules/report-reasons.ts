/** Why somebody or something is reported. The ids are the server's. */
export const reportReason = [
  {
    id: 1,
    title: '发布不当的内容或信息',
    children: [
      { cid: 1, title: '色情低俗' },
      { cid: 2, title: '政治敏感' },
      { cid: 3, title: '不实信息' },
      { cid: 4, title: '违法犯罪' },
      { cid: 5, title: '侮辱谩骂' },
    ],
  },
  {
    id: 2,
    title: '传播色情资源、引导私下交易',
    children: [
      { cid: 1, title: '展示招嫖信息' },
      { cid: 2, title: '传播色情资源' },
      { cid: 3, title: '赌博/赌球' },
      { cid: 4, title: '引导站外交易' },
    ],
  },
  {
    id: 3,
    title: '未成年人相关',
    children: [
      { cid: 1, title: '未成年低俗' },
      { cid: 2, title: '未成年不良行为' },
      { cid: 3, title: '色情/恐怖动画' },
    ],
  },
  {
    id: 4,
    title: '网络暴力',
    children: [
      { cid: 1, title: '网暴我自己' },
      { cid: 2, title: '网暴他人' },
    ],
  },
  { id: 5, title: '以上没有我想举报的类型', children: [{ cid: 1, title: '其他违规' }] },
]

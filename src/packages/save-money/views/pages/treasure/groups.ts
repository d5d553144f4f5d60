// The groups that players of a competition sign up in, by their size, and how full something is. 0 stands for no limit.

export const groupLabel = (size: number) => (size > 0 ? `${size}人赛` : '不限人数')

/** As rows of registrations and the pages of merchants call it. */
export const groupName = (size: number) => (size > 0 ? `${size}人组` : '不限人数')

/** As the tabs of a leaderboard call it. */
export const groupTab = (size: number) => (size === 1 ? '单人赛' : groupLabel(size))

/** All groups of a competition at a glance: 1,10人团. */
export function groupsBadge(sizes: readonly number[]) {
  const limited = sizes.filter((size) => size > 0)
  return [
    ...(limited.length ? [`${limited.join()}人团`] : []),
    ...(limited.length < sizes.length ? [groupLabel(0)] : []),
  ].join('/')
}

export const countText = (count: number, limit: number) => `已报名人数：${count}/${limit || '不限'}`

export const isFull = (count: number, limit: number) => limit > 0 && count >= limit

export const stageNames = { 0: '待开启', 1: '进行中', 2: '已结束' } as const

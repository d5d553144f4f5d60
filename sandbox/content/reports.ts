// Reports of people, posts, tasks and groups.
import type { userCenterApi } from '@/api/content/user'
import type { ReportSubmission } from '@/api/content/user-records'
import { answer, operations, refuse } from '../core/server'
import { slice } from '../core/world'

const reasons: Record<string, string[]> = {
  发布不当的内容或信息: ['色情低俗', '政治敏感', '不实信息', '违法犯罪', '侮辱谩骂'],
  '传播色情资源、引导私下交易': ['展示招嫖信息', '传播色情资源', '赌博/赌球', '引导站外交易'],
  未成年人相关: ['未成年低俗', '未成年不良行为', '色情/恐怖动画'],
  网络暴力: ['网暴我自己', '网暴他人'],
  以上没有我想举报的类型: ['其他违规'],
}

export const reports = slice((): (ReportSubmission & { by: string })[] => [])

export default operations({
  'GET report/type_list': answer<typeof userCenterApi.reportTypeListApi>(() =>
    Object.entries(reasons).map(([title, all], at) => ({
      id: at + 1,
      title,
      children: all.map((reason, n) => ({ cid: n + 1, title: reason })),
    })),
  ),
  'POST report/submit': answer<typeof userCenterApi.reportSubmitApi>(({ world, me, data }) => {
    const { link_id, reason, img, describe, classify } = data
    if (!link_id || !reason) throw refuse(500, '请选择举报理由')
    if (!describe || !img?.length) throw refuse(500, '请填写问题描述并上传图片')
    reports(world).push({ link_id, reason, img, describe, classify, by: me.user_code })
  }),
})

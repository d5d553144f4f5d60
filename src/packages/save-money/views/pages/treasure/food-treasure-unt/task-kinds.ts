// What players read of the tasks that lead to a box.
import type { TreasureTaskTag } from '@/api/earning/hunt-records'

const kinds: Record<TreasureTaskTag, { name: string; start: string; done: string }> = {
  'location-sign': { name: '指定位置打卡', start: '点击打卡', done: '恭喜你，打卡成功！' },
  'reach-store-card': { name: '到店扫描宝藏卡', start: '扫一扫', done: '恭喜你，到店扫描成功！' },
  'watch-video': { name: '观看视频', start: '去观看', done: '恭喜你，完成观看视频任务！' },
}

/** Tasks of any newer kind are done by their video. */
export const kindOfTask = (tag: TreasureTaskTag) => kinds[tag] ?? kinds['watch-video']

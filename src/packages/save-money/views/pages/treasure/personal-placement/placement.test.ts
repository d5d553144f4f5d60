/*
 * Tests the rules for laying out treasures without any page: which message a draft gets first,
 * which tasks it sends, and which kinds a row may take.
 */
import { expect, it, test } from 'vitest'
import type { TreasureTask } from '@/api/earning/hunt-records'
import { emptyPlacement, freeKinds, placementChecks, tasksOf, type PlacementDraft } from './placement'

const activity = { id: 1, name: '美食' }
const ready = {
  activity,
  treasure: activity,
  treasure_amount: '5',
  address: '市民中心',
  location: '114,22',
  agreed: true,
}
/**
 * Gives the message of the first check that fails, or undefined when all pass. The order of the
 * checks therefore decides the result.
 */
const missing = (...what: Parameters<typeof placementChecks>) =>
  placementChecks(...what).find(([passes]) => !passes)?.[1]

/**
 * A merchant's draft that is complete except for the video, so each case breaks just one thing.
 * The card's changes are assigned last and win over the defaults.
 */
function ofStore(rows: PlacementDraft['rows'], card: Partial<TreasureTask> = {}) {
  const draft = { ...emptyPlacement('merchant'), ...ready, mer_id: 1, rows }
  Object.assign(draft.tasks['location-sign'], { location: '114,22', task_addr: '市民中心' })
  Object.assign(draft.tasks['reach-store-card'], {
    location: '114,22',
    task_addr: '景田',
    verify_user_name: '店长',
    verify_user_mobile: '13800000002',
    ...card,
  })
  return draft
}

it.each<[what: string, draft: PlacementDraft, missing: string | undefined]>([
  ['no kind', ofStore([undefined]), '请选择任务形式'],
  ['a place and a card', ofStore(['reach-store-card', 'location-sign']), undefined],
  ['a short number', ofStore(['reach-store-card'], { verify_user_mobile: '1380000000' }), '请输入正确的核销人员手机号'],
  ['no place', ofStore(['reach-store-card'], { location: '' }), '请在地图上选择店铺地址'],
  ['no video', ofStore(['watch-video']), '请上传视频内容'],
])('tasks of a store with %s', (_, draft, message) => {
  expect(missing('merchant', draft)).toBe(message)
})

test('persons need no task, rows keep their order, and a kind that one row has is not offered to the others', () => {
  const own = { ...emptyPlacement('personal'), ...ready }
  expect([missing('personal', own), tasksOf(own)]).toEqual([undefined, []])
  // A person's draft already has a video row, but it counts only once is_task is 1; then its empty
  // video_url fails.
  expect(missing('personal', { ...own, is_task: 1 })).toBe('请上传视频内容')
  expect(tasksOf(ofStore(['reach-store-card', 'location-sign'])).map((task) => task?.task_tag)).toEqual([
    'reach-store-card',
    'location-sign',
  ])
  // The second row loses the video to the first, while the first keeps its own kind and so still
  // sees all three.
  expect(freeKinds(['watch-video', undefined], 1).map(({ text }) => text)).toEqual(['位置打卡', '到店扫描宝藏卡'])
  expect(freeKinds(['watch-video', undefined], 0)).toHaveLength(3)
})

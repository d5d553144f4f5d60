// Ready sentences for reviews of goods.
import type { homeApi } from '@/api/content/home'
import { answer, operations } from '../core/server'

const phrases = [
  '东西收到了，和描述的一样，质量很好，很满意！',
  '物流很快，包装也很仔细，下次还来。',
  '性价比很高，家里人都说不错，推荐购买。',
  '客服耐心，发货及时，商品没有让人失望。',
  '用了几天才来评价，确实好用，五星好评！',
]

export default operations({
  'GET home/dictRandomList': answer<typeof homeApi.dictRandomListApi>(() => phrases.map((content) => ({ content }))),
})

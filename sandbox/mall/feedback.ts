// What buyers write to the mall. Somebody answers within a few hours.
import type {
  FeedbackCategory,
  FeedbackRecord,
  getFeedbackApi,
  getFeedbackListApi,
  getFeedbackTypesApi,
  sendFeedbackApi,
} from '@/api/mall/feedback'
import { answer, mallPaged, operations, type Call } from '../core/server'
import { hour, slice, timeText, type World } from '../core/world'
import { deny } from '../trade/records'
import { buyer } from '../world/people'
import { picture } from '../world/pictures'

const categories: FeedbackCategory[] = [
  ['商品问题', '商品与描述不符', '质量问题', '价格异常'],
  ['物流问题', '迟迟不发货', '包裹破损', '物流信息不更新'],
  ['售后问题', '退款未到账', '商家不处理'],
  ['功能建议', '购物流程', '页面显示'],
].map(([cate_name, ...children], at) => ({
  feedback_category_id: at + 1,
  cate_name: cate_name!,
  children: children.map((name, n) => ({ feedback_category_id: (at + 1) * 10 + n, cate_name: name, children: [] })),
}))
const categoryBy = (id: number) =>
  categories.flatMap(({ children }) => children).find(({ feedback_category_id }) => feedback_category_id === id)

interface Stored extends Pick<FeedbackRecord, 'feedback_id' | 'content' | 'images' | 'realname' | 'contact'> {
  owner: string
  category: number
  sent_at: number
  answer: string
}

const thanks = '感谢反馈！已经转给负责的同事，有进展会第一时间联系您。'

/** The newest first. */
const records = slice((world): Stored[] =>
  [
    [2, 31, '订单已经退货三天了，退款还没有到账', 'things/money-bag.svg', ''],
    [
      70,
      21,
      '包裹外箱被压扁了，好在里面的杯子没有碎',
      'things/package.svg',
      '抱歉让您担心了。已联系承运的网点加强包装检查，并为您补发了一张运费券。',
    ],
    [400, 41, '希望购物车里能按店铺排序', 'things/shopping-cart.svg', '这个建议很好，下个版本就能用上。'],
  ].map(([hours, category, content, art, answer], at) => ({
    feedback_id: 3 - at,
    owner: buyer.user_code,
    category: category as number,
    content: String(content),
    images: [picture(String(art))],
    realname: buyer.nickname,
    contact: buyer.mobile,
    sent_at: world.now() - Number(hours) * hour,
    answer: String(answer) || thanks,
  })),
)

const answered = ({ sent_at }: Stored) => sent_at + 5 * hour

function asSent(world: World, record: Stored): FeedbackRecord {
  const { feedback_id, category, content, images, realname, contact, sent_at, answer } = record
  const isAnswered = answered(record) <= world.now()
  return {
    feedback_id,
    content,
    images,
    realname,
    contact,
    type: categoryBy(category),
    reply: isAnswered ? answer : '',
    create_time: timeText(sent_at),
    update_time: timeText(isAnswered ? answered(record) : sent_at),
  }
}

const own = ({ world, me }: Call) => records(world).filter(({ owner }) => owner === me.user_code)

export default operations({
  'GET common/feedback_type': answer<typeof getFeedbackTypesApi>(() => categories),
  'GET user/feedback/list': answer<typeof getFeedbackListApi>((call) =>
    mallPaged(own(call), call.data, (record) => asSent(call.world, record)),
  ),
  'GET user/feedback/detail/:id': answer<typeof getFeedbackApi>((call) => {
    const record = own(call).find(({ feedback_id }) => feedback_id === Number(call.params.id))
    if (!record) throw deny('反馈不存在')
    return asSent(call.world, record)
  }),
  'POST user/feedback': answer<typeof sendFeedbackApi>(({ world, me, data }) => {
    const { type, content, images, realname, contact } = data
    if (!content || !realname || !contact) throw deny('请填写完整的反馈')
    const all = records(world)
    all.unshift({
      feedback_id: all.length + 1,
      owner: me.user_code,
      category: Number(type),
      content,
      images,
      realname,
      contact,
      sent_at: world.now(),
      answer: thanks,
    })
  }),
})

// What buyers have said about the goods of the sample world.
import { chance, pick } from '../core/world'
import { sampleGoods } from '../world/goods'
import { codeById } from '../world/people'
import type { Category } from '../world/shops'
import type { Review } from './reviews'

const good: Record<Category, string[]> = {
  生鲜水果: [
    '早上下单，晚饭前就到了，冰袋还是硬的。', '第三次回购，这次比上次还甜。', '有两个磕坏了，拍照过去直接退了钱，没有多问一句。', '给爸妈寄的，电话里夸了十分钟。',
    '个头比图片匀称，没有拿小的凑数。', '放了两天再吃，香得满屋子都是。', '包装拆起来很省事，纸箱还能留着用。',
  ],
  本地美食: [
    '送到还烫手，汤一滴没洒。', '加班到十点，这一份救了我。', '分量很足，两个人吃完还剩一点。', '和店里坐着吃几乎一样，差的只是那张小凳子。', '不咸不腻，孩子也吃了大半碗。',
    '老板多送了一碟小菜，字条上写着「慢慢吃」。',
  ],
  茶酒饮料: [
    '第三泡最好喝，说明书没骗人。', '送客户的，包装拿得出手，不花哨。', '不是很懂茶，只觉得喝完心里安静。', '样品喝过再拆的整盒，放心。', '冰镇以后开瓶，满桌人都在问哪里买的。', '比超市里的清爽，不齁甜。',
  ],
  家居日用: [
    '用了半个月来评价：确实耐用。', '颜色和图片一样，没有塑料味。', '楼下驿站自提，顺手的事。', '买了一个，第二天又补了两个。', '尺寸刚好塞进柜子，像量过一样。', '我妈说这钱花得值，难得。', '说明只有一页，装起来十分钟。',
  ],
  数码家电: [
    '声音比想象中小，半夜用也不吵人。', '续航和写的一样，没有虚标。', '客服半夜还在回消息，问题当场解决。', '店里师傅先帮我拆开验过，踏实。', '替爸爸买的，字大，他自己就会用。', '做工扎实，边角都磨过。',
  ],
  运动户外: [
    '背着走了一整天梧桐山，肩膀不疼。', '下过一场雨，里面是干的。', '尺码准，按平时的买就行。', '新手买它够用很久，不用一上来就买贵的。', '收起来只有水壶大小，塞包里忘了它在。', '老板还告诉我哪条路线人少。',
  ],
  美妆护肤: [
    '敏感肌，用了两周没有泛红。', '味道很淡，抹开就没有了。', '先用了小样才买正装，这家店挺实在。', '空瓶了，来买第二瓶。', '同事问我最近是不是睡得很好。', '成分表写得清清楚楚，看得懂。',
  ],
  母婴玩具: [
    '孩子抱着睡了三天，没松过手。', '边角圆的，放心让她自己玩。', '洗了两次没有变形，也不掉色。', '送朋友家小朋友，他当场躺下打滚。', '拼完以后，他跟每个客人都讲了一遍。', '没有异味，拆开就能用。',
  ],
  服饰鞋包: [
    '版型好，微胖也能穿。', '洗过没缩水，颜色也没掉。', '细节很好，线头都收干净了。', '走了一天路，脚不磨。', '上身比图片好看，这种情况不多见。', '买长了，店里免费给改短两厘米。',
  ],
  图书文具: [
    '包得像礼物，里面还有一张手写的书签。', '写起来顺滑，不洇纸。', '一个晚上读完了，明天想再读一遍。', '纸很厚，钢笔也不透。', '给自己买的，假装是给孩子买的。', '老板在扉页盖了一个小猫的章。',
  ],
  鲜花宠物: [
    '醒了一夜，第二天全开了。', '猫闻了一下，然后把碗推给我：加满。', '两周了还很精神，谢谢附的养护卡。', '狗子吃完坐在门口等下一个快递。', '花比图片多两枝，店主说今天开得好。', '换粮没有软便，放心了。',
  ],
}

const middling = ['东西没问题，快递慢了一天。', '和预想的差一点，不过也能用。', '包装压扁了，里面还好。']
const bad = ['尺寸写得不清楚，买错了，自己出了运费。', '等了五天才到，客服倒是一直在道歉。']
const answers = ['谢谢喜欢，下次来给您留好的。', '给您添麻烦了，已经补寄了一份，请留意查收。', '您说得对，详情页已经改清楚了。']

export const sampleReviews = (now: number): Review[] => sampleGoods.flatMap(({ product_id, name, category, sales, skus, pictures }) => {
  const count = Math.min(2 + Math.floor(chance(`${name} reviews`) * 6), sales)
  return Array.from({ length: count }, (_, at): Review => {
    const seed = `${name} ${at}`
    const mood = chance(`${seed} mood`)
    const text = mood < .03 ? pick(bad, seed) : mood < .08 ? pick(middling, seed) : good[category][(at + name.length) % good[category].length]!
    return {
      product: product_id, person: codeById(4 + Math.floor(chance(`${seed} who`) * 37)), text, stars: mood < .03 ? 2 : mood < .08 ? 3 : mood < .2 ? 4 : 5,
      sku: skus.length ? pick(skus, seed).values.join(',') : '', pictures: chance(`${seed} shot`) < .3 ? pictures.slice(1, 3) : [],
      answer: mood < .08 ? answers[mood < .03 ? 1 : 2]! : chance(`${seed} thanks`) < .2 ? answers[0]! : '',
      at: now - Math.round((at + chance(seed)) * 9 * 86_400_000 + 3_600_000),
    }
  })
})

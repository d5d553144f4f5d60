// The red packets that lie in the city when the sample world begins.
import type { ReceiveRange } from '@/api/earning/shared'

/**
 * Only what differs from one packet to the next. The id, the takers, the likes and the exact times
 * are worked out from it when the world begins. Ids fall along the list: with 21 entries the first
 * gets 321 and the last 301.
 */
export interface SamplePacket {
  /**
   * A name, not a user_code; the code is looked up from it. Whether the sender is a passer-by also
   * decides if the packet is sent again after its end.
   */
  sender: string
  /** Yuan in all, for so many people. */
  price: number
  /**
   * Each share is price by num, cut to whole cents: 30 yuan for 60 people gives 0.5. Choose the
   * two so that this comes out even, or the cut-off part reaches nobody. While a packet isn't
   * over, passers-by have taken at most half, here 30.
   */
  num: number
  /**
   * Counted back from the start of the world; 1.5 means 90 minutes. It has to grow down the list,
   * because the order is taken over as it stands and the first entry must have the newest id. A
   * packet lasts 168 hours, so one sent 10 hours ago ends 158 hours after the start.
   */
  hoursAgo: number
  /**
   * When empty, the description of the product stands in, as HTML.
   */
  text: string
  /** Scenes. */
  pictures?: string[]
  /**
   * Left out, the packet is for everybody.
   */
  rule?: ReceiveRange
  /**
   * Left out, both parts become empty texts.
   */
  link?: [title: string, url: string]
  /** Name of goods of the sender's own shop. */
  goods?: string
  /** All of it is gone. */
  over?: boolean
  /** 林一舟 has had his share. */
  opened?: boolean
}

/** The newest first. */
export const samplePackets: SamplePacket[] = [
  {
    sender: '半糖小姐',
    price: 30,
    num: 60,
    hoursAgo: 1,
    text: '海盐可颂今天多烤了两盘，下午四点出炉。凭这条红包来店里，送一杯热美式。',
    pictures: ['croissant', 'croissant-2', 'hot-beverage'],
  },
  {
    sender: '陈阿婆',
    price: 12,
    num: 40,
    hoursAgo: 1.5,
    text: '今天煲了莲藕排骨汤，街坊来坐坐，汤不要钱。',
    pictures: ['steaming-bowl-2'],
  },
  {
    sender: '何以安',
    price: 8.8,
    num: 44,
    hoursAgo: 2,
    text: '今天生日，请大家喝半口奶茶，祝我平平安安就好。',
    pictures: ['birthday-cake'],
  },
  {
    sender: '朵朵',
    price: 50,
    num: 100,
    hoursAgo: 3,
    text: '周末鲜花盲盒，十九块九一束，向日葵和洋桔梗随机。想要什么颜色，评论告诉我。',
    pictures: ['sunflower', 'tulip', 'bouquet', 'rose'],
  },
  {
    sender: '石头',
    price: 10,
    num: 50,
    hoursAgo: 4,
    text: '八卦岭新开了一家拉面，老板是我老乡，二细，汤清。帮他吆喝一声。',
    pictures: ['steaming-bowl'],
  },
  {
    sender: '程屿',
    price: 66,
    num: 66,
    hoursAgo: 5,
    text: '深圳湾日落外拍，这周六下午五点，免费给到场的朋友拍一张。带好心情就行。',
    pictures: ['sunset', 'sunset-2', 'sunrise'],
    link: ['往期作品', 'https://example.com/sunset'],
  },
  {
    sender: '小鹿',
    price: 6,
    num: 30,
    hoursAgo: 6,
    text: '刚来深圳，求一个科技园附近的合租室友，爱干净，会做番茄炒蛋的优先。',
    pictures: ['bicycle'],
  },
  {
    sender: '林一舟',
    price: 18,
    num: 36,
    hoursAgo: 7,
    text: '骑行装备清仓：头盔、车灯、水壶架，都只用过一季。先到先得。',
    pictures: ['bicycle', 'bicycle-2', 'mountain'],
  },
  {
    sender: '阿青',
    price: 40,
    num: 80,
    hoursAgo: 8,
    text: '书店十周年，店里所有旧书按斤卖。晚上八点有一场小小的读书会，题目是“慢”。',
    pictures: ['books', 'books-2'],
  },
  {
    sender: '向阳',
    price: 9.9,
    num: 33,
    hoursAgo: 9,
    text: '莲花山遛狗小队招新，每晚八点风筝广场集合，什么狗都欢迎。',
    pictures: ['dog-face', 'dog-face-2'],
  },
  { sender: '许嘉禾', price: 80, num: 160, hoursAgo: 10, text: '', goods: '' },
  {
    sender: '沈知夏',
    price: 60,
    num: 60,
    hoursAgo: 12,
    text: '敏感肌换季怎么办？整理了一份成分表，图里自取。',
    pictures: ['lotus', 'lotion-bottle'],
    rule: { gender: 2, age: '18-23' },
  },
  {
    sender: '可可',
    price: 5.2,
    num: 26,
    hoursAgo: 14,
    text: '末班地铁上写的：今天也辛苦了，晚安。',
    pictures: ['night-with-stars'],
  },
  {
    sender: '猫叔',
    price: 15,
    num: 50,
    hoursAgo: 16,
    text: '两只橘猫找领养，都打过疫苗，会自己开冰箱。翠竹附近可以送上门。',
    pictures: ['cat-face', 'cat-face-2', 'cat-face-3'],
  },
  {
    sender: '老周皮具',
    price: 30,
    num: 60,
    hoursAgo: 20,
    text: '皮具免费保养日：带上你的旧皮包，我给它上一次油。',
    pictures: ['handbag', 'briefcase'],
  },
  {
    sender: '海蛎子',
    price: 10,
    num: 40,
    hoursAgo: 26,
    text: '大梅沙周日浪高一米二，适合新手。板子我有三块，来两个人。',
    pictures: ['water-wave'],
  },
  {
    sender: '白茶',
    price: 36,
    num: 72,
    hoursAgo: 30,
    text: '新到的凤凰单丛，鸭屎香。来店里喝一泡再决定买不买。',
    pictures: ['teapot', 'teacup-without-handle'],
    opened: true,
  },
  {
    sender: '七分甜',
    price: 7,
    num: 35,
    hoursAgo: 34,
    text: '第二杯半价，第三杯我请。',
    pictures: ['bubble-tea'],
    opened: true,
  },
  {
    sender: '老何',
    price: 10,
    num: 20,
    hoursAgo: 40,
    text: '退休了，教小朋友下象棋，周三周五下午，景田社区活动室，不收钱。',
    pictures: ['deciduous-tree'],
    opened: true,
    over: true,
  },
  {
    sender: '黄小厨',
    price: 20,
    num: 40,
    hoursAgo: 52,
    text: '一周晚饭不重样，菜谱在图里。照着做翻车了来找我。',
    pictures: [
      'shallow-pan-of-food',
      'pot-of-food',
      'steaming-bowl',
      'cooked-rice',
      'curry-rice',
      'shortcake',
      'doughnut',
    ],
    opened: true,
    over: true,
  },
  {
    sender: '林一舟',
    price: 10,
    num: 20,
    hoursAgo: 76,
    text: '周末拼车去大鹏，还有两个位置。有人一起吗？',
    pictures: ['sunrise-over-mountains'],
    over: true,
  },
]

/** What people say to whoever has sent them one. */
export const thanks = [
  '谢谢老板，老板发财！',
  '抢到了，图片也好看',
  '周末就去看看',
  '请问在哪个位置？可以导航吗',
  '第一次在地图上捡到红包，哈哈',
  '已转给室友',
  '写得真好，红包都舍不得点掉',
  '还有名额吗？',
  '支持一下街坊',
  '上次去过，真的不错',
]
/**
 * Said by the sender of a packet. The pick depends on the person and the packet, so two people may
 * get the same answer under one packet, unlike the thanks, which are dealt out in turn.
 */
export const answersToThanks = ['有的，直接过来就行', '谢谢支持！', '地址在我的主页里', '欢迎欢迎，报我名字']

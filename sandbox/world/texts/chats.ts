// What people have said to each other before the app is opened for the first time.

/** A text, a picture of a scene, or a voice message from media/ with its length in seconds. */
export type Said = string | { picture: string } | { voice: string, seconds: number }

/**
 * People stand here by nickname, not by `id`, as do the shop owners and the authors of posts. The
 * types take any string, so whoever is renamed has to be renamed in each table by hand.
 */
export interface GroupTalk {
  name: string
  notice: string
  /** Nicknames; the first one founded the group. */
  members: string[]
  /**
   * In the order in which they were said. No time stands beside them, so the place in the list is
   * all that tells what came first. A plain string is a text; `{ voice: 'see-you', seconds: 6 }`
   * and `{ picture: 'sunrise-over-mountains' }` are told apart by their keys. The length is
   * written by hand, so a new recording needs its new number of seconds here. An @ inside a text
   * is just part of the string.
   */
  lines: [who: string, what: Said][]
}

/**
 * Whoever speaks in a group is also among its `members`. The types don't check this, so a new
 * speaker goes into both lists, and behind the first name, or the group changes its founder.
 * Members may stay silent: of the twelve in 周末去爬山吧 two say nothing. 林一舟, from whose side the
 * private talks are told, belongs to all four groups and founded none. The hours in the notice of
 * 景田驿站取件群, 8:30 to 22:00, match those of 禾木生活馆 but are written out here, so a change there doesn't
 * reach them.
 */
export const groupTalks: GroupTalk[] = [
  {
    name: '周末去爬山吧', notice: '周日 7:30 梧桐山北门集合。带够水，别穿新鞋，不赶路。',
    members: ['苏小满', '林一舟', '阿南', '陈默', '小鹿', '向阳', '梁老师', '阿森', '顾北', '朵朵', '程屿', '唐糖'],
    lines: [
      ['苏小满', '这周日天气好，有人去爬山吗'], ['阿南', '我在。走百年古道，新手也行'], ['唐糖', '上面有小卖部吗'], ['阿南', '没有'], ['唐糖', '那我自己带'],
      ['梁老师', '我带望远镜，这个季节有鹰'], ['顾北', '几点下山？我下午还要补觉'], ['苏小满', '明早七点半，梧桐山北门集合，记得带水 💧'],
      ['林一舟', '收到！我带了登山杖，谁需要？'], ['阿南', '@林一舟 我要一根，谢谢'], ['陈默', { voice: 'see-you', seconds: 6 }],
      ['苏小满', { picture: 'sunrise-over-mountains' }], ['程屿', '这张是上个月拍的，明天应该更好'], ['小鹿', '大家好，我是小鹿，刚来深圳'], ['林一舟', '欢迎小鹿～'],
      ['朵朵', '我六点开完箱就来，给每人带一枝花'],
    ],
  },
  {
    name: '福田觅食小分队', notice: '发店名要带地址，发图要配人话。拒绝广告。',
    members: ['黄小厨', '苏小满', '林一舟', '七分甜', '石头', '唐糖', '何以安', '可可', '陈默'],
    lines: [
      ['黄小厨', '八卦岭新开了一家砂锅粥，有人试过吗'], ['石头', '阿强那家？水蟹粥一天只有十锅'], ['可可', '昨天去晚了，第十一个'], ['黄小厨', '……'],
      ['苏小满', { picture: 'steaming-bowl-2' }], ['苏小满', '中午吃了阿婆的面，今天给了我两块牛腱'], ['何以安', '为什么阿婆从来不给我两块'],
      ['苏小满', '因为我帮她搬过煤气罐'], ['七分甜', '奶茶排行榜更新了，有人想看吗'], ['林一舟', '发！'], ['七分甜', '先说好，看完别怪我失眠'], ['唐糖', '减肥从明天开始，今天先吃'],
    ],
  },
  {
    name: '景田驿站取件群', notice: '营业 8:30 到 22:00。超过三天的件放在左边架子上。老何在的时候可以送上楼。',
    members: ['许嘉禾', '老何', '林一舟', '豆豆妈', '向阳', '柚子', '沈知夏'],
    lines: [
      ['许嘉禾', '今天到了 340 件，生鲜的先来拿'], ['豆豆妈', '我有一箱橙子，能不能帮我放阴凉的地方'], ['老何', '放我椅子下面了'], ['豆豆妈', '谢谢何叔！等下分你几个'],
      ['林一舟', '七点半下班，来得及吗'], ['许嘉禾', '来得及，等你'], ['向阳', '我可以带狗进来吗'], ['老何', '它可以，你在外面等'],
      ['沈知夏', '哈哈哈哈'], ['许嘉禾', '椅子上的坐垫是谁绑的？很舒服，谢谢'],
    ],
  },
  {
    name: '睡前读二十页', notice: '每晚十点，各读各的。读完的人说一句话，没读完的人说晚安。',
    members: ['江晚', '阿青', '林一舟', '白茶', '可可', '梁老师', '晚风'],
    lines: [
      ['江晚', '十点了'], ['阿青', '今天店里卖掉一本卖了三年的诗集，猫都抬头了'], ['白茶', '水开了，开始'], ['梁老师', '二十页，读到一只鸟，查了半小时图鉴'],
      ['可可', '在地铁上读，刚坐过站'], ['江晚', '正常'], ['晚风', '今天的一句话：海不着急'], ['林一舟', '没读完，晚安'], ['阿青', '晚安，灯给你留着'], ['江晚', '晚安'],
    ],
  },
]

/** The ready buyer's own talks: `true` marks what 林一舟 said. */
export const privateTalks: { with: string, lines: [mine: boolean, what: Said][] }[] = [
  {
    with: '苏小满', lines: [
      [false, '明天你开车还是坐地铁？'], [true, '地铁，喝了酒不能开'], [false, '你今天又喝酒？'], [true, '是米酒汤圆'], [false, '……那也算'],
      [true, '登山杖我带三根'], [false, '面我给你留了一份，快下来'], [false, { voice: 'noodles', seconds: 4 }], [true, '马上！！'],
    ],
  },
  {
    with: '阿南', lines: [
      [true, '南哥，鞋子买大半码就行吗'], [false, '对，下山不顶脚'], [false, '周六来店里，背沙袋走两圈再决定'], [true, '能不能不背沙袋'], [false, '不能'],
      [false, { picture: 'hiking-boot' }], [true, '这双好看'], [false, '好看不重要。42 码给你留着'],
    ],
  },
  {
    with: '许嘉禾', lines: [
      [false, '有你一个件，上面写着「易碎」'], [true, '是我妈寄的泡菜坛子！'], [false, '我爸抱着它坐了一上午，怕别人碰到'], [true, '替我谢谢何叔，晚上给你们带一碗'],
      [false, '好，不要太辣'],
    ],
  },
  {
    with: '骑行老梁', lines: [
      [true, '梁叔，后胎又漏了'], [false, '第几次了'], [true, '第二次……'], [false, '路边的玻璃渣要绕开，别当勇士'], [false, '拿来，五分钟'], [true, '还是一瓶水？'],
      [false, '涨价了，两瓶'],
    ],
  },
  {
    with: '江晚', lines: [
      [false, '你借的那本书，今天是第四十天'], [true, '还剩二十页'], [false, '你上周也是这么说的'], [true, '后面太好看了，舍不得'], [false, '好吧，这个理由可以'],
    ],
  },
]

/** Between a customer and a shop. */
export const serviceTalks: { goods: string, lines: [customer: boolean, what: string][] }[] = [
  { goods: 'headphone', lines: [
    [true, '在吗？这款耳机戴眼镜夹不夹头'], [false, '在的。我自己戴眼镜，戴四小时没问题，头围特别大的话建议来店里试'], [true, '雾霾蓝有现货吗'],
    [false, '有，今天四点前下单今天发'], [true, '送的收纳盒是硬的吗'], [false, '硬的，我拿它垫过电脑，没扁'], [true, '好的拍了'], [false, '收到，一会儿就装箱'],
  ] },
  { goods: 'strawberry', lines: [
    [true, '草莓有两颗压坏了'], [false, '不好意思！拍张照片给我，按颗赔'], [true, '其实也能吃，就是跟你说一声'], [false, '那也赔，顺便送你两个猕猴桃，放快递箱里了'], [true, '你们太会做生意了'],
  ] },
  { goods: 'hiking-boot', lines: [
    [true, '平时穿 41，买几码'], [false, '42。下山脚会往前冲，要留一个手指'], [true, '可以退吗'], [false, '没踩过泥都能退。踩过泥，就送你一双袜子，别退了'],
  ] },
]

/** What somebody answers whom nobody gave a line. */
export const smallTalk = [
  '在的', '哈哈哈', '好呀，几点？', '我看一下时间', '收到', '刚下班，在地铁上', '等我五分钟', '真的假的', '周末一起？', '谢谢你', '先去吃饭，回头聊', '这个好，我也要',
  '你到家了吗', '下雨了，记得带伞', '晚安',
]

/** What a shop answers first. */
export const serviceGreetings = [
  '在的，请问想了解哪一款？', '您好，今天四点前下单当天发货', '稍等，我去仓库看一眼', '尺码拿不准的话，告诉我身高体重', '这款可以退换，运费我们出', '已经帮您备注了',
  '不好意思让您久等了', '还有别的可以帮您吗？', '收到货有任何问题，直接找我',
]

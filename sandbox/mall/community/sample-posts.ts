// What the people of the sample world have posted about goods they use, and what others have said to it.

/** A category with its topics, each with an emoji. Their places, from 1, are their ids. */
export const topics: [category: string, name: string, art: string][] = [
  ['吃好喝好', '今天吃什么', 'cooking'],
  ['吃好喝好', '一个人的饭', 'bowl-with-spoon'],
  ['吃好喝好', '下午茶时间', 'teapot'],
  ['小房子', '阳台上的春天', 'potted-plant'],
  ['小房子', '收纳有办法', 'basket'],
  ['小房子', '睡个好觉', 'bed'],
  ['出门走走', '周末去山上', 'mountain'],
  ['出门走走', '骑车上班', 'bicycle'],
  ['出门走走', '每天背的包', 'handbag'],
  ['家里的宝贝', '毛孩子的一天', 'cat-face'],
  ['家里的宝贝', '带娃好物', 'teddy-bear'],
]

/**
 * One post, tied to people, goods and topics by their names instead of by ids. Only `author`,
 * `goods`, `scenes` and `text` are required. A row without `waits` and without `fault` is an
 * ordinary post. The one row with `waits` and the one with `fault` are the two kinds that others
 * do not see, and neither of them carries `said`.
 */
export interface PostRow {
  /**
   * Does not identify a row, as one person may post several times: 林一舟 is the author of three
   * rows. The same spelling stands before the "：" when an author answers under a post, so a
   * changed name has to be changed in the `said` lines of this and other rows too.
   */
  author: string
  /** How their names begin. */
  goods: string[]
  /**
   * Must be spelled exactly like the second element of an entry in `topics`. The type is a plain
   * string, so a typo still compiles. '周末去山上' is the seventh entry and so has id 7; a topic put in
   * before it would move it to 8, which is why new ones belong at the end. Left out where no topic
   * fits, as with the sunscreen.
   */
  topic?: string
  /** Emoji whose scenes are its pictures, or the clip of a video. */
  scenes: string
  /**
   * A single emoji name, unlike the list in `scenes`. In the rows that have one it repeats the
   * first scene: 'camping' goes with 'camping camping-2'.
   */
  video?: string
  /**
   * Plain text without markup. An empty line, written "\n\n", parts the paragraphs, and the first
   * paragraph is what the reader meets first, so the rows put their point there.
   */
  text: string
  /** A line each: "name：words". Below it, with ">" in front, the answers. */
  said?: string
  /** Posts that nobody else sees: what the reviewers say, or nothing while they are still looking. */
  fault?: string
  /**
   * Set for a post that is still being looked at, where there are no words for `fault` yet. The
   * two exclude each other: a row with `fault` already has its verdict, and that text says what
   * its author has to change.
   */
  waits?: boolean
}

/**
 * The order of the lines in `said` carries meaning, as an answer belongs to the nearest line above
 * it that has no ">". In the first row 小鹿 asks, 李响 and 阿南 both answer her, and 骑行老梁 then starts a
 * comment of his own. Moving his line up by two would hand him both answers. Names end at the
 * full-width "：", not at an ASCII colon. Scenes are parted by spaces, so 'hiking-boot mountain
 * hiking-boot-2' makes three pictures.
 */
export const postRows: PostRow[] = [
  {
    author: '李响',
    goods: ['防滑登山鞋', '羊毛徒步袜'],
    topic: '周末去山上',
    scenes: 'hiking-boot mountain hiking-boot-2',
    text: '穿着它走了三趟梧桐山，说点实话：第一趟脚后跟会磨，一定配厚袜子。第二趟开始就忘了脚上有鞋。\n\n下山踩到湿石板，没滑。平时穿 42 的买 42.5，脚趾前面要留一点。',
    said: '小鹿：女生 37 码，也要大半码吗？\n>李响：要的，下山脚会往前冲。\n>阿南：来店里试，我给你配袜子。\n骑行老梁：五十七岁的膝盖表示，鞋底软的更好走。',
  },
  {
    author: '程屿',
    goods: ['防滑登山鞋', '轻量防泼水双肩包'],
    topic: '周末去山上',
    scenes: 'sunrise-over-mountains camera',
    text: '凌晨四点上山拍日出，鞋和包都被露水打湿了，里面是干的。\n\n这双鞋最好的地方是不吵，山里那么安静，只听见自己喘气。',
    said: '林一舟：照片太好了，机位在哪里？\n>程屿：大梧桐山顶往东走两百米，有块平的石头。',
  },
  {
    author: '唐糖',
    goods: ['三分钟速开帐篷', '折叠露营椅'],
    topic: '周末去山上',
    scenes: 'camping camping-2',
    video: 'camping',
    text: '说三分钟就三分钟！我一个人，第一次，三分四十秒。收起来花了二十分钟，这个店家没写。',
    said: '阿森：收的时候先对折再拧一圈，十秒。\n>唐糖：你早说啊！',
  },
  {
    author: '黄小厨',
    goods: ['不粘平底煎锅', '散养土鸡蛋'],
    topic: '今天吃什么',
    scenes: 'cooking egg',
    text: '不粘锅的寿命，一半看锅，一半看你舍不舍得用小火。\n\n这口 26 的煎了两个月鸡蛋，晃一晃还会自己跑。别用铁铲，别趁热冲冷水，就这两条。',
    said: '石头：能煎牛排吗？\n>黄小厨：牛排还是铁锅，它怕烧太热。\n何以安：已下单，等一颗会跑的鸡蛋。',
  },
  {
    author: '小鹿',
    goods: ['小饭煲', '梅州客家丝苗米'],
    topic: '一个人的饭',
    scenes: 'cooked-rice curry-rice',
    text: '一个人住，最怕电饭锅一煮就是三天的量。\n\n这个小的刚好一碗半，配梅州的新米，什么菜都不用，加一勺猪油和酱油。妈妈视频的时候看见了，说：瘦了，但是会做饭了。',
    said: '老何：新米水要少放一点。\n可可：这段话看哭了。',
  },
  {
    author: '苏小满',
    goods: ['招牌红烧牛肉面', '阿婆油辣子'],
    topic: '今天吃什么',
    scenes: 'steaming-bowl hot-pepper',
    text: '牛肉面到家还烫，面和汤是分开装的，所以不坨。\n\n油辣子单独买一瓶。拌面、蘸饺子、抹馒头，三个星期见底，我没有偷吃，是它自己少的。',
    said: '陈阿婆：下次来，多给你装一勺。\n>苏小满：阿婆您也刷这个！\n米粒：辣不辣？\n>苏小满：香大于辣。',
  },
  {
    author: '江晚',
    goods: ['福鼎白牡丹', '耐热玻璃杯'],
    topic: '下午茶时间',
    scenes: 'teacup-without-handle books',
    text: '加班的下午，给自己泡一杯白牡丹。\n\n九十度的水，第一泡二十秒。喝到第五泡，稿子写完了，天也黑了。',
    said: '白茶：您是懂它的。\n顾北：能用保温杯泡吗？\n>白茶：可以，少放一半，别闷太久。',
  },
  {
    author: '沈知夏',
    goods: ['清爽防晒乳'],
    scenes: 'lotion-bottle beach-with-umbrella',
    text: '防晒只讲三件事：够不够量，肯不肯补，卸不卸得掉。\n\n这支两指长刚好一张脸，不泛白，洗面奶就能洗掉。在大梅沙待了一天，只有脚背黑了，因为忘了涂脚背。',
    said: '海蛎子：冲浪能用吗？\n>沈知夏：两小时补一次，可以的。',
  },
  {
    author: '木木',
    goods: ['香草种植套装', '仙人掌'],
    topic: '阳台上的春天',
    scenes: 'herb cactus potted-plant',
    text: '香草套装种下去第十九天。\n\n薄荷疯长，罗勒害羞，仙人掌没有表情。昨晚掐了两片叶子放进意面，突然觉得这六平方米是全世界最大的农场。',
    said: '朵朵：薄荷要单独一盆，不然它会占领阳台。\n>木木：已经来不及了。\n林一舟：晒不到太阳的阳台能种吗？\n>木木：薄荷可以，罗勒不行。',
  },
  {
    author: '何以安',
    goods: ['藤编收纳筐', '软毛扫把簸箕'],
    topic: '收纳有办法',
    scenes: 'basket broom',
    text: '二十八平方米的收纳心得：别买大柜子，买三个篮子。\n\n一个装遥控器和充电线，一个装零食，一个空着。空着的那个最重要。',
    said: '许嘉禾：下次进货要把这句话贴在篮子上。\n晚风：空着的那个，第二天就满了。',
  },
  {
    author: '可可',
    goods: ['真丝眼罩', '月亮小夜灯'],
    topic: '睡个好觉',
    scenes: 'night-with-stars crescent-moon',
    video: 'night-with-stars',
    text: '追剧人的睡前装备：眼罩压不到睫毛，小夜灯调到最暗一档。\n\n剧情还在脑子里，人已经睡着了。',
    said: '江晚：眼罩我也在用，第二个了。',
  },
  {
    author: '骑行老梁',
    goods: ['一体成型骑行头盔', '黄铜车铃'],
    topic: '骑车上班',
    scenes: 'bicycle bicycle-2',
    text: '头盔这东西，买贵的不如买天天肯戴的。\n\n这顶两百六十克，戴到公司忘了摘，被保安叫住。车铃声音很长，按一下，前面的大爷慢慢让，我也慢慢过。',
    said: '林一舟：同款车铃，邻居家小孩以为冰淇淋车来了。\n李响：头围 60 戴得下吗？\n>骑行老梁：后面有旋钮，放到最大刚好。',
  },
  {
    author: '老何',
    goods: ['手缝单肩托特包'],
    topic: '每天背的包',
    scenes: 'handbag briefcase',
    text: '女儿生日，托老周做的包。她说太贵，我说按十年算，一天三毛钱。\n\n她每天背着去驿站，里面装着电脑、对账本，还有我的降压药。',
    said: '老周皮具：十年后拿回来，我给它换一副新提手。\n许嘉禾：爸，你什么时候发的……\n>老何：你教我的。',
  },
  {
    author: '猫叔',
    goods: ['草编猫窝', '猫抓毛线球'],
    topic: '毛孩子的一天',
    scenes: 'cat-face yarn black-cat',
    text: '猫窝到货。老大进去，老二进去，老三坐在快递箱里。\n\n三天以后：老大在箱子里，老二在箱子里，老三在猫窝门口守着箱子。猫窝很好，箱子更好。',
    said: '向阳：狗也是这样。\n豆豆妈：孩子也是这样。\n>猫叔：那就放心了。',
  },
  {
    author: '向阳',
    goods: ['耐咬网球', '反光牵引绳'],
    topic: '毛孩子的一天',
    scenes: 'dog-face tennis',
    video: 'dog-face',
    text: '耐咬测试第 14 天：球还在，沙发没了。',
    said: '猫叔：哈哈哈哈哈。\n吴工：沙发腿能修，拿来。',
  },
  {
    author: '豆豆妈',
    goods: ['可水洗蜡笔', '儿童水彩套装'],
    topic: '带娃好物',
    scenes: 'crayon artist-palette kite',
    text: '能水洗，是真的能水洗。\n\n墙、桌子、豆豆的脸，还有爸爸的白衬衫，都验证过了。衬衫用温水加一点洗衣液，泡十分钟。',
    said: '唐糖：爸爸还好吗？\n>豆豆妈：他说那是第一幅挂在身上的画。',
  },
  {
    author: '吴工',
    goods: ['降噪头戴式蓝牙耳机', '矮轴机械键盘'],
    scenes: 'headphone keyboard',
    text: '耳机拆过一副（不是买来的这副），里面焊点干净，电池能换。\n\n能换电池的耳机，就是好耳机。降噪开到中档，地铁里听得见报站，听不见吵架。',
    said: '顾北：头大夹不夹？\n>吴工：戴眼镜两小时没感觉。\n林一舟：键盘声音大吗，办公室用。\n>吴工：比你叹气的声音小。',
  },
  {
    author: '陈默',
    goods: ['草莓鲜奶蛋糕'],
    topic: '下午茶时间',
    scenes: 'shortcake strawberry',
    text: '同行来交作业：这家的草莓蛋糕，奶油是当天打的，胚子里有一点点盐。\n\n我偷师三次了，还是差那一点盐。',
    said: '半糖小姐：是海盐，两克，别告诉别人。\n>陈默：全网都看见了。',
  },
  {
    author: '晚风',
    goods: ['桌面蓝牙音箱'],
    scenes: 'radio guitar',
    text: '木壳的音箱，放老歌的时候像房间里多了一个人。\n\n低音不夸张，深夜开三格，楼下没有来敲门。',
    said: '可可：楼下是我，好听。',
  },
  {
    author: '南风',
    goods: ['亚麻吊带长裙'],
    scenes: 'dress kimono',
    text: '自己家的裙子，自己穿了一个夏天才敢说：口袋能放下一部手机和一把钥匙，坐下来不皱得难看。\n\n棉麻会皱，这是它的脾气，不是毛病。',
    said: '米粒：160 穿会拖地吗？\n>南风：买长了拿来，免费改。',
  },
  {
    author: '梁老师',
    goods: ['偏光太阳镜', '登山指北针'],
    topic: '周末去山上',
    scenes: 'duck camera',
    text: '看鸟的人需要一副不反光的眼镜。偏光片能滤掉水面的反光，这是物理，也是黑脸琵鹭告诉我的。',
    said: '阿南：老师，店里打算把这句写在价签上。',
  },
  {
    author: '许嘉禾',
    goods: ['自动折叠伞'],
    scenes: 'umbrella potted-plant',
    text: '台风天，店门口借出去十一把伞，还回来十二把。\n\n多出来那把是谁的？抗风的，十骨的，挂在驿站门后面，等你来拿。',
    said: '老何：是隔壁小陈的。\n石头：这条街的人真好。',
  },
  {
    author: '阿南',
    goods: ['速干遮阳帽', '碳钢小煎锅'],
    topic: '周末去山上',
    scenes: 'camping-3 mountain-2',
    text: '一个人露营，锅不用大。这口小煎锅煎两根香肠、一个蛋，刚刚好，吃完拿雪（没有雪，拿湿巾）一擦。',
    said: '唐糖：香肠带几根？\n>阿南：一个人带两根，遇见人带五根。',
  },
  {
    author: '林一舟',
    goods: ['通勤公路车', '折叠车锁'],
    topic: '骑车上班',
    scenes: 'bicycle-3 cityscape',
    text: '骑车上班第一百天。从市民中心到公司七公里，比地铁快四分钟，比开车便宜一顿午饭。\n\n锁是包胶的，不会刮花车架。停在楼下一百天，车还在。',
    said: '骑行老梁：周末一起去大鹏？\n>林一舟：您等等我就去。\n小鹿：雨天怎么办？\n>林一舟：雨天坐地铁，不逞强。',
  },
  {
    author: '林一舟',
    goods: ['护眼台灯'],
    topic: '收纳有办法',
    scenes: 'light-bulb books-2',
    text: '换了台灯才发现，以前看不清的不是书，是桌子上的灰。\n\n色温调到中间，写字不刺眼。',
    waits: true,
  },
  {
    author: '林一舟',
    goods: ['双层玻璃水杯'],
    scenes: 'tumbler-glass',
    text: '这个杯子我有三只，多一只转给邻居，要的加微信 linyizhou95。',
    fault: '内容含有联系方式，请删除后重新提交',
  },
]

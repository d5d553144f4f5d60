// The platform's lessons for beginners. Columns: category, kind, picture or clip, title, text. In articles an empty line ends a paragraph,
// and "## " begins a heading.

export const lessonCategories = ['新手入门', '赚省攻略', '开店教程']

/**
 * `category` counts from 1, while `lessonCategories` counts from 0: 2 means 赚省攻略. What `picture`
 * holds depends on the kind. A note lists scenes with spaces between, the first being the cover;
 * an article names one scene; a video names a clip, so that camping leads to camping.mp4 and the
 * cover camping-1.
 */
export type LessonRow = [category: number, kind: 'note' | 'article' | 'video', picture: string, title: string, text: string]

/**
 * The order here is the order of reading, as `lessons` maps the rows without sorting. Only
 * articles become HTML; the text of a note keeps its line breaks, so "## " would show there as it
 * stands. Videos leave the text empty.
 */
export const lessonRows: LessonRow[] = [
  [1, 'article', 'waving-hand', '三分钟认识 Quvaro', `
这里有四件事：看附近的人在做什么，和他们聊天，顺手赚一点，再把钱花在楼下的店里。

## 底部的五个页签

首页放着你常用的入口，可以自己增减；视频往上滑；任务里有红包和悬赏；商城是街坊小店；我的，就是你的一切。

## 中间的加号

想说点什么，就点它。随记配图，文章写长一点的，视频录一段生活。

先去广场逛逛，关注三个有意思的人，这里就开始像你的了。`],
  [1, 'note', 'camera memo sparkles', '第一条随记，这样发更好看', '第一张图当封面，选最亮、主体最大的那张。\n\n标题写清楚一件事，比如「巷子里的牛肉面」，比「今天好开心」更容易被人看到。\n\n发布以后要等审核，通常不到一分钟。没通过也不用急，点「去修改」，原因写在上面。'],
  [1, 'video', 'sunrise-over-mountains', '三十秒学会拍视频：竖着拿，慢慢走', ''],
  [1, 'note', 'shield locked key', '保护好自己的账号', '设置一个只在这里用的密码，绑定手机号。\n\n客服不会问你要验证码，也不会让你转账。有人这样做，点右上角「举报」。\n\n不想被谁打扰，在他的主页点「拉黑」，他不会收到通知。'],
  [2, 'article', 'money-bag', '金币从哪里来，能换什么', `
签到、点赞、评论、发布、邀请朋友，都会得到金币。每天第一次做，奖励最多。

## 先做这三件

签到不要断，第七天翻倍。完善个人资料，一次二十金币。每天第一条评论，认真写，有五金币。

## 换什么

抽奖、道具和红包都用得上。金币不能转让，也没有人能代你领取，说能代领的都是骗子。`],
  [2, 'note', 'world-map wrapped-gift compass', '寻宝地图怎么玩', '打开任务页的地图，附近的宝箱会发光。走到店门口一百米以内，就可以打开。\n\n有的宝箱要口令，口令写在店里的牌子上，顺便吃碗面再走。\n\n过马路的时候，请把手机收起来。'],
  [2, 'video', 'steaming-bowl', '悬赏任务：看清步骤，截图再提交', ''],
  [2, 'note', 'red-envelope people-hugging', '邀请朋友，双方都有奖励', '「我的二维码」里有你的邀请海报，保存下来发给朋友。\n\n对方注册并实名以后，奖励会到账。自己邀请自己是不行的，系统看得出来。'],
  [3, 'article', 'convenience-store', '从申请到开张，一共五步', `
第一步，在「商家入驻」填写店铺资料，拍一张清楚的门头照。

第二步，上传营业执照，照片四个角都要在画面里。

## 审核期间可以做什么

把商品照片拍好。白天靠窗，一块白布，就够了。

第三步，绑定结算账户。第四步，上架至少三件商品。第五步，在随记里挂上商品，告诉大家你开张了。`],
  [3, 'note', 'package label memo', '商品标题怎么写，才会被搜到', '先写是什么，再写好在哪里，最后写规格。\n\n例：「沙糖桔 带叶小果 皮薄无渣」。\n\n不要写「最好」「第一」，会被退回来。'],
  [3, 'video', 'camping', '发货前检查三件事，售后少一半', ''],
]

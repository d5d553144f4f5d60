// The reward tasks of the sample world, and who has done them so far. Their entries go by the same rules as everybody's: each step is
// planned for its hour, and played.
import type { TaskStep } from '@/api/earning/reward'
import { chance, hour, minute, type World } from '../../../core/world'
import { when } from '../../../trade/hooks'
import { codeOf, passersBy, personBy } from '../../../world/people'
import { codePicture, picture } from '../../../world/pictures'
import { places } from '../../../world/places'
import { amountFor } from './amounts'
import { categories } from './categories'
import { review, signUp, submit } from './life'
import { newId, records, refusalOf, type Task } from './record'

/**
 * The size sits in the query, so the first ".svg" ends the file name. take relies on that when it
 * turns a sample picture into one of the doer's own.
 */
const scene = (thing: string) => picture(`scenes/${thing}.svg?w=600&h=800`)
const explain = (text: string, ...things: string[]): TaskStep => ({ type: 4, text, image_list: things.map(scene) })
const open = (link: string, text: string): TaskStep => ({ type: 1, link, text })
/** The code stands for a page of the sandbox's own. */
const scan = (page: string, text: string): TaskStep => ({ type: 2, text, image_list: [codePicture(page)] })
/**
 * Here link holds plain words, such as the name of a shop, and not an address as in open.
 */
const copy = (link: string, text: string): TaskStep => ({ type: 3, link, text })
/**
 * take hands in one picture for each of these steps, made from the first picture of the example.
 */
const proof = (text: string, thing: string): TaskStep => ({ type: 5, text, image_list: [scene(thing)] })
/**
 * However many of these a task asks for, take answers them with a single text.
 */
const information = (text: string): TaskStep => ({ type: 6, text, image_list: [] })

/**
 * What a sample leaves out is filled in by begin: crowd 0, once false, state 1. The states are
 * those of published tasks: 0 unpaid, 1 running, 2 paused, 3 being examined, 4 ended, 5 refused.
 */
interface Sample
  extends
    Pick<Task, 'name' | 'price' | 'places' | 'procedure' | 'verify'>,
    Partial<Pick<Task, 'crowd' | 'once' | 'state'>> {
  /**
   * A name for codeOf. It also decides whether the task is alone, by way of the list in played.
   */
  by: string
  /** Kind of task, or one of its projects. */
  of: string
  role?: number[]
}

/**
 * Position counts: begin dates each sample 9.13 hours before the one above it, so the list runs
 * from newest to oldest. Names have to stay unique, because history finds its task by name and
 * would get the first of two.
 */
const samples: Sample[] = [
  {
    by: '陈默',
    of: '探店体验',
    name: '探店打卡：拍一张刚出炉的面包',
    price: 6.5,
    places: 60,
    crowd: 38,
    procedure: [
      explain('每天下午三点出炉，到店拍一张面包的照片，光线亮一点', 'croissant', 'bread'),
      copy('默默烘焙', '进店报暗号，送一杯柠檬水'),
    ],
    verify: [proof('你拍的面包照片', 'croissant')],
  },
  {
    by: '阿青',
    of: '问卷反馈',
    name: '书店问卷：你多久逛一次书店',
    price: 2,
    places: 200,
    crowd: 126,
    once: true,
    procedure: [open('/sandbox/site/survey/bookshop', '一共五道题，一分钟左右')],
    verify: [proof('最后一页“提交成功”的截图', 'clipboard'), information('你最近读完的一本书')],
  },
  {
    by: '苏小满',
    of: '探店体验',
    name: '大众点评收藏面馆',
    price: 1.2,
    places: 300,
    crowd: 214,
    once: true,
    procedure: [copy('小满面馆', '在点评里搜索店名'), explain('进入店铺页面，点右上角的收藏', 'steaming-bowl')],
    verify: [proof('收藏后的店铺页面截图', 'steaming-bowl')],
  },
  {
    by: '许嘉禾',
    of: '问卷反馈',
    name: '驿站取件体验反馈',
    price: 5,
    places: 80,
    crowd: 41,
    role: [1],
    procedure: [
      explain('到禾木生活馆门口的驿站取一次件', 'package'),
      scan('/sandbox/site/survey/station', '扫码填写取件用了多久'),
    ],
    verify: [proof('取件后的驿站照片', 'package'), information('一句话建议')],
  },
  {
    by: '程屿',
    of: '助力投票',
    name: '给摄影展投一票',
    price: 0.8,
    places: 500,
    crowd: 367,
    procedure: [
      open('/sandbox/site/vote/shenzhen-bay', '找到37号《退潮》'),
      explain('点“投TA一票”，每天可以投一次', 'sunset'),
    ],
    verify: [proof('投票成功的截图', 'sunset')],
  },
  {
    by: '南风',
    of: '探店体验',
    name: '新款衬衫试穿返图',
    price: 18,
    places: 30,
    crowd: 12,
    role: [1, 2],
    procedure: [
      explain('到东门店里任选一件新款衬衫试穿', 'necktie', 'kimono'),
      explain('对着镜子拍两张全身照，不用露脸'),
    ],
    verify: [proof('正面照', 'kimono'), proof('侧面照', 'necktie')],
  },
  {
    by: '向阳',
    of: '点赞并关注',
    name: '点赞并关注',
    price: 0.6,
    places: 800,
    crowd: 502,
    procedure: [
      { type: 7, title: '上传视频号ID', text: '', video_account_ID: 'sphXiangYang01', video_ID: 'export-7f3a91' },
    ],
    verify: [proof('点赞后的视频截图', 'dog-face'), proof('关注后的主页截图', 'dog-face')],
  },
  {
    by: '白茶',
    of: '其他任务',
    name: '领地茶会签到',
    price: 12,
    places: 20,
    crowd: 9,
    role: [3],
    procedure: [explain('周六下午两点，香蜜公园湖边的长桌', 'teapot')],
    verify: [proof('和茶席的合影', 'teapot')],
  },

  {
    by: '林一舟',
    of: '探店体验',
    name: '莲花山日落机位打卡',
    price: 6,
    places: 20,
    procedure: [
      explain('日落前半小时到莲花山顶广场，站在雕像正前方往西拍', 'sunrise-over-mountains', 'sunset'),
      explain('带上一点树影，画面会更好看'),
    ],
    verify: [proof('你拍到的日落', 'sunset'), information('拍摄时间')],
  },
  {
    by: '林一舟',
    of: '问卷反馈',
    name: '周末徒步路线问卷',
    price: 1.5,
    places: 40,
    crowd: 17,
    once: true,
    state: 2,
    procedure: [open('/sandbox/site/survey/hiking', '五道题，一分钟')],
    verify: [proof('提交成功的截图', 'hiking-boot')],
  },
  {
    by: '许嘉禾',
    of: '图文转发',
    name: '图文转发',
    price: 0.8,
    places: 100,
    crowd: 36,
    procedure: [
      {
        type: 4,
        title: '分享内容',
        text: '禾木生活馆周年庆，楼下就能领一盆薄荷，先到先得。',
        image_list: [scene('potted-plant')],
      },
    ],
    verify: [proof('朋友圈截图，需要看得到发布时间', 'potted-plant')],
  },
  {
    by: '林一舟',
    of: '助力投票',
    name: '给徒步照片投票',
    price: 0.5,
    places: 10,
    crowd: 10,
    state: 4,
    procedure: [open('/sandbox/site/vote/wutong', '投给12号《云海》')],
    verify: [proof('投票成功的截图', 'mountain')],
  },
  {
    by: '林一舟',
    of: '其他任务',
    name: '加微信hiker2024领路线图',
    price: 1,
    places: 20,
    state: 5,
    procedure: [explain('添加好友后发送“路线”')],
    verify: [proof('聊天截图', 'world-map')],
  },
  {
    by: '林一舟',
    of: '注册小程序',
    name: '注册小程序',
    price: 1.2,
    places: 10,
    state: 0,
    procedure: [scan('/sandbox/cashier/mini-program?id=周末去哪爬', '扫码打开“周末去哪爬”')],
    verify: [proof('小程序个人页截图', 'mountain')],
  },
]

/**
 * "signed" and "too late" run the same code in take. Only the hours in history tell them apart: an
 * entry begun 2 hours ago is still open, while one begun 47.1 hours ago has outlived the day it
 * had for handing in.
 */
type End = 'signed' | 'handed in' | 'passed' | 'refused' | 'too late'

/** Who has done what, and how many hours ago they began. */
const history: [task: string, doer: string, ago: number, end: End][] = [
  ['莲花山日落机位打卡', '程屿', 70.4, 'passed'],
  ['莲花山日落机位打卡', '小鹿', 51.8, 'passed'],
  ['莲花山日落机位打卡', '晚风', 47.1, 'too late'],
  ['莲花山日落机位打卡', '李响', 20.6, 'refused'],
  ['莲花山日落机位打卡', '可可', 18.7, 'handed in'],
  ['莲花山日落机位打卡', '何以安', 8.2, 'handed in'],
  ['莲花山日落机位打卡', '猫叔', 2.9, 'handed in'],
  ['莲花山日落机位打卡', '米粒', 2, 'signed'],
  ['驿站取件体验反馈', '豆豆妈', 60.3, 'passed'],
  ['驿站取件体验反馈', '林一舟', 5.1, 'handed in'],
  ['驿站取件体验反馈', '吴工', 3.6, 'handed in'],
  ['书店问卷：你多久逛一次书店', '林一舟', 74.7, 'passed'],
  ['大众点评收藏面馆', '林一舟', 11.6, 'refused'],
  ['给摄影展投一票', '林一舟', 50.2, 'too late'],
  ['新款衬衫试穿返图', '林一舟', 2, 'signed'],
]

/**
 * Picked by entry id, so a replay gives the same words: entry 6 gets 6 % 4 = 2, the third answer.
 */
const answers = ['傍晚六点二十分', '已经完成，辛苦审核', '昨天下午五点多', '很方便，下次还来']

/** Somebody does a task up to a point. */
function take(world: World, task: Task, doer: string, end: End) {
  // signUp throws when the task can't be joined, for instance while it is paused, so callers have
  // to make sure beforehand. doer is a user_code, not a name.
  const entry = signUp(world, task, personBy(world, 'user_code', doer)!)
  // Counts from the moment it is called, so nested calls add up: a review planned inside the first
  // step comes 25 minutes plus the reading time after signing up.
  const after = (minutes: number, step: () => void) => world.plan(world.now() + minutes * minute, step)
  if (end === 'signed' || end === 'too late') return
  after(25, () => {
    // Tasks published through the app may carry their types as strings, such as '5', and attract
    // brings those here too. Without Number they would get no pictures.
    const proofs = task.verify.filter(({ type }) => Number(type) === 5)
    // Each picture becomes variant 2, 3 or 4 of the example: for entry 7 the first proof gets 2 +
    // (7 + 0) % 3 = 3, so "-3.svg". Neighbouring proofs differ, and a proof without an example
    // falls back to the camera.
    submit(world, entry, {
      pictures: proofs.map(({ image_list = [] }, at) =>
        (image_list[0] || scene('camera')).replace('.svg', `-${2 + ((entry.id + at) % 3)}.svg`),
      ),
      text: task.verify.some(({ type }) => Number(type) === 6) ? answers[entry.id % answers.length]! : '',
    })
    // Publishers whom nobody plays pass everything after a minute.
    const reading = task.alone ? 0.7 : 20 + (entry.id % 7) * 13
    // Reading takes 20 to 98 minutes; entry 5 waits 20 + 5 * 13 = 85. For a task that is alone it
    // is 0.7 minutes, so that a planned refusal comes before the pass that follows after one
    // minute.
    if (end === 'passed')
      after(reading, () => {
        // The entry may have left state 2 since it was handed in, and then there is nothing to
        // review.
        if (entry.state === 2) review(world, entry, true)
      })
    if (end === 'refused') after(reading, () => review(world, entry, false, '截图不完整，请按示例重新上传'))
  })
}

/** People near by find a new task, a few minutes after each other. */
export function attract(world: World, task: Task) {
  // The draw hangs on the person and the task id, so the same people find the same task on a
  // replay. Four at most come, which leaves a place free in a task of five.
  const finders = passersBy(world)
    .filter(({ user_code }) => chance(`${user_code} finds ${task.id}`) < 0.2)
    .slice(0, 4)
  for (const [at, person] of finders.entries()) {
    // Visits fall 7, 14, 21 and 28 minutes from now. Whether the task still takes this person is
    // asked at the visit, not when planning, because it may be paused or full by then and signUp
    // would throw.
    world.plan(world.now() + (at + 1) * 7 * minute, () => {
      if (!refusalOf(world, task, person)) take(world, task, person.user_code, 'handed in')
    })
  }
}

/**
 * Entries for these publishers' tasks wait for somebody to review them; the other samples are
 * marked alone.
 */
const played = ['林一舟', '许嘉禾']

/**
 * Puts the samples straight into the records, past publish and start, so they are neither examined
 * nor passed to attract. The oldest entry in history began 74.7 hours ago and the newest task is
 * 80 hours old, so no one signs up before a task exists.
 */
function begin(world: World) {
  const { tasks } = records(world)
  const { longitude, latitude } = places.市民中心
  for (const [at, { by, of, role = [], crowd = 0, once = false, state = 1, ...sample }] of samples.entries()) {
    // A title that no category or project has makes this throw when the world opens.
    const category = categories.flatMap(({ top, projects }) => [top, ...projects]).find(({ title }) => title === of)!.id
    tasks.push({
      ...sample,
      id: newId(world),
      publisher: codeOf(by),
      category,
      crowd,
      once,
      state,
      location: `${longitude},${latitude}`,
      alone: !played.includes(by),
      audience: { gender: 0, age: '0', range_type: 0, role },
      created: world.now() - (80 + at * 9.13) * hour,
      paid: state ? amountFor(sample.price, sample.places) : 0,
    })
  }
  for (const [name, doer, ago, end] of history) {
    // These hours lie in the past. take plans its further steps from world.now(), so it has to run
    // at the entry's own hour and can't be called directly from the loop.
    world.plan(world.now() - ago * hour, () =>
      take(
        world,
        tasks.find((task) => task.name === name)!,
        codeOf(doer),
        end,
      ),
    )
  }
}

// Importing this module only registers begin; the tasks and their history appear once a world
// opens.
when('opened', begin)

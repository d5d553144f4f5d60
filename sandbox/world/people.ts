// The people of the sample world. Every subject that needs somebody takes them from here.
import { between, chance, counter, day, pick, slice, type World } from '../core/world'
import { picture } from './pictures'
import { places, type PlaceKey } from './places'

export interface Person {
  id: number
  /** Invite code; names the person on every server. */
  user_code: string
  /** The same person on the mall server. */
  mall_uid: number
  mobile: string
  password: string
  nickname: string
  avatar: string
  /** Picture at the top of the home page. */
  bg_img: string
  signature: string
  /** 1 男, 2 女, 3 保密. */
  gender: 1 | 2 | 3
  /** "1995-04-12", empty when not told. */
  birthday: string
  /** "广东省 深圳市" */
  home_city: string
  /** "44,4403" */
  home_city_code: string
  /** 2 = member, whose contacts others can see. */
  user_type: 1 | 2
  /** 0 = no member, up to 3. */
  member_level: 0 | 1 | 2 | 3
  qq: string
  wechat: string
  email: string
  /** Selling one's contact and one's answers: 1 = on, 2 = off; prices in 元. */
  paid_view_mobile: 1 | 2
  view_mobile_price: number
  paid_chat_reply: 1 | 2
  chat_reply_price: number
  /** Milliseconds. */
  registered_at: number
  /** Where they were last seen, GCJ-02. */
  longitude: number
  latitude: number
}

const cities = {
  深圳: ['广东省 深圳市', '44,4403'],
  广州: ['广东省 广州市', '44,4401'],
  汕头: ['广东省 汕头市', '44,4405'],
  梅州: ['广东省 梅州市', '44,4414'],
  长沙: ['湖南省 长沙市', '43,4301'],
  武汉: ['湖北省 武汉市', '42,4201'],
  成都: ['四川省 成都市', '51,5101'],
  桂林: ['广西壮族自治区 桂林市', '45,4503'],
  厦门: ['福建省 厦门市', '35,3502'],
  西安: ['陕西省 西安市', '61,6101'],
  兰州: ['甘肃省 兰州市', '62,6201'],
  哈尔滨: ['黑龙江省 哈尔滨市', '23,2301'],
  杭州: ['浙江省 杭州市', '33,3301'],
  昆明: ['云南省 昆明市', '53,5301'],
  青岛: ['山东省 青岛市', '37,3702'],
  南昌: ['江西省 南昌市', '36,3601'],
} satisfies Record<string, [name: string, code: string]>

type Row = [
  nickname: string,
  face: string,
  gender: Person['gender'],
  birthday: string,
  from: keyof typeof cities,
  lives: PlaceKey,
  level: Person['member_level'],
  signature: string,
  background: string,
]

const rows: Row[] = [
  ['林一舟', 'panda', 1, '1995-04-12', '深圳', '市民中心', 2, '慢慢走，比较快', 'sunrise-over-mountains'],
  [
    '许嘉禾',
    'sunflower',
    2,
    '1988-09-03',
    '梅州',
    '景田',
    3,
    '禾木生活馆和门口的驿站都是我，取件喊一声',
    'potted-plant',
  ],
  ['柚子', 'hatching-chick', 3, '', '深圳', '市民中心', 0, '', 'seedling'],
  ['苏小满', 'fox', 2, '1996-05-21', '长沙', '岗厦', 2, '一碗面能解决的事，都不算事', 'steaming-bowl'],
  ['阿南', 'tiger-face', 1, '1992-11-08', '桂林', '梧桐山', 3, '周末不在家，在山上', 'mountain'],
  ['陈默', 'unicorn', 2, '1997-02-14', '厦门', '华侨城', 1, '烤箱预热中，请稍后再说话', 'shortcake'],
  ['小鹿', 'deer', 2, '1999-07-30', '成都', '科技园', 0, '新来的，请多带我玩', 'bicycle'],
  ['木木', 'koala', 1, '1990-03-12', '杭州', '香蜜湖', 1, '阳台六平方，种了四十七盆', 'tulip'],
  ['老周皮具', 'man-beard-light', 1, '1976-10-19', '广州', '东门', 1, '一针一线，缝了三十年', 'handbag'],
  ['陈阿婆', 'old-woman-light', 2, '1953-12-02', '汕头', '岗厦', 0, '汤好了，来吃', 'steaming-bowl-2'],
  [
    '半糖小姐',
    'woman-curly-hair-light',
    2,
    '1993-06-06',
    '厦门',
    '华侨城',
    2,
    '面包每天五点出炉，卖完就关门',
    'croissant',
  ],
  ['江晚', 'owl', 2, '1994-08-25', '武汉', '南头古城', 1, '晚上十点以后读书，其余时间想着读书', 'books'],
  ['大鱼', 'whale', 1, '1987-01-17', '青岛', '蛇口', 1, '渔港长大，认得每一种虾', 'sailboat'],
  ['何以安', 'rabbit-face', 2, '1998-10-10', '南昌', '水围', 0, '平平安安，按时吃饭', 'cherry-blossom'],
  ['七分甜', 'bear', 1, '2000-02-29', '广州', '东门', 0, '奶茶三分糖，人生七分甜', 'bubble-tea'],
  ['程屿', 'wolf', 1, '1991-09-15', '昆明', '深圳湾', 2, '拍照的，约拍请私信', 'sunset'],
  ['黄小厨', 'man-cook-light', 1, '1989-04-04', '广州', '八卦岭', 1, '下班就做饭，做饭就发帖', 'shallow-pan-of-food'],
  ['沈知夏', 'swan', 2, '1995-06-21', '杭州', '海上世界', 2, '护肤只讲成分，不讲玄学', 'lotus'],
  ['阿强', 'crab', 1, '1984-08-08', '汕头', '八卦岭', 1, '砂锅粥，现点现煮，等二十分钟', 'pot-of-food'],
  ['猫叔', 'cat-face', 1, '1979-05-01', '成都', '翠竹', 0, '家有三只，都是捡的', 'cat-face'],
  ['豆豆妈', 'front-facing-baby-chick', 2, '1990-12-12', '长沙', '景田', 2, '带娃第五年，还在学', 'kite'],
  ['李响', 'horse-face', 1, '1993-03-03', '西安', '深圳湾', 1, '跑过十一个马拉松，膝盖还好', 'running-shoe'],
  ['米粒', 'hamster', 2, '2001-11-11', '武汉', '华强北', 0, '什么都想试试', 'ferris-wheel'],
  ['骑行老梁', 'boar', 1, '1968-07-07', '广州', '红树林', 1, '五十岁开始骑车，骑到了拉萨', 'bicycle-2'],
  ['顾北', 'polar-bear', 1, '1996-01-20', '哈尔滨', '车公庙', 0, '来深圳第三年，还是怕热', 'cityscape'],
  ['阿青', 'frog', 2, '1986-04-23', '桂林', '南头古城', 1, '开了一家不怎么赚钱的书店', 'books-2'],
  ['小舒', 'cow-face', 2, '1999-09-09', '昆明', '岗厦', 0, '菌子季请假，谁也别拦我', 'mushroom'],
  ['吴工', 'robot', 1, '1982-02-18', '西安', '华强北', 2, '能修的都不扔', 'laptop'],
  ['海蛎子', 'otter', 1, '1994-06-30', '青岛', '大梅沙', 0, '有浪的时候别找我', 'water-wave'],
  ['晚风', 'butterfly', 2, '1992-10-24', '厦门', '海上世界', 1, '弹琴给海听', 'guitar'],
  ['唐糖', 'pig-face', 2, '1997-08-19', '成都', '东门', 1, '减肥从明天开始', 'doughnut'],
  ['阿森', 'evergreen-tree', 1, '1988-03-21', '昆明', '梧桐山', 1, '做木头的人', 'camping'],
  ['向阳', 'dog-face', 1, '1998-05-04', '长沙', '莲花山公园', 0, '我家狗比我有名', 'dog-face'],
  ['白茶', 'teacup-without-handle', 2, '1985-03-27', '厦门', '香蜜湖', 2, '一壶茶的时间', 'teapot'],
  ['梁老师', 'glasses', 1, '1974-09-10', '武汉', '莲花山公园', 1, '教物理的，周末看鸟', 'owl'],
  ['可可', 'monkey-face', 2, '2000-12-25', '广州', '水围', 0, '追剧、追光、追末班地铁', 'night-with-stars'],
  ['石头', 'moai', 1, '1991-07-14', '兰州', '八卦岭', 0, '拉面要二细的', 'man-climbing'],
  ['南风', 'woman-light', 2, '1987-05-16', '广州', '东门', 1, '做衣服，也做不合身的人的朋友', 'kimono'],
  ['朵朵', 'tulip', 2, '1995-02-04', '昆明', '香蜜湖', 1, '花店六点开门，先到先挑', 'tulip-2'],
  ['老何', 'man-white-hair-light', 1, '1960-11-23', '梅州', '景田', 0, '退休了，帮女儿看驿站', 'deciduous-tree'],
]

/** Whom each of them has invited. */
export const teams: Record<string, string[]> = {
  苏小满: ['林一舟'],
  林一舟: ['许嘉禾', '李响', '猫叔'],
  许嘉禾: ['老何', '何以安', '木木', '豆豆妈'],
  李响: ['骑行老梁', '顾北'],
  猫叔: ['向阳', '米粒', '可可'],
  阿南: ['阿森', '唐糖'],
  骑行老梁: ['石头'],
}

/** Nobody was here before whoever has invited them. */
function daysHere(nickname: string): number {
  const inviter = Object.keys(teams).find((one) => teams[one]!.includes(nickname))
  return between(0.6, 1, `${nickname}since`) * (inviter ? daysHere(inviter) : 1100)
}

const people = rows.map(
  ([nickname, face, gender, birthday, from, lives, level, signature, background], index): Person => {
    const id = index + 1
    const member = level > 0
    return {
      id,
      user_code: `A${10_000 + id}`,
      mall_uid: 50_000 + id,
      mobile: String(13_800_000_000 + id),
      password: 'quvaro123',
      nickname,
      avatar: picture(`faces/${face}.svg`),
      bg_img: picture(`scenes/${background}.svg?w=750&h=570`),
      signature,
      gender,
      birthday,
      home_city: cities[from][0]!,
      home_city_code: cities[from][1]!,
      user_type: member ? 2 : 1,
      member_level: level,
      qq: member ? String(Math.floor(between(2e8, 3e9, `${nickname}qq`))) : '',
      wechat: member ? `quvaro_${10_000 + id}` : '',
      email: member ? `a${10_000 + id}@example.com` : '',
      // One in six sells contact and advice.
      paid_view_mobile: chance(nickname) < 0.17 ? 1 : 2,
      view_mobile_price: chance(nickname) < 0.17 ? 9.9 : 0,
      paid_chat_reply: chance(nickname) < 0.17 ? 1 : 2,
      chat_reply_price: chance(nickname) < 0.17 ? 1.99 : 0,
      registered_at: Date.now() - (nickname === '柚子' ? day / 24 : daysHere(nickname) * day),
      longitude: Number((places[lives].longitude + between(-0.006, 0.006, `${nickname}x`)).toFixed(6)),
      latitude: Number((places[lives].latitude + between(0, 0.006, `${nickname}y`)).toFixed(6)),
    }
  },
)

/**
 * Ready accounts: somebody who uses the app, a merchant with a shop and a post station, one who came an hour ago, a salesman of the mall
 * who operates it, too, and a second merchant.
 */
export const [buyer, merchant, newcomer, salesman, secondMerchant] = people as [Person, Person, Person, Person, Person]

/** Ready accounts that have a past. */
export const players = [buyer, merchant, salesman, secondMerchant]

function known(nickname: string) {
  const person = people.find((one) => one.nickname === nickname)
  if (!person) throw new Error(`nobody is called ${nickname}`)
  return person
}
/** For tables that name people of the sample world, whatever they call themselves by now. */
export const idOf = (nickname: string) => known(nickname).id
export const codeOf = (nickname: string) => known(nickname).user_code

export const operator = salesman

/** The number of an identity card: where it was issued, the birthday, an odd digit for men, and the check digit. */
export function identityCardOf({ id, gender, birthday, home_city_code }: Person) {
  const digits = `${home_city_code.slice(-4)}00${birthday.replaceAll('-', '')}${String(id * 2 + (gender % 2)).padStart(3, '0')}`
  const sum = [...digits].reduce((total, digit, at) => total + Number(digit) * (2 ** (17 - at) % 11), 0)
  return digits + '10X98765432'[sum % 11]
}

/** Somebody of the sample world, whatever they have changed since. */
export const sampleById = (id: number) => people[id - 1]!
export const codeById = (id: number) => sampleById(id).user_code

/** Everybody with an account, the ones who registered since included. */
export const accounts = slice((): Person[] => people.map((person) => ({ ...person })))

/** Who has been here for long. Every past that the sample world makes up is theirs: whoever has just come begins with nothing. */
export const regulars = (world: World) => accounts(world).filter(({ id }) => id <= people.length && id !== newcomer.id)

/** Regulars whom nobody logs in as. They come upon what others offer, and take part by themselves. */
export const passersBy = (world: World) => regulars(world).filter(({ id }) => id > 5)

/** Somebody by one of the names that the servers know them by. */
export const personBy = (world: World, key: 'id' | 'user_code' | 'mall_uid' | 'mobile', value: unknown) =>
  accounts(world).find((person) => String(person[key]) === String(value))

const gone = {
  id: 0,
  mall_uid: 0,
  avatar: picture('faces/ghost.svg'),
  nickname: '已注销用户',
  gender: 3,
  member_level: 0,
} as const

/** Somebody as lists name them, also once their account is gone. */
export const personOrGone = (world: World, user_code: string | undefined): Person | typeof gone =>
  personBy(world, 'user_code', user_code) ?? gone

const nextId = counter(() => people.length)

/** Somebody new. Ids go on even when the last account was deleted. */
export function register(world: World, mobile: string, password: string) {
  const id = nextId(world)
  const person: Person = {
    ...newcomer,
    id,
    user_code: `A${10_000 + id}`,
    mall_uid: 50_000 + id,
    mobile,
    password,
    nickname: `用户${mobile.slice(-4)}`,
    avatar: picture(`faces/${pick(['penguin', 'cat-face', 'duck', 'lion', 'dolphin', 'raccoon'], mobile)}.svg`),
    registered_at: world.now(),
  }
  accounts(world).push(person)
  return person
}

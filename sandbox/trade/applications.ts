// How a store comes into the mall: somebody applies with its papers; the mall's operator, or the salesman whose code the
// application carries, lets it in or refuses it. What was refused can be mended and sent again.
import type { SentApplication } from '@/api/mall/merchant'
import { day, slice, type World } from '../core/world'
import { addressAt } from '../world/districts'
import { codeOf, identityCardOf, operator, personBy } from '../world/people'
import { picture } from '../world/pictures'
import { categories, type Category } from '../world/shops'
import { freeOfCharge } from './freights'
import { byId, deny, newId, trade, type Store } from './records'
import { creditCode, freshSettings, licenceOf, companyName, cardSides } from './store-settings'

export interface Application {
  id: number
  /** A person by `user_code`, like `salesman` and `decided_by`. */
  applicant: string
  papers: SentApplication
  state: 'waiting' | 'passed' | 'refused'
  /** Why it was refused. */
  reason: string
  made_at: number
  decided_at?: number
  decided_by?: string
  /** Who brings the store in. */
  salesman?: string
  /** The store that it has become. */
  store?: number
}

export const storeCategories = Object.keys(categories) as Category[]
export const storeTypes = ['旗舰店', '专营店', '自营']

const frontOf = (name: string, category: Category) =>
  picture(`shops/${categories[category]}.svg?text=${encodeURIComponent(name)}`)

/** Papers for the stores of the sample world, as if they had applied like others. */
type Applying = Pick<Store, 'id' | 'category' | 'address' | 'salesman'> & { type?: string }
function samplePapers(world: World, name: string, applicant: string, store: Applying): SentApplication {
  const { id, category, type = '专营店', address, salesman = '' } = store
  const person = personBy(world, 'user_code', applicant)!
  const { nickname, mobile } = person
  const sides = cardSides(person)
  return {
    mer_name: name,
    merchant_category_id: storeCategories.indexOf(category) + 1,
    mer_type_id: storeTypes.indexOf(type) + 1,
    salesman_invite_code: salesman,
    mer_avatar: frontOf(name, category),
    images: licenceOf(name, id),
    social_name: companyName(name),
    social_credit_code: creditCode(id),
    social_deadline: 1,
    social_credit_code_begin: '20210318',
    social_credit_code_expires: '29991231',
    social_start: '2021-03-18',
    social_end: '',
    business_scope: `${category}的零售；国内贸易代理。`,
    prov_code: '44',
    area_code: '4403',
    prov_name: '广东省',
    area_name: '深圳市',
    address: address.replace(/^深圳市/, ''),
    name: nickname,
    phone: mobile,
    legal_cert_id: identityCardOf(person),
    legal_deadline: 0,
    legal_cert_id_begin: '20160520',
    legal_cert_id_expires: '20360520',
    legal_start: '2016-05-20',
    legal_end: '2036-05-20',
    legal_image: [sides.sfz_z, sides.sfz_f],
    ...sides,
    other_qualifications: '',
    code: '',
    addred_text: '广东省深圳市',
    citys: [],
  }
}

type Sample = [name: string, applicant: string, category: Category, address: string, days: number, reason?: string]
const samples: Sample[] = [
  ['小厨私房菜', '黄小厨', '本地美食', '深圳市福田区八卦岭八卦二路 42 号', 2],
  ['南风裁缝铺', '南风', '服饰鞋包', '深圳市罗湖区东门中路 2047 号', 1],
  [
    '一舟的咖啡角',
    '林一舟',
    '茶酒饮料',
    '深圳市福田区莲花路 1120 号',
    9,
    '营业执照照片模糊，看不清统一社会信用代码，请重新拍摄后提交',
  ],
]

/** The newest first. */
export const applications = slice((world): Application[] => {
  const now = world.now()
  const passed = trade(world).stores.map((store): Application => ({
    id: store.id,
    applicant: store.owner,
    papers: samplePapers(world, store.name, store.owner, store),
    state: 'passed',
    reason: '',
    made_at: store.opened_at - 3 * day,
    decided_at: store.opened_at,
    decided_by: store.salesman ?? operator.user_code,
    salesman: store.salesman,
    store: store.id,
  }))
  const open = samples.map(([name, nickname, category, address, days, reason = ''], at): Application => ({
    id: 201 + at,
    applicant: codeOf(nickname),
    state: reason ? 'refused' : 'waiting',
    reason,
    made_at: now - days * day,
    salesman: operator.user_code,
    papers: samplePapers(world, name, codeOf(nickname), {
      category,
      address,
      id: 201 + at,
      salesman: operator.user_code,
    }),
    ...(reason && { decided_at: now - (days - 1) * day, decided_by: operator.user_code }),
  }))
  return [...open, ...passed].sort((one, other) => other.made_at - one.made_at)
})

export const applicationBy = (world: World, id: unknown) => byId(applications(world), id, '申请记录不存在')

/** The salesman that it names looks after it. Without one the mall's operator does, until it has become a store. */
export const looksAfter = ({ salesman, state }: Application, person: string) =>
  salesman ? salesman === person : state !== 'passed' && person === operator.user_code

/** A phone number is the account of one merchant's back office. */
export function checkPhone(world: World, phone: string, applicant: string) {
  const isTaken = applications(world).some(
    (one) => one.applicant !== applicant && one.state !== 'refused' && one.papers.phone === phone,
  )
  if (isTaken) throw deny('该手机号已被其他商户使用')
}

const needed: [field: keyof SentApplication, otherwise: string][] = [
  ['mer_name', '请输入门店名称'],
  ['merchant_category_id', '请选择商户分类'],
  ['mer_type_id', '请选择店铺类型'],
  ['images', '请上传营业执照'],
  ['social_name', '请输入企业名称'],
  ['social_credit_code', '请输入统一社会信用码'],
  ['address', '请输入门店详细地址'],
  ['sfz_z', '请上传联系人证件'],
  ['sfz_f', '请上传联系人证件'],
  ['name', '请输入联系人姓名'],
  ['legal_cert_id', '请输入联系人身份证号'],
]

/** Refuses papers that can't be taken. Gives the salesman whom they name. */
export function checkPapers(world: World, applicant: string, papers: SentApplication, mended?: Application) {
  for (const [field, otherwise] of needed) if (!papers[field]) throw deny(otherwise)
  if (mended?.state === 'passed') throw deny('申请已通过，无需重复提交')
  checkPhone(world, papers.phone, applicant)
  const salesman = papers.salesman_invite_code && personBy(world, 'user_code', papers.salesman_invite_code)?.user_code
  if (salesman === undefined) throw deny('商户邀请码不存在')
  return salesman || undefined
}

/** A new application, or a mended one: it waits again. */
export function apply(world: World, applicant: string, papers: SentApplication, mended?: Application) {
  const salesman = checkPapers(world, applicant, papers, mended)
  const list = applications(world)
  const application: Application = mended ?? {
    id: newId(world),
    applicant,
    papers,
    state: 'waiting',
    reason: '',
    made_at: 0,
  }
  Object.assign(application, {
    papers: { ...papers, code: '' },
    state: 'waiting',
    reason: '',
    made_at: world.now(),
    salesman,
  })
  list.splice(0, list.length, application, ...list.filter((one) => one !== application))
  return application
}

/** Creates its store. Buyers learn about it once the merchant has filled in the rest. */
function open(world: World, { applicant, papers, salesman }: Application): Store {
  const { stores } = trade(world)
  const { longitude, latitude } = personBy(world, 'user_code', applicant)!
  const category = storeCategories[papers.merchant_category_id - 1] ?? '家居日用'
  const front = frontOf(papers.mer_name, category)
  const store: Store = {
    id: Math.max(...stores.map(({ id }) => id)) + 1,
    owner: applicant,
    name: papers.mer_name,
    category,
    type: storeTypes[papers.mer_type_id - 1] ?? '专营店',
    logo: papers.mer_avatar || picture(`signs/${categories[category]}.svg`),
    picture: front,
    phone: papers.phone,
    address: `${papers.prov_name}${papers.area_name}${papers.address}`,
    district: addressAt([longitude, latitude]).district,
    longitude,
    latitude,
    hours: '09:00-21:00',
    score: 5,
    followers: 0,
    about: '',
    staff: [],
    freights: [freeOfCharge()],
    ways: ['express'],
    open: true,
    own: false,
    shares: false,
    channel_ratio: 0,
    opened_at: world.now(),
    salesman,
    settings: freshSettings(),
  }
  stores.push(store)
  return store
}

/** The outcome. Without a reason to refuse it the store is let in. */
export function decideApplication(world: World, application: Application, by: string, reason = '') {
  if (application.state !== 'waiting') throw deny('该申请已审核')
  Object.assign(application, { state: reason ? 'refused' : 'passed', reason, decided_at: world.now(), decided_by: by })
  if (!reason) application.store = open(world, application).id
}

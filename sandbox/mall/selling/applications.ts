// Applications for a store, as applicants write them and as the mall's people look at them.
import type {
  ApplicationRegion,
  applySubmitApi,
  applyUpdateApi,
  getApplicationRegionsApi,
  getBusinessLicenseInfoApi,
  getIdentityCardInfoApi,
  getIntentionDetailApi,
  getIntentionListApi,
  judgePhoneMerApi,
  SentApplication,
  SettlementApplication,
} from '@/api/mall/merchant'
import type {
  ApplicationDetails,
  auditApplicationApi,
  EnterpriseEntry,
  getApplicationDetailsApi,
  getEnterprisesApi,
  getSalesmanChannelApi,
} from '@/api/mall/salesman'
import { notify } from '../../content/chats/news'
import { redeemCodes } from '../../content/sms'
import { realNames } from '../../content/real-names'
import { answer, mallPaged, operations, saying, type Call } from '../../core/server'
import { day, timeText, type World } from '../../core/world'
import {
  applicationBy,
  applications,
  apply,
  checkPapers,
  checkPhone,
  decideApplication,
  looksAfter,
  storeCategories,
  storeTypes,
  type Application,
} from '../../trade/applications'
import { waitsForSalesman } from '../../trade/products'
import { deny, storeBy, trade } from '../../trade/records'
import { isSalesman } from '../../trade/rights'
import { companyName, creditCode } from '../../trade/store-settings'
import { operator, personBy, type Person } from '../../world/people'
import { regionsBelow } from '../../world/regions'

const states = { waiting: 0, passed: 1, refused: 2 } as const

function toSent({ http }: Call, { id, papers, state, reason, made_at, store }: Application): SettlementApplication {
  return {
    ...papers,
    images: papers.images ? [papers.images] : [],
    mer_intention_id: id,
    mer_id: store ?? 0,
    status: states[state],
    fail_msg: reason,
    create_time: timeText(made_at),
    login_url: store ? `${new URL(http.req.url).origin}/sandbox/site/merchant` : '',
  }
}

/** Applications of others are refused like missing ones. */
function own({ world, me }: Call, id: unknown) {
  const application = applicationBy(world, id)
  if (application.applicant !== me.user_code) throw deny('申请记录不存在')
  return application
}

/** Applicants have an answer within fifteen working days, whoever has time to look at it. */
function decideLater(world: World, application: Application) {
  const { made_at } = application
  world.plan(made_at + 7 * day, () => {
    if (application.state !== 'waiting' || application.made_at !== made_at) return
    decideApplication(world, application, application.salesman ?? operator.user_code)
    tellApplicant(world, application)
  })
}

function send(call: Call, mended?: Application) {
  const { world, me } = call
  const papers = call.data as SentApplication
  checkPapers(world, me.user_code, papers, mended)
  // Whoever has to correct something needs their code once more.
  redeemCodes(world, { mobile: papers.phone, event: 'intention', code: papers.code })
  decideLater(world, apply(world, me.user_code, papers, mended))
  return saying('提交成功')
}

/** The operator looks at everything, a salesman at what carries their code. */
function audited(call: Call) {
  const application = applicationBy(call.world, call.data.mer_intention_id)
  const { user_code } = call.me
  if (user_code !== operator.user_code && user_code !== application.salesman) throw deny('您没有权限进行此操作')
  return application
}

/** One row of a salesman's lists. A store is where it stands by now, an applicant's shop where they live. */
function toEntry(world: World, application: Application): EnterpriseEntry {
  const { id, papers, applicant, store: storeId, made_at, decided_at, decided_by, reason } = application
  const store = storeId ? storeBy(world, storeId) : undefined
  const { latitude, longitude } = store ?? personBy(world, 'user_code', applicant)!
  return {
    mer_intention_id: id,
    mer_id: storeId ?? 0,
    mer_name: store?.name ?? papers.mer_name,
    mer_avatar: store?.logo ?? papers.mer_avatar,
    prov_name: papers.prov_name,
    area_name: papers.area_name,
    address: `${papers.prov_name}${papers.area_name}${papers.address}`,
    lat: latitude,
    lang: longitude,
    create_time: timeText(made_at),
    audit_time: timeText(decided_at),
    fail_msg: reason,
    audit_user_name: personBy(world, 'user_code', decided_by)?.nickname ?? '',
    product_count: trade(world).products.filter(
      (product) => product.store === storeId && waitsForSalesman(world, product),
    ).length,
  }
}

/** Whose identity card somebody photographs: their own. */
const identityOf = (world: World, { user_code, nickname, id }: Person) =>
  realNames(world).get(user_code) ?? {
    name: nickname,
    identity_card: `4403041996${String(id).padStart(2, '0')}15${id % 10}21X`.slice(0, 18),
  }

function tellApplicant(world: World, { applicant, papers: { mer_name }, reason }: Application) {
  if (reason)
    notify(
      world,
      applicant,
      '入驻申请未通过',
      `“${mer_name}”的入驻申请未通过：${reason}。在“商家入驻”的申请记录里可以修改后重新提交。`,
    )
  else
    notify(
      world,
      applicant,
      '入驻申请已通过',
      `“${mer_name}”已入驻Quvaro商城。在商城“我的”页点“切换商家身份”，就可以上架商品了。`,
    )
}

export default operations({
  'GET intention/lst': answer<typeof getIntentionListApi>((call) =>
    mallPaged(
      applications(call.world).filter(({ applicant }) => applicant === call.me.user_code),
      call.data,
      (application) => toSent(call, application),
    ),
  ),
  'GET intention/detail/:id': answer<typeof getIntentionDetailApi>((call) => toSent(call, own(call, call.params.id))),
  'GET judgePhoneMer': answer<typeof judgePhoneMerApi>(({ world, me, data }) => {
    checkPhone(world, data.phone, me.user_code)
  }),
  'POST h5/merchant/applySubmit': answer<typeof applySubmitApi>((call) => send(call)),
  'POST h5/merchant/applyUpdate': answer<typeof applyUpdateApi>((call) =>
    send(call, own(call, call.data.mer_intention_id)),
  ),
  'POST h5/merchant/get_address': answer<typeof getApplicationRegionsApi>(() =>
    regionsBelow(0).map(({ id, name }): ApplicationRegion => ({
      title: name,
      value: String(id),
      cities: regionsBelow(id).map((city) => ({ title: city.name, value: String(city.id), cities: [] })),
    })),
  ),

  // What the recognition service reads
  'POST h5/merchant/getBusinessLicenseInfo': answer<typeof getBusinessLicenseInfoApi>(({ me, data }) => {
    if (!data.image) throw deny('请上传图片')
    return {
      name: companyName(me.nickname),
      reg_num: creditCode(me.id),
      business: '日用百货、预包装食品的零售；国内贸易代理。',
      establish_date: '20210318',
      valid_period: '29991231',
    }
  }),
  'POST h5/merchant/getIdentityCardInfo': answer<typeof getIdentityCardInfoApi>(({ world, me, data }) => {
    if (!data.image) throw deny('请上传图片')
    const { name, identity_card: code } = identityOf(world, me)
    return { code: 1, msg: '识别成功', result: { code, name, issueDate: '20160520', expiryDate: '20360520' } }
  }),

  // The audit
  'GET h5/salesman/get_user_channel': answer<typeof getSalesmanChannelApi>((call) => {
    const is_channel_salesman = isSalesman(call)
    return { is_channel_salesman, salesman_invite_code: is_channel_salesman ? call.me.user_code : '' }
  }),
  'POST h5/salesman/get_enterprises_list': answer<typeof getEnterprisesApi>(({ world, me, data }) =>
    applications(world)
      .filter(
        (application) => looksAfter(application, me.user_code) && states[application.state] === Number(data.status),
      )
      .map((application) => toEntry(world, application)),
  ),
  'POST h5/salesman/get_apply_details': answer<typeof getApplicationDetailsApi>((call): ApplicationDetails => {
    const application = audited(call)
    const { merchant_category_id, mer_type_id } = application.papers
    return {
      ...toSent(call, application),
      category_name: storeCategories[merchant_category_id - 1] ?? '',
      type_name: storeTypes[mer_type_id - 1] ?? '',
    }
  }),
  'POST h5/salesman/audit': answer<typeof auditApplicationApi>((call) => {
    const isRefused = Number(call.data.status) === 2
    const reason = String(call.data.fail_msg ?? '')
    if (isRefused && !reason) throw deny('请填写驳回原因')
    const application = audited(call)
    decideApplication(call.world, application, call.me.user_code, isRefused ? reason : '')
    tellApplicant(call.world, application)
    return saying(isRefused ? '已驳回' : `${storeBy(call.world, application.store).name}已入驻`)
  }),
})

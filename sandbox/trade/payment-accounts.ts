// The way of a store to payments of its own: the first provider looks at its account, the second one has a contract signed.
import type { SplitAccount } from '@/api/mall/merchant-payments'
import { dateText, type World } from '../core/world'
import { deny, type Store } from './records'

const reviewTime = 20_000

/** What a reviewer finds wrong with an account. */
function flaw(world: World, account: SplitAccount) {
  const today = dateText(world.now()).replaceAll('-', '')
  const isOver = (end: string) => /^\d{8}$/.test(end) && end < today
  if (isOver(account.social_credit_code_expires)) return '营业执照已过期，请更新后重新提交'
  if (isOver(account.legal_cert_id_expires)) return '法人身份证已过期，请更新后重新提交'
  return ''
}

export function openAccount(world: World, store: Store, sent: SplitAccount) {
  if (store.settings.account?.status === 0) throw deny('资料审核中，请勿重复提交')
  const account: SplitAccount = { ...sent, status: 0, feedback: '' }
  store.settings.account = account
  world.plan(world.now() + reviewTime, () => {
    account.feedback = flaw(world, account)
    account.status = account.feedback ? 2 : 1
  })
}

/** For the second provider's contract. It is there to be signed once the provider has looked at the store. */
export function applyForContract(world: World, { settings }: Store) {
  if (settings.account?.status !== 1) throw deny('请先完善分账信息')
  if (settings.huiju.status === 2) throw deny('已完成进件，无需重复申请')
  settings.huiju = { status: 0, mch_status: 0, feedback: '' }
  world.plan(world.now() + reviewTime, () => {
    settings.huiju = { status: 2, mch_status: 1, feedback: '' }
  })
}

export function signContract({ settings: { huiju } }: Store) {
  if (huiju.status === 2 && huiju.mch_status === 1) huiju.mch_status = 2
}

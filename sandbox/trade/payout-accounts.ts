// Where people are paid out to: the bank cards that they have saved in the mall, and one account each at the payment provider.
import type { BankCard, SentSettleAccount } from '@/api/mall/payouts'
import { banks } from '../content/banks'
import { dateText, drop, slice, type World } from '../core/world'
import { buyer, merchant, secondMerchant } from '../world/people'
import { byId, deny, newId } from './records'

/** Banks as the payment provider numbers them. */
export const providerBanks = banks.map(({ id, bank_name }) => ({
  bank_name,
  bank_code: String(300 + id).padStart(4, '0'),
}))
const bankNamed = (name: string) => providerBanks.find(({ bank_name }) => bank_name === name)
const bankNumbered = (code: unknown) => providerBanks.find(({ bank_code }) => bank_code === code)

type OwnCard = BankCard & { owner: string }

const sampleCard = (
  id: number,
  { user_code, nickname }: typeof buyer,
  bank_name: string,
  card_number: string,
  is_default: boolean,
): OwnCard => ({
  id,
  owner: user_code,
  name: nickname,
  bank_name,
  bank_code: bankNamed(bank_name)!.bank_code,
  card_number,
  is_default,
})

const cards = slice((): OwnCard[] => [
  sampleCard(1, buyer, '招商银行', '6214837550019289', true),
  sampleCard(2, buyer, '中国工商银行', '6222024000098765437', false),
  sampleCard(3, merchant, '中国建设银行', '6217003810012345677', true),
  sampleCard(4, secondMerchant, '中国农业银行', '6228480123456789015', true),
])

export const cardsOf = (world: World, person: string) => cards(world).filter(({ owner }) => owner === person)

const ownCard = (world: World, person: string, id: unknown) => byId(cardsOf(world, person), id, '银行卡不存在')

/** The last digit checks the others. */
const isCardNumber = (number: string) =>
  /^\d{12,19}$/.test(number) &&
  [...number]
    .reverse()
    .reduce(
      (sum, digit, at) => sum + [Number(digit), ((Number(digit) * 2) % 10) + Math.floor(Number(digit) / 5)][at % 2]!,
      0,
    ) %
    10 ===
    0

export function saveCard(
  world: World,
  person: string,
  sent: Pick<BankCard, 'id' | 'name' | 'card_number' | 'bank_code'>,
) {
  const name = sent.name.trim()
  const bank = bankNumbered(sent.bank_code)
  if (!name) throw deny('请输入持卡人姓名')
  if (!isCardNumber(sent.card_number)) throw deny('请输入正确的银行卡号')
  if (!bank) throw deny('请选择银行')
  const known = Number(sent.id) ? ownCard(world, person, sent.id) : undefined
  const own = cardsOf(world, person)
  if (own.some((one) => one !== known && one.card_number === sent.card_number)) throw deny('该银行卡已添加')
  const card = { name, card_number: sent.card_number, ...bank }
  if (known) Object.assign(known, card)
  else cards(world).push({ ...card, id: newId(world), owner: person, is_default: !own.length })
}

/** The next card takes the place of the default one. */
export function removeCard(world: World, person: string, id: unknown) {
  const card = ownCard(world, person, id)
  drop(cards(world), card)
  const [next] = cardsOf(world, person)
  if (card.is_default && next) next.is_default = true
}

// At the payment provider

export type SettlementAccount = SentSettleAccount & { id: number; bank_name: string }

/** By `user_code`. */
export const settlementAccounts = slice(() => new Map<string, SettlementAccount>())

export function saveSettlementAccount(world: World, person: string, sent: SentSettleAccount) {
  const bank = bankNumbered(sent.bank_code)
  const today = dateText(world.now()).replaceAll('-', '')
  if (!/^[1-9]\d{16}[\dX]$/.test(sent.cert_no)) throw deny('请输入正确的身份证')
  if (sent.cert_end_date < today) throw deny('身份证已过有效期')
  if (!isCardNumber(sent.card_no)) throw deny('请输入正确的银行卡号')
  if (!bank) throw deny('请输入银行名称')
  settlementAccounts(world).set(person, {
    ...sent,
    ...bank,
    id: settlementAccounts(world).get(person)?.id ?? newId(world),
  })
}

// The bank cards that people of the earning area are paid out to.
import type { packetApi } from '@/api/earning/packet'
import { answer, operations, paged, refuse, type Call, type Fields } from '../../core/server'
import { counter, drop, slice } from '../../core/world'
import { buyer, merchant } from '../../world/people'
import { banks } from '../banks'

/**
 * `number` is text because a number of 19 digits can't be held exactly as a JavaScript number.
 * `bank` is the name, not the id that forms send.
 */
interface Card {
  id: number
  owner: string
  bank: string
  number: string
}

/** The newest first. */
const cards = slice((): Card[] => [
  { id: 3, owner: merchant.user_code, bank: '招商银行', number: '6214830100006226' },
  { id: 2, owner: merchant.user_code, bank: '中国建设银行', number: '6217003810012345678' },
  { id: 1, owner: buyer.user_code, bank: '中国工商银行', number: '6222024000098765432' },
])
/**
 * The highest id among the sample cards.
 */
const nextId = counter(() => 3)

/**
 * Takes the id from the request unless the caller passes one. A card of somebody else is refused
 * as if it didn't exist.
 */
export function ownCard({ world, me, data }: Call, id: unknown = data.id) {
  const card = cards(world).find((one) => String(one.id) === String(id) && one.owner === me.user_code)
  if (!card) throw refuse(500, '银行卡不存在')
  return card
}

const shown = ({ id, bank, number }: Card) => ({ id, bank_name: bank, card_number: number })

/** What a bank would refuse at once. */
function read({ world, me }: Call, data: Fields, own?: Card) {
  // Numbers may be typed in groups: "6222 0240 0009" becomes "622202400009", which at 12 digits is
  // just long enough.
  const number = String(data.card_number ?? '').replace(/\s/g, '')
  const bank = banks.find(({ id }) => id === Number(data.bank_id))
  if (!bank) throw refuse(500, '选择开户行')
  if (!/^\d{12,19}$/.test(number)) throw refuse(500, '银行卡号不正确')
  // `own` is the card being edited, left out so that it can keep its number. Only cards of the
  // same person are compared.
  if (cards(world).some((one) => one !== own && one.owner === me.user_code && one.number === number))
    throw refuse(500, '该银行卡已添加')
  return { bank: bank.bank_name, number }
}

export default operations({
  'GET userBank/getUserBankCardList': answer<typeof packetApi.getUserBankCardListApi>(({ world, me, data }) =>
    paged(
      cards(world).filter(({ owner }) => owner === me.user_code),
      data,
      shown,
    ),
  ),
  'GET userBank/getBankCardDetail': answer<typeof packetApi.getBankCardDetailAPi>((call) => shown(ownCard(call))),
  'POST userBank/saveBankCard': answer<typeof packetApi.saveBankCardApi>((call) => {
    // `read` throws before the list is touched, so a refused card isn't added.
    cards(call.world).unshift({ id: nextId(call.world), owner: call.me.user_code, ...read(call, call.data) })
  }),
  'POST userBank/editBanCard': answer<typeof packetApi.editBanCardApi>((call) => {
    const card = ownCard(call)
    // Changes the card in place: id, owner and its position in the list stay as they are.
    Object.assign(card, read(call, call.data, card))
  }),
  'POST userBank/delBank': answer<typeof packetApi.delBankApi>((call) => drop(cards(call.world), ownCard(call))),
})

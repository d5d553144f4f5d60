// Rice grains that the ready accounts have been given, and what they have done with them so far.
import { day, type World } from '../core/world'
import { buyer, players, type Person } from '../world/people'
import { exchangeable, exchangeCoupons } from './coupon-market'
import { when } from './hooks'
import { cardsOf, saveSettlementAccount, settlementAccounts } from './payout-accounts'
import { newId, newSn } from './records'
import { promise, type Sediment } from './sediments'
import { pay } from './wallets'
import { withdraw } from './withdrawals'

const rewards: [ago: number, amount: number, title: string, note: string][] = [
  [88.3, 66.6, '新春活动赠送', '平台赠送'],
  [76.1, 860, '团队奖励', '十月团队消费达标'],
  [46.4, 1240.5, '团队奖励', '十一月团队消费达标'],
  [33.2, 18.8, '生日礼物', '平台赠送'],
  [16.1, 915.25, '团队奖励', '十二月团队消费达标'],
]

/** What friends and the team have bought. */
const promised: [ago: number, worth: number, source: string, kind: Sediment['kind']][] = [
  [44.3, 1260, '团队消费奖励', 'exchange coupons'],
  [35.2, 2480, '好友消费分享', 'rice grains'],
  [26.2, 860, '团队消费奖励', 'rice grains'],
  [17.1, 1975, '好友消费分享', 'exchange coupons'],
  [8.1, 3300, '团队消费奖励', 'rice grains'],
]

const settlement = (person: Person, card_no: string) =>
  ({
    name: person.nickname,
    cert_no: '440300199504121234',
    cert_validity_type: 0,
    cert_begin_date: '20180612',
    cert_end_date: '20380612',
    mobile_no: person.mobile,
    card_no,
    bank_code: '0304',
    prov_id: '440000',
    area_id: '440300',
  }) as const

/** To the first card, or to the account at the payment provider. */
function cashOut(
  world: World,
  { user_code, nickname }: Person,
  amount: number,
  way: 'bank card' | 'settlement account',
) {
  const account = settlementAccounts(world).get(user_code)!
  const [card] = cardsOf(world, user_code)
  const { name, bank_name } = way === 'bank card' ? card! : account
  const number = way === 'bank card' ? card!.card_number : account.card_no
  withdraw(world, user_code, nickname, { way, amount, holder: name, bank: bank_name, number, picture: '' })
}

when('opened', (world) => {
  const ago = (days: number, step: () => void) => world.plan(world.now() - days * day, step)
  for (const { user_code } of players) {
    for (const [days, amount, title, note] of rewards) {
      const cause = `${title === '团队奖励' ? 'reward' : 'gift'} ${days} days before`
      ago(days, () => pay(world, user_code, 'rice grains', amount, { cause, title, note }))
    }
    for (const [days, worth, source, kind] of promised) {
      ago(days, () => promise(world, { person: user_code, source, kind, sn: newSn(world, newId(world)) }, worth))
    }
    ago(3.2, () => {
      if (exchangeable(world, user_code))
        exchangeCoupons(world, user_code, Math.ceil(exchangeable(world, user_code) / 2))
    })
  }
  // An account that was closed too early, and the one that there is now.
  ago(20.3, () => {
    saveSettlementAccount(world, buyer.user_code, settlement(buyer, '6212264000004512873'))
    cashOut(world, buyer, 100, 'settlement account')
  })
  ago(19.5, () => saveSettlementAccount(world, buyer.user_code, settlement(buyer, '6217850000123456787')))
  ago(12.1, () => cashOut(world, buyer, 200, 'settlement account'))
  ago(8.4, () => cashOut(world, buyer, 100, 'bank card'))
  ago(0.4, () => cashOut(world, buyer, 100, 'settlement account'))
})

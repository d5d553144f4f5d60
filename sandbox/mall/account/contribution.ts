// What somebody's contribution is made of, and the credit that it earns them.
import type { MallUserInfo } from '@/api/mall/shared'
import { sum, yuan } from '../../core/amounts'
import type { World } from '../../core/world'
import { comingContributions, contributions } from '../../trade/sediments'
import { balanceOf, entriesOf } from '../../trade/wallets'

type Parts = keyof typeof contributions

export function contributionOf(world: World, person: string): Partial<MallUserInfo> {
  const entries = entriesOf(world, person, 'contribution')
  const from = (part: Parts) =>
    yuan(sum(entries.filter(({ title }) => title === contributions[part]).map(({ amount }) => amount)))
  const gained = sum(entries.filter(({ amount }) => amount > 0).map(({ amount }) => amount))
  return {
    contribution: yuan(balanceOf(world, person, 'contribution')),
    person_contribution: from('person_contribution'),
    team_contribution: from('team_contribution'),
    merchant_contribution: from('merchant_contribution'),
    destroy_contribution: yuan(-sum(entries.filter(({ amount }) => amount < 0).map(({ amount }) => amount))),
    freeze_contribution: yuan(sum(comingContributions(world, person).map(({ amount }) => amount))),
    country_bonus_boss_price_limit: Math.min(100, 60 + Math.floor(gained / 50)),
    bonus_boss_price_limit: gained ? Math.min(950, 600 + Math.floor(gained / 10)) : '',
  }
}

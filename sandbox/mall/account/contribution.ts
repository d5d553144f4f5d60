// What somebody's contribution is made of, and the credit that it earns them.
import type { MallUserInfo } from '@/api/mall/shared'
import { amountOf, yuan } from '../../core/amounts'
import type { World } from '../../core/world'
import { comingContributions, contributions } from '../../trade/sediments'
import { balanceOf, entriesOf } from '../../trade/wallets'

type Parts = keyof typeof contributions

export function contributionOf(world: World, person: string): Partial<MallUserInfo> {
  const entries = entriesOf(world, person, 'contribution')
  const from = (part: Parts) => yuan(amountOf(entries.filter(({ title }) => title === contributions[part])))
  const gained = amountOf(entries.filter(({ amount }) => amount > 0))
  return {
    contribution: yuan(balanceOf(world, person, 'contribution')),
    person_contribution: from('person_contribution'),
    team_contribution: from('team_contribution'),
    merchant_contribution: from('merchant_contribution'),
    destroy_contribution: yuan(-amountOf(entries.filter(({ amount }) => amount < 0))),
    freeze_contribution: yuan(amountOf(comingContributions(world, person))),
    country_bonus_boss_price_limit: Math.min(100, 60 + Math.floor(gained / 50)),
    bonus_boss_price_limit: gained ? Math.min(950, 600 + Math.floor(gained / 10)) : '',
  }
}

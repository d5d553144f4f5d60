/*
 * Checks that the sample world's made-up past keeps its order in time, across invitations and
 * store applications.
 */
import { expect, test } from 'vitest'
import { createSandbox } from '#sandbox/index'
import { applications } from '../trade/applications'
import { inviters } from './inviters'
import { personBy } from './people'

test('nobody has invited a friend or applied for a store before they joined', () => {
  const { world } = createSandbox()
  const joined = (code: string) => personBy(world, 'user_code', code)!.registered_at
  // Pairs of a person and a moment by which they must have joined; for an inviter, that is when
  // the invited one registered.
  const pasts = [
    ...[...inviters(world)].map(([invited, inviter]) => [inviter, joined(invited)] as const),
    ...applications(world).map(({ applicant, made_at }) => [applicant, made_at] as const),
  ]
  expect(pasts.filter(([person, at]) => at < joined(person))).toEqual([])
})

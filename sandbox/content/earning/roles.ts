// The roles that people pay for in the earning area: member, experience officer of a district, landlord.
import { day, slice, type World } from '../../core/world'
import { accounts, buyer, personBy, type Person } from '../../world/people'
import { territoriesOf } from './territories'

/** Until when somebody is a member, by `user_code`. */
const memberships = slice(
  (world) =>
    new Map(
      accounts(world)
        .filter(({ member_level }) => member_level > 0)
        .map(({ user_code, id }) => [user_code, world.now() + (78 + ((id * 11) % 260)) * day]),
    ),
)

export const memberUntil = (world: World, { user_code }: Person) => memberships(world).get(user_code)

/** The new time is added to what is left. The highest grade counts. */
export function extendMembership(world: World, person: Person, level: Person['member_level'], days: number) {
  const { user_code } = person
  const start = Math.max(world.now(), memberUntil(world, person) ?? 0)
  const end = start + days * day
  memberships(world).set(user_code, end)
  Object.assign(person, { user_type: 2, member_level: Math.max(level, person.member_level) })
  world.plan(end, () => {
    // Renewed meanwhile, or gone.
    if (memberships(world).get(user_code) !== end) return
    memberships(world).delete(user_code)
    Object.assign(personBy(world, 'user_code', user_code) ?? {}, { user_type: 1, member_level: 0 })
  })
  return { start, end }
}

/** Experience officers by the code of their district: `user_code`s. */
export const officers = slice(() => new Map([['440309', new Set([buyer.user_code])]]))

export const isOfficer = (world: World, { user_code }: Person) =>
  [...officers(world).values()].some((some) => some.has(user_code))
export const isLandlord = (world: World, { user_code }: Person) => territoriesOf(world, user_code).length > 0

export const roleNames: Record<number, string> = { 1: '会员', 2: '体验官', 3: '领主' }
export const rolesOf = (world: World, person: Person) => [
  ...(person.member_level > 0 ? [1] : []),
  ...(isOfficer(world, person) ? [2] : []),
  ...(isLandlord(world, person) ? [3] : []),
]

/** Any of them: lower prices for red packets, and packet rain. The lottery is for members alone. */
export const hasRole = (world: World, person: Person) => rolesOf(world, person).length > 0

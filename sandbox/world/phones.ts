// The accounts that have been used on each phone. Its users change between them without a password.
import { slice, type World } from '../core/world'
import type { Person } from './people'

export interface SavedAccount {
  id: number
  /** The phone's push client id. Until the app has told it, the phone goes by its user's `user_code`. */
  phone: string
  user_code: string
  /** False once the user has logged out or changed the password: then they must log in again. */
  open: boolean
}

const saved = slice(() => ({ lastId: 0, all: [] as SavedAccount[] }))

export const savedAccounts = (world: World): readonly SavedAccount[] => saved(world).all

const onPhone = (world: World, phone: string, user_code: string) =>
  saved(world).all.find((account) => account.phone === phone && account.user_code === user_code)

export function saveAccount(world: World, phone: string, { user_code }: Person) {
  const state = saved(world)
  const known = onPhone(world, phone, user_code)
  if (known) known.open = true
  else state.all.push({ id: (state.lastId += 1), phone, user_code, open: true })
}

export function renamePhone(world: World, from: string, to: string) {
  removeSaved(world, ({ phone, user_code }) => phone === from && onPhone(world, to, user_code) !== undefined)
  for (const account of saved(world).all) if (account.phone === from) account.phone = to
}

/** Every phone has to ask for a login again. */
export function closeAccount(world: World, user_code: string) {
  for (const account of saved(world).all) if (account.user_code === user_code) account.open = false
}

export function removeSaved(world: World, which: (account: SavedAccount) => boolean) {
  const state = saved(world)
  state.all = state.all.filter((account) => !which(account))
}

import { groups } from '../content/groups'
import { dialogSocket } from '../core/dialogs'

export default dialogSocket('group_chat', (world, id) =>
  groups(world).find((group) => group.id === Number(id))?.members.map(({ user_code }) => user_code) ?? [])

// The team rooms. Everybody hears all of them; pages keep to the room that they show.
import { dialogSocket } from '../core/dialogs'
import { accounts } from '../world/people'

export default dialogSocket('group_explosive', (world) => accounts(world).map(({ user_code }) => user_code))

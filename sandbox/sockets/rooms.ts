// The team rooms. Everybody hears all of them; pages keep to the room that they show.
import { dialogSocket } from '../core/dialogs'
import { push } from '../core/sockets'
import { slice, timeText, type World } from '../core/world'
import { accounts } from '../world/people'

const lastMessage = slice(() => ({ id: 500_000 }))
const everybody = (world: World) => accounts(world).map(({ user_code }) => user_code)

export default dialogSocket('group_explosive', {
  membersOf: everybody,
  say(world, { user_code, nickname, avatar }, id, said) {
    push(world, 'group_explosive', everybody(world), {
      event: 'event_talk',
      data: {
        ...said, receiver_id: id, sender_id: user_code, nickname, avatar, role: 2,
        msg_id: lastMessage(world).id += 1, created_at: timeText(world.now()),
      },
    })
  },
})

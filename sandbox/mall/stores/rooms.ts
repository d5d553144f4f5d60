// Team rooms as the app sees them: what the stores offer, one's own rooms, who sits where, and what came out of it.
import type {
  AutoTeam,
  createJoinRoomApi,
  ExplosiveRoom,
  getAutoTeamDetailApi,
  getMerchantRoomListApi,
  getMoreRoomsApi,
  getMyRoomsApi,
  getRoomRewardsApi,
  getRoomSeatsApi,
  getRoomTeamListApi,
  getTypeRoomsApi,
  MerchantRoomType,
  roomPromptApi,
  setupAutoTeamApi,
  updateAutoTeamApi,
} from '@/api/mall/rooms'
import { sum, yuan } from '../../core/amounts'
import { answer, mallPaged, operations, type Call } from '../../core/server'
import { timeText, type World } from '../../core/world'
import { deny, newId, storeBy, trade } from '../../trade/records'
import {
  autoJoinOf,
  codeOfRoom,
  fillUp,
  joinByItself,
  purses,
  roomBy,
  rooms,
  roomTypeBy,
  sitsIn,
  takeSeat,
  type AutoJoin,
  type Room,
  type RoomType,
} from '../../trade/rooms'
import { balanceOf } from '../../trade/wallets'
import { personBy } from '../../world/people'
import { userOf } from '../users'

const toRoom = (world: World, room: Room): ExplosiveRoom => ({
  room_id: room.id,
  integral: yuan(room.type.points),
  room_code: codeOfRoom(room),
  start_time: timeText(room.started_at),
  end_time: timeText(room.ended_at),
  status: room.ended_at ? 2 : 1,
  nickname: userOf(world, room.seats[0]!.person).nickname,
})

const toType = ({ world, me }: Call, type: RoomType): MerchantRoomType => {
  const all = rooms(world).rooms.filter((room) => room.type === type)
  return {
    mer_room_id: type.id,
    name: `${type.points}积分房`,
    integral: yuan(type.points),
    team_num: all.filter(({ ended_at }) => !ended_at).length,
    join_team: all.some((room) => sitsIn(room, me.user_code)),
  }
}

function pointsAt({ world, me }: Call, store: number) {
  const [order_integral, out_integral] = purses(store).map((money) => balanceOf(world, me.user_code, money)) as [
    number,
    number,
  ]
  return { order_integral: yuan(order_integral), out_integral: yuan(out_integral) }
}

const typesOf = (call: Call, store: number) =>
  rooms(call.world)
    .types.filter((type) => type.store === store)
    .map((type) => toType(call, type))

/** One's own, the newest first; completed ones with status 2. */
const ownRooms = ({ world, me, data }: Call, fits: (room: Room) => boolean = () => true) =>
  rooms(world)
    .rooms.filter(
      (room) => sitsIn(room, me.user_code) && Boolean(room.ended_at) === (Number(data.status) === 2) && fits(room),
    )
    .reverse()

const toAuto = (auto: AutoJoin | undefined): AutoTeam | undefined =>
  auto && {
    id: auto.id,
    status: ({ 'set up': 0, running: 1, ended: 2 } as const)[auto.state],
    mer_room_id: auto.type.id,
    integral: yuan(auto.type.points),
    auto_num: auto.limit,
    join_num: auto.joined,
  }

const ownExits = ({ world, me }: Call) => rooms(world).exits.filter((exit) => exit.person === me.user_code)

export default operations({
  'GET explosive/room/teamList': answer<typeof getRoomTeamListApi>((call) => {
    const { world, data } = call
    const stores = trade(world).stores.filter(({ id }) => rooms(world).types.some((type) => type.store === id))
    const news = ownExits(call).filter(({ read }) => !read.has('out'))
    return {
      ...mallPaged(stores, data, ({ id, name, logo }) => {
        const team = typesOf(call, id)
        return {
          mer_id: id,
          mer_name: name,
          mer_avatar: logo,
          count: team.length,
          team,
          ...pointsAt(call, id),
          setup_auto_team: { auto_team: toAuto(autoJoinOf(world, call.me.user_code, id)) },
        }
      }),
      out_prompt: {
        is_prompt: news.length > 0,
        prompt_msg: '您的爆单房已满员出局，出局积分和兑换券已到账。',
        merchant: [...new Set(news.map(({ room }) => storeBy(world, room.type.store).name))],
      },
    }
  }),
  'GET explosive/merchantRoom/list': answer<typeof getMerchantRoomListApi>((call) => {
    const store = Number(call.data.mer_id)
    const points = pointsAt(call, store)
    const all = yuan(sum([Number(points.order_integral), Number(points.out_integral)]))
    return { team: typesOf(call, store), ...points, user_integral: all, total_integral: all }
  }),
  'POST explosive/userRoom/createJoin': answer<typeof createJoinRoomApi>(({ world, me, data }) => {
    const room = takeSeat(world, me.user_code, roomTypeBy(world, data.mer_room_id))
    fillUp(world, room)
    return { room_id: room.id }
  }),

  'GET explosive/autoTeam/detail': answer<typeof getAutoTeamDetailApi>(({ world, me, data }) => ({
    auto_team: toAuto(autoJoinOf(world, me.user_code, Number(data.mer_id))),
  })),
  'POST explosive/autoTeam/setup': answer<typeof setupAutoTeamApi>(({ world, me, data }) => {
    const type = roomTypeBy(world, data.mer_room_id)
    const known = autoJoinOf(world, me.user_code, type.store)
    if (known?.state === 'running') throw deny('结束后才能修改设置')
    const limit = Number(data.auto_num) || 0
    if (known) Object.assign(known, { type, limit, joined: 0, state: 'set up' })
    else rooms(world).autos.push({ id: newId(world), person: me.user_code, type, limit, joined: 0, state: 'set up' })
  }),
  'POST explosive/autoTeam/updateStatus': answer<typeof updateAutoTeamApi>(({ world, me, data }) => {
    const auto = rooms(world).autos.find(({ id, person }) => id === Number(data.id) && person === me.user_code)
    if (!auto) throw deny('请先设置自动入队')
    auto.state = Number(data.status) === 1 ? 'running' : 'ended'
    joinByItself(world, auto)
  }),
  'GET explosive/userRoom/users': answer<typeof getRoomSeatsApi>(({ world, me, data }) => {
    const room = roomBy(world, data.room_id)
    // Phone numbers are for those who play together.
    if (!sitsIn(room, me.user_code)) throw deny('您不在该房间中')
    return {
      room: toRoom(world, room),
      users: room.seats.map(({ location, person: code, at }) => {
        const user = userOf(world, code)
        const known = personBy(world, 'user_code', code)
        return {
          ...user,
          location,
          user_code: code,
          unique_tag: String(user.uid),
          card_num: known?.member_level || undefined,
          phone: known?.mobile ?? '',
          create_time: timeText(at),
        }
      }),
    }
  }),
  'GET explosive/room/pageList': answer<typeof getMyRoomsApi>((call) => {
    const { world, data } = call
    const own = ownRooms(call)
    const stores = [...new Set(own.map(({ type }) => type.store))]
    return mallPaged(stores, data, (store) => {
      const here = own.filter(({ type }) => type.store === store)
      return {
        mer_id: store,
        mer_name: storeBy(world, store).name,
        ...pointsAt(call, store),
        count: here.length,
        room: here.slice(0, 3).map((room) => toRoom(world, room)),
      }
    })
  }),
  'GET explosive/room/more': answer<typeof getMoreRoomsApi>((call) =>
    mallPaged(
      ownRooms(call, ({ type }) => type.store === Number(call.data.mer_id)),
      call.data,
      (room) => toRoom(call.world, room),
    ),
  ),
  'GET explosive/merchantRoom/team': answer<typeof getTypeRoomsApi>((call) =>
    mallPaged(
      ownRooms(call, ({ type }) => type.id === Number(call.data.mer_room_id)),
      call.data,
      (room) => toRoom(call.world, room),
    ),
  ),

  'GET explosive/room/RewardList': answer<typeof getRoomRewardsApi>((call) => {
    const { world, me, data } = call
    const type = Number(data.mer_room_id)
    // Everybody sees what came out of the rooms that they were in.
    const exits = rooms(world)
      .exits.filter(({ room }) => room.type.id === type && sitsIn(room, me.user_code))
      .reverse()
    const own = exits.some((exit) => exit.person === me.user_code && !exit.read.has('reward'))
    return {
      ...mallPaged([...new Set(exits.map((exit) => exit.person))], data, (code) => ({
        unique_tag: String(userOf(world, code).uid),
        reward: exits
          .filter((exit) => exit.person === code)
          .map(({ room, at, times, coupons }) => ({
            room_id: room.id,
            room_code: codeOfRoom(room),
            create_time: timeText(at),
            times,
            price: yuan(coupons),
          })),
      })),
      prompt: { is_prompt: own, prompt_msg: '您有新的分房奖励，兑换券已放入您的钱包。' },
    }
  }),
  'POST explosive/room/prompt': answer<typeof roomPromptApi>((call) => {
    for (const { read } of ownExits(call)) read.add(call.data.type)
  }),
})

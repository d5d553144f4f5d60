// The map of the earning tab. It is never empty: what the sample world has lies around whoever looks.
import type { moneyHomeApi } from '@/api/earning/home'
import type { AreaQuery } from '@/api/earning/shared'
import { yuan } from '../../core/amounts'
import { answer, operations, type Call } from '../../core/server'
import { chance, type World } from '../../core/world'
import { trade } from '../../trade/records'
import { accounts, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { pointIn } from '../../world/places'
import { areApart } from '../blacklist'
import { posts, statusOf } from '../posts/record'
import { hasInvited, realNames } from '../real-names'
import { coinsOf } from './coins'
import { exclusion, isPlaced, leftIn, published, whereabouts } from './packets'
import { personAsSent } from './tasks/as-sent'
import { entriesOf, isOpen, isWithinReach, tasks } from './tasks/record'
import { areaName, territoryAt } from './territories'

/**
 * In degrees of latitude, the unit in which around does its sums.
 */
const metre = 1 / 111_195

/** A spot in reach, always the same one for the same number, and neighbouring numbers far from each other. */
function around(location: string, number: number) {
  const [longitude = 0, latitude = 0] = location.split(',').map(Number)
  // 2.4 radians are about 137.5 degrees, so neighbouring numbers point in quite different
  // directions.
  const angle = number * 2.4
  // Between 200 and 519 metres: number 1 gives 297, number 4 gives 200 + 388 % 320 = 268. As 97
  // and 320 share no factor, 320 numbers in a row all get different distances.
  const far = (200 + ((number * 97) % 320)) * metre
  // A degree of longitude shrinks with the cosine of the latitude. At 60 degrees it is half as
  // long, so the offset is doubled to keep the distance in metres.
  const across = (far * Math.cos(angle)) / Math.cos((latitude * Math.PI) / 180)
  return `${(longitude + across).toFixed(6)},${(latitude + far * Math.sin(angle)).toFixed(6)}`
}

/** Everybody has one. */
const starsOf = (world: World, { user_code, member_level }: Person) =>
  1 + member_level + Number(hasInvited(world, user_code)) + Number(realNames(world).has(user_code))

/** Those that somebody may open, and their own. The luckier find more. */
function packetsFor({ world, me, data }: Call, placed: boolean) {
  // The sender is spared the exclusion rules, so they see their own packet even if its conditions
  // leave them out. Once they have opened it, it goes from their map as from anybody else's.
  const open = published(world).filter(
    (packet) =>
      leftIn(packet) > 0 &&
      isPlaced(world, packet) === placed &&
      !packet.draws.some(({ person }) => person === me.user_code) &&
      (packet.sender === me.user_code || !exclusion(world, packet, me)),
  )
  // The limit holds for each of the two lists. One star allows 6 packets; a member of level 2 who
  // has invited somebody and proved their name has 5 stars and gets up to 10. A packet without a
  // place is put near the viewer, at the same spot for the same id.
  return open.slice(0, 5 + starsOf(world, me)).map(({ id, sender, place }) => {
    const { id: user_id, avatar, nickname, member_level } = personAsSent(world, sender)
    return {
      rpk_id: id,
      user_id,
      avatar,
      nickname,
      ...(placed && { member_level, location: place?.join(',') ?? around(data.location, id) }),
    }
  })
}

/**
 * The lucky star list must stay in step with starsOf: each tile stands for one of its terms and
 * repeats its test. In the list of people nearby the spot follows from the position after
 * filtering, so when somebody drops out, those behind them move.
 */
export default operations({
  'GET money/homepage': answer<typeof moneyHomeApi.moneyHomepageApi>((call) => {
    const { world, me, data } = call
    // territoryAt is asked only about an area that has a name. For others the result is falsy, and
    // the reply reports status 0.
    const landlord = areaName(String(data.area_code)) && territoryAt(world, data.area_code).owner
    const here = pointIn(data.location)
    // Noted before the packets are picked, because exclusion is handed the person but not the
    // location of this call. An unreadable location leaves the last known one in place.
    if (here) whereabouts(world).set(me.user_code, here)
    // Station hours lose their full-hour zeros: '09:30-18:00' becomes '09:30-18'. Tasks are left
    // out if they are closed, out of reach, one's own or already taken by this person, and their
    // number adds the real takers to the crowd figure.
    return {
      user: { gold: coinsOf(world, me.user_code), star: starsOf(world, me) },
      red_packet: packetsFor(call, false),
      member_red_packet: packetsFor(call, true),
      welfare_post: trade(world)
        .stations.filter(({ open }) => open)
        .map(({ id, store, name, logo, address, days, hours }) => ({
          id,
          mer_id: store,
          name: name.replace(/驿站$/, ''),
          logo,
          address,
          location: around(data.location, 3 * id),
          open_day: days,
          open_time: hours.replace(/:00(?=-|$)/g, ''),
        })),
      reward_task: tasks(world)
        .filter((task) => isOpen(task) && isWithinReach(task, data as AreaQuery) && task.publisher !== me.user_code)
        .map((task) => ({ task, takers: entriesOf(world, task) }))
        .filter(({ takers }) => !takers.some(({ doer }) => doer === me.user_code))
        .map(({ task: { id, publisher, name, price, crowd, audience }, takers }) => ({
          ...personAsSent(world, publisher),
          task: {
            id,
            unit_price: yuan(price),
            category_title: name,
            task_num: crowd + takers.length,
            role: audience.role,
          },
        })),
      landlord: { status: landlord ? 1 : 0, area_code: data.area_code, user: personAsSent(world, landlord ?? '') },
    }
  }),
  'GET money/nearbyUserLocation': answer<typeof moneyHomeApi.nearbyUserLocationApi>(({ world, me, data }) => ({
    make_friend: accounts(world)
      .filter((person) => person !== me && !areApart(world, person, me) && chance(`${person.nickname} is near`) < 0.35)
      .map(({ id, avatar, user_code }, at) => ({
        id,
        avatar,
        location: around(data.location, at),
        video_id: posts(world).find(
          (post) => post.author === user_code && post.type === 3 && !post.lesson && statusOf(world, post) === 2,
        )?.id,
      })),
  })),
  'GET task/center/luckyStarList': answer<typeof moneyHomeApi.taskCenterLuckyStarListApi>(({ world, me }) => [
    {
      icon: picture('tiles/crown.svg?hue=40'),
      title: '开通会员',
      desc: '每升一级，幸运星多一颗',
      is_finish: me.member_level > 0,
      jump_url: '/views/pages/save-money/views/pages/member/index',
    },
    {
      icon: picture('tiles/wrapped-gift.svg?hue=350'),
      title: '邀请好友',
      desc: '好友注册并完成实名，幸运星多一颗',
      is_finish: hasInvited(world, me.user_code),
      jump_url: '/views/pages/pexi/views/pages/invite-friends/index',
    },
    {
      icon: picture('tiles/identification-card.svg?hue=210'),
      title: '实名认证',
      desc: '认证以后，幸运星多一颗',
      is_finish: realNames(world).has(me.user_code),
      jump_url: '/views/pages/pexi/views/pages/mine/pages/real_name_authentication',
    },
  ]),
})

// What the earning map shows and does: what lies around the user, and what becomes of it when it is tapped.
import { reactive, shallowReactive, watch } from 'vue'
import type { MapPacket, MapTask } from '@/api/earning/home'
import { useLocation } from '@/infrastructure/utils/location'
import { onRenewal } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { useMemberStore } from '@/store/modules/member'
import { useMyHomeStore } from '@/store/modules/my-home'
import { usePacketStore } from '@/store/modules/packet'
import { distance, homeTown, placeText, toPlace } from '@/views/map/places'
import {
  buildPacketMarkers,
  friendMarkers,
  isCrowded,
  near,
  reach,
  scatterMapIcons,
  type MapItem,
  type Spot,
} from './map-items'

export const modes = ['红包', '赚钱', '交朋友'] as const
export type Mode = 0 | 1 | 2

export interface FloatingPacket extends Spot {
  packet: MapPacket
  /** Some are drawn as a purse. */
  purse: boolean
  /** When it appears, in ms: one after the other. */
  delay: number
  /** It has been drawn and leaves the map. */
  falls: boolean
}
export interface FloatingTask extends Spot {
  task: MapTask
  delay: number
}

/** What opening a red packet costs. */
export const packetCoins = 10

const searchMs = 5000
const searches = 3
const restMs = 180_000
const fallMs = 700

export function useEarningMap({ noPackets }: { noPackets: () => unknown }) {
  const home = useMyHomeStore()
  const packetStore = usePacketStore()
  const member = useMemberStore()
  /** Searches since the user was last let search freely. */
  let searched = 0
  let placed = false

  const map = shallowReactive({
    mode: 0 as Mode,
    /** Where the user is, and until that is known the middle of the app's home town. */
    centre: homeTown,
    located: false,
    searching: false,
    markers: [] as MapItem[],
    packets: [] as FloatingPacket[],
    tasks: [] as FloatingTask[],
    /** The strip of tasks shows, with this one first. */
    stripShown: false,
    selectedTask: 0,
    station: undefined as Extract<MapItem, { kind: 'station' }>['of'] | undefined,
    /** The red packet that is held out to the user, and what it was on the map. */
    offered: undefined as { packet: MapPacket; from: FloatingPacket | MapItem } | undefined,
    get strip(): MapTask[] {
      const tasks = map.tasks.map(({ task }) => task)
      const chosen = tasks[map.selectedTask]
      if (chosen) [tasks[0], tasks[map.selectedTask]] = [chosen, tasks[0]!]
      return tasks
    },
    /** Enough to open a packet. */
    get hasCoins(): boolean {
      return (home.homepage_info.user?.gold ?? 0) >= packetCoins
    },

    choose,
    searchNearby,
    onShowHandle,
    selectTaskIcon,
    offer,
  })

  function showPackets() {
    if (isCrowded(map.markers)) return
    const { member_red_packet, welfare_post } = home.homepage_info
    const markers = buildPacketMarkers(near(member_red_packet, map.centre), near(welfare_post, map.centre))
    if (markers.length) map.markers = markers
  }

  /** `stagger` is the time from one icon to the next. */
  function placeHomepageItems(stagger: number) {
    const { red_packet = [], member_red_packet = [], reward_task = [] } = home.homepage_info
    Object.assign(map, { packets: [], tasks: [], selectedTask: 0 })
    if (!red_packet.length && !member_red_packet.length) return void noPackets()
    if (map.mode === 0) showPackets()
    const every = 2 + Math.floor(Math.random() * Math.max(0, red_packet.length - 2))
    const spots = scatterMapIcons(red_packet.length)
    map.packets = red_packet.map((packet, at) =>
      reactive({ packet, ...spots[at]!, purse: at % every === 0, delay: at * stagger, falls: false }),
    )
    const others = scatterMapIcons(reward_task.length)
    map.tasks = reward_task.map((task, at) => ({ task, ...others[at]!, delay: at * stagger }))
  }

  async function loadHomepage(stagger: number) {
    await home.moneyHomepageInfo(home.address_info)
    if (placed) return
    placed = true
    placeHomepageItems(stagger)
  }
  // What could not be loaded comes without another search for the user's place.
  onRenewal(() => {
    if (map.located && !placed) void loadHomepage(50)
    if (map.mode === 2 && !map.markers.length) void loadNearbyFriends()
  })

  async function locateAndLoadHomepage(stagger: number) {
    map.located = await useLocation()
    if (!map.located) return
    const centre = toPlace(home.address_info.location)
    // Whoever has come from elsewhere sees what lies around them here.
    const moved = distance(centre, map.centre) > reach
    if (moved) {
      placed = false
      Object.assign(map, { markers: [], stripShown: false, station: undefined })
    }
    if (placeText(centre) !== placeText(map.centre)) map.centre = centre
    if (moved && map.mode === 2) void loadNearbyFriends()
    await loadHomepage(stagger)
  }

  async function loadNearbyFriends() {
    await home.nearbyUserLocation({ location: placeText(map.centre) })
    if (map.mode === 2) map.markers = friendMarkers(near(home.people_nearby.make_friend, map.centre))
  }

  async function choose(mode: Mode) {
    map.mode = mode
    map.markers = []
    if (mode !== 1) map.stripShown = false
    if (mode !== 0) map.station = undefined
    if (mode === 0) showPackets()
    if (mode === 2) await loadNearbyFriends()
  }

  async function searchNearby() {
    if (map.searching) return
    searched += 1
    if (searched > searches) {
      setTimeout(() => {
        searched = 0
      }, restMs)
      return toast('搜索太频繁啦，请稍后再试!')
    }
    map.searching = true
    setTimeout(() => {
      map.searching = false
    }, searchMs)
    if (map.mode === 2) return loadNearbyFriends()
    Object.assign(map, { packets: [], tasks: [], stripShown: false })
    placed = false
    await locateAndLoadHomepage(320)
  }

  /** A second tap on the same task hides the strip again. */
  function selectTaskIcon(at: number) {
    map.stripShown = at !== map.selectedTask || !map.stripShown
    map.selectedTask = at
  }

  function offer(from: FloatingPacket | MapItem) {
    const packet = 'packet' in from ? from.packet : (from.of as MapPacket)
    Object.assign(map, { stripShown: false, station: undefined, offered: { packet, from } })
  }

  /** A packet that was drawn leaves the map, and isn't there either when its kind is shown again. */
  function takeAway({ packet: { rpk_id }, from }: NonNullable<typeof map.offered>) {
    const info = home.homepage_info
    info.member_red_packet = info.member_red_packet?.filter((packet) => packet.rpk_id !== rpk_id)
    if ('kind' in from) return void (map.markers = map.markers.filter((marker) => marker !== from))
    from.falls = true
    setTimeout(() => {
      map.packets = map.packets.filter((packet) => packet !== from)
    }, fallMs)
  }

  /** The packet whose page was opened last. Whoever leaves that quickly is back before it is known whether they have drawn it. */
  let opened: typeof map.offered
  function takeDrawn() {
    if (!opened || packetStore.is_Draw_hongbao !== opened.packet.rpk_id) return
    takeAway(opened)
    opened = undefined
  }
  watch(() => packetStore.is_Draw_hongbao, takeDrawn)

  /** For users, each time the map shows: what they did on the page above it has its effect here. */
  async function onShowHandle() {
    if (map.stripShown && home.task_id) {
      map.tasks = map.tasks.filter(({ task }) => task.task?.id !== home.task_id)
      Object.assign(map, { selectedTask: 0, stripShown: map.tasks.length > 0 })
      home.task_id = null
    }
    const { offered } = map
    map.offered = undefined
    if (offered) {
      opened = offered
      takeDrawn()
    } else await locateAndLoadHomepage(50)
    await member.getRedEnvelopeRewardPool()
  }

  return map
}

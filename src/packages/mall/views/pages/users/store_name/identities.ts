// What somebody can be to a store, as badges.
import type { Component } from 'vue'
import type { AwardIdentity } from '@/api/mall/store-awards'
import Director from '~icons/mingcute/vip-2-fill'
import Rank from '~icons/mingcute/medal-fill'
import Region from '~icons/mingcute/location-fill'
import Selection from '~icons/mingcute/thumb-up-2-fill'
import Stage from '~icons/mingcute/home-4-fill'

export const identities: Record<AwardIdentity, { text: string; colour: string; icon: Component }> = {
  director_one: { text: '董事', colour: '#FF3C00', icon: Director },
  director_two: { text: '荣誉董事', colour: '#FF3C00', icon: Director },
  director_three: { text: '全球董事', colour: '#FF3C00', icon: Director },
  shareholder_one: { text: '一级股东', colour: '#EB14FF', icon: Rank },
  shareholder_two: { text: '二级股东', colour: '#EB14FF', icon: Rank },
  shareholder_three: { text: '三级股东', colour: '#EB14FF', icon: Rank },
  province: { text: '省级代理', colour: '#2692FF', icon: Region },
  city: { text: '市级代理', colour: '#2692FF', icon: Region },
  area: { text: '区县代理', colour: '#2692FF', icon: Region },
  post: { text: 'Nebri驿站', colour: '#2692FF', icon: Stage },
  selection: { text: '选品官', colour: '#FF3156', icon: Selection },
}

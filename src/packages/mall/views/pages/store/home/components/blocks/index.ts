// The blocks that only the designed pages of stores have, by the names in the design.
import type { Component } from 'vue'
import ActiveParty from './active-party.vue'
import Bargain from './bargain.vue'
import BlankPage from './blank-page.vue'
import Coupon from './coupon.vue'
import Guide from './guide.vue'
import Menus from './menus.vue'
import RichTextBlock from './rich-text-block.vue'
import SwiperBg from './swiper-bg.vue'
import Topic from './topic.vue'

export const storeBlocks: Record<string, Component> = {
  activeParty: ActiveParty,
  bargain: Bargain,
  blankPage: BlankPage,
  coupon: Coupon,
  guide: Guide,
  menus: Menus,
  richText: RichTextBlock,
  swiperBg: SwiperBg,
  topic: Topic,
}

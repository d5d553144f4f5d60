// Wheels that are confirmed by a button of the page's own may still roll when it is tapped:
//
//     <van-picker ref="wheel" v-model="chosen" :show-toolbar="false" />
//     await stopWheels(wheel.value)
import { nextTick } from 'vue'

interface Wheel {
  confirm: () => unknown
}

/** From then on `v-model` holds what they show. */
export async function stopWheels(wheels?: Wheel | Wheel[] | null) {
  for (const wheel of [wheels ?? []].flat()) wheel.confirm()
  await nextTick()
}

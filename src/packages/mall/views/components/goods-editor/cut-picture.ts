// A picture that the seller picks and cuts, to a square unless told otherwise: `cut((address) => form.imageList.push(address))`
import { pickImages } from '@/platform/device/media'
import { on } from '@/platform/events'
import { usePage } from '@/platform/pages'

let last = 0

/** `key` names the opener to the page that cuts. */
export function useCutPicture(key: string) {
  const page = usePage()
  let wanted: { turn: string; take: (address: string) => unknown } | undefined
  // `parameter` tells the result apart from that of an earlier request that was given up.
  on('crop-success', (result) => {
    if (result.key === key && result.parameter === wanted?.turn) wanted.take(result.valData)
  })
  /** `ratio` is its height to its width. */
  return async (take: (address: string) => unknown, ratio = 1) => {
    const [picked] = await pickImages()
    if (!picked) return
    last += 1
    wanted = { turn: String(last), take }
    await page.open('packages/mall/views/pages/product/addGoods/crop', {
      key,
      type: wanted.turn,
      localimg: picked.address,
      h_ratio: ratio.toFixed(2),
    })
  }
}

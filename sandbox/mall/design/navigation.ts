// The mall's own tab bar.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { getNavigationApi } from '@/api/mall/design'
import { answer, operations } from '../../core/server'

/**
 * Read once when the module loads, so a missing icon package stops the start and not a later
 * request. `createRequire` is there because an ES module has no `require.resolve` of its own to
 * find the file with.
 */
const { icons } = JSON.parse(
  readFileSync(createRequire(import.meta.url).resolve('@iconify-json/mingcute/icons.json'), 'utf8'),
) as { icons: Record<string, { body: string }> }
/**
 * A name that the icon set lacks throws here, as "!" only quiets the compiler.
 */
const sign = (name: string, colour: string) => {
  // The colour sits on the drawing itself: an image in a data URL cannot inherit `currentColor`
  // from the page around it.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" color="${colour}">${icons[name]!.body}</svg>`
  // Must be encoded, as the "#" of a colour would otherwise begin a fragment and cut the drawing
  // off.
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}

const colour = (item: string) => ({ color: [{ item }] })
const [chosen, plain] = ['#1B9AFF', '#767676']
/**
 * The order of the keys is the order of the tabs. Each value is the stem of two icons: 'home-4'
 * needs both 'home-4-fill' for the chosen tab and 'home-4-line' for the others.
 */
const entries = { 首页: 'home-4', 新品孵化: 'rocket', 本地生活: 'location', 购物车: 'shopping-cart-1', 我的: 'user-3' }

export default operations({
  'GET navigation': answer<typeof getNavigationApi>(() => ({
    status: { status: true },
    bgColor: colour('#FFFFFF'),
    activeTxtColor: colour(chosen),
    txtColor: colour(plain),
    menuList: Object.entries(entries).map(([name, icon]) => ({
      name,
      link: '',
      imgList: [sign(`${icon}-fill`, chosen), sign(`${icon}-line`, plain)],
    })),
  })),
})

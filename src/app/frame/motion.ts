// How pages come and go: they slide over each other, and on iPhones a finger draws them aside from the left edge.
import { onMounted, shallowRef, type Ref, type TransitionHooks } from 'vue'
import { system } from '@/platform/device/system'
import { isTop, openPages, pageBelow, pressBack, topPage, type PageEntry } from '@/platform/pages'
import { wait } from '@/platform/wait'

const slide = { duration: 200, easing: 'cubic-bezier(.2, .8, .3, 1)' }
const outside = { transform: 'translateX(100%)' }
const inPlace = { transform: 'none' }
const still = matchMedia('(prefers-reduced-motion: reduce)').matches

/** A covered page that can be seen beside the one that moves over it. */
export const revealed = shallowRef<PageEntry>()

async function reveal(entry: PageEntry | undefined, motion: Animation) {
  revealed.value = entry
  await motion.finished.catch(() => {})
  if (revealed.value === entry) revealed.value = undefined
}

const slidesIn = ({ row }: PageEntry) => row.tab === undefined && !still && 'animate' in document.body

/** Vue runs these around an element's coming and going; nothing is measured, so a change of page costs no layout. */
export const motionOf = (entry: PageEntry): TransitionHooks => ({
  mode: 'default',
  persisted: false,
  /** Before anything of the new page asks for its size: hidden and shown again, a long list below would be laid out anew. */
  beforeEnter() {
    if (slidesIn(entry)) revealed.value = openPages().at(-2)
  },
  enter(el) {
    if (slidesIn(entry))
      void reveal(openPages().at(-2), (el as unknown as HTMLElement).animate([outside, inPlace], slide))
  },
  leave(el, remove) {
    const page = el as unknown as HTMLElement
    if (still || !page.animate) return remove()
    // Its components are unmounted already; only the element is left, to slide out.
    page.inert = true
    page.classList.remove('on-top')
    page.style.cssText += ';content-visibility:visible;visibility:visible;pointer-events:none'
    const replaced = (topPage()?.id ?? 0) > entry.id
    if (!replaced) page.style.zIndex = '1'
    const from = { transform: page.style.transform || 'none' }
    page.animate(replaced ? [from, from] : [from, outside], slide).finished.then(remove, remove)
  },
  clone: () => motionOf(entry),
})

const edge = 24

/** The way back of iPhones, which their web views leave to the app. Other phones have theirs in the system. */
export function useSwipeBack(frame: Ref<HTMLElement | null>, entry: PageEntry) {
  if (system.name !== 'ios' || entry.row.swipeBack === false) return
  let start: PointerEvent | undefined
  let drawn = 0

  function begin(event: PointerEvent) {
    const { left } = frame.value!.getBoundingClientRect()
    start = event.isPrimary && openPages().length > 1 && event.clientX - left < edge ? event : undefined
  }
  function move({ clientX }: PointerEvent) {
    if (!start) return
    drawn = Math.max(0, clientX - start.clientX)
    revealed.value = pageBelow()
    frame.value!.style.transform = `translateX(${drawn}px)`
  }
  async function end({ type }: PointerEvent) {
    if (!start) return
    start = undefined
    const page = frame.value!
    // Cancelled when the page scrolls instead, or when a browser has a gesture of its own.
    if (type === 'pointerup' && drawn > page.offsetWidth / 3) pressBack()
    drawn = 0
    await wait(0)
    // On the way out it slides on from where it is.
    if (!isTop(entry)) return void (revealed.value = undefined)
    const from = { transform: page.style.transform || 'none' }
    page.style.transform = ''
    void reveal(revealed.value, page.animate([from, inPlace], slide))
  }

  onMounted(() => {
    const page = frame.value!
    page.addEventListener('pointerdown', begin)
    page.addEventListener('pointermove', move)
    page.addEventListener('pointerup', end)
    page.addEventListener('pointercancel', end)
    // A swiper under the finger would turn at the same time.
    page.addEventListener(
      'touchmove',
      (event) => {
        if (drawn) event.stopPropagation()
      },
      { capture: true, passive: true },
    )
  })
}

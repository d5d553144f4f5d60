// Gestures on the rows of a list: a long press lifts a row to move it, a swipe to the left shows its buttons. Rows are moved by styles, without
// rendering; the page only gets the final order.
import { nextTick, onBeforeUnmount, onMounted, type Ref } from 'vue'

const pressMs = 350
/** Smaller movements count as a finger at rest. */
const slack = 8
const settleMs = 200
/** Near the upper and lower edge a lifted row makes the page scroll. */
const edge = 90

interface Gesture {
  row: HTMLElement
  kind: '' | 'swipe' | 'sort' | 'done'
  x: number
  y: number
  /** Where the finger is now. */
  atX: number
  atY: number
  /** Further than a finger at rest trembles. */
  moved: boolean
}

interface Options {
  /** The row's own part that lifts it without a long press. */
  handle: string
  /** What lies to the right of a row. */
  buttons: string
  canSort: () => boolean
  /** The positions that a row was taken from and put to. */
  onSort: (from: number, to: number) => void
}

export function useRowGestures(list: Readonly<Ref<HTMLElement | null>>, { handle, buttons, canSort, onSort }: Options) {
  let gesture: Gesture | undefined
  let timer: ReturnType<typeof setTimeout>
  let opened: HTMLElement | undefined
  let dropsClick = false

  const shift = (row: HTMLElement, x: number, y = 0) => {
    row.style.transform = x || y ? `translate(${x}px, ${y}px)` : ''
  }
  const widthOf = (row: HTMLElement) => {
    const beside = row.querySelector<HTMLElement>(buttons)
    // As far as the buttons are wide, the gap beside them included.
    return beside ? beside.offsetWidth + beside.offsetLeft - row.offsetWidth : 0
  }

  function close() {
    if (opened) shift(opened, 0)
    opened = undefined
  }
  function open(row: HTMLElement) {
    if (opened !== row) close()
    opened = row
    shift(row, -widthOf(row))
  }

  // Sorting
  let rows: HTMLElement[] = []
  let from = 0
  let to = 0
  let height = 0
  let area: HTMLElement
  let scrolledAt = 0
  let frame = 0

  function lift() {
    if (!gesture || !canSort()) return
    gesture.kind = 'sort'
    close()
    rows = [...list.value!.children] as HTMLElement[]
    from = to = rows.indexOf(gesture.row)
    height = rows.length > 1 ? rows[1]!.offsetTop - rows[0]!.offsetTop : gesture.row.offsetHeight
    area = list.value!.closest('.page-scroll')!
    scrolledAt = area.scrollTop
    gesture.row.classList.add('lifted')
    gesture.row.style.zIndex = '1'
    carry()
  }

  /** Runs in every frame while a row is lifted. */
  function carry() {
    if (gesture?.kind !== 'sort') return
    const { top, bottom } = area.getBoundingClientRect()
    const beyond = Math.min(0, gesture.atY - top - edge) + Math.max(0, gesture.atY - bottom + edge)
    if (beyond && gesture.moved) area.scrollTop += beyond / 8
    const moved = gesture.atY - gesture.y + area.scrollTop - scrolledAt
    shift(gesture.row, 0, moved)
    to = Math.min(rows.length - 1, Math.max(0, Math.round(from + moved / height)))
    rows.forEach((row, n) => {
      if (row !== gesture!.row) shift(row, 0, n > from && n <= to ? -height : n < from && n >= to ? height : 0)
    })
    frame = requestAnimationFrame(carry)
  }

  function drop(row: HTMLElement) {
    row.classList.remove('lifted')
    shift(row, 0, (to - from) * height)
    setTimeout(async () => {
      // The rows are already where they will be drawn, so switching off the transition hides the change.
      list.value?.classList.add('still')
      if (to !== from) onSort(from, to)
      await nextTick()
      for (const one of rows) shift(one, 0)
      row.style.zIndex = ''
      void list.value?.offsetHeight
      list.value?.classList.remove('still')
    }, settleMs)
  }

  function down(event: PointerEvent) {
    const target = event.target as Element
    dropsClick = false
    if (event.button || !event.isPrimary || target.closest(buttons)) return
    if (opened) {
      // A tap on a list with an open row only closes that row.
      dropsClick = true
      close()
    }
    const row = list.value!.contains(target) && target.closest<HTMLElement>('li')
    if (!row) return
    const { clientX: x, clientY: y } = event
    gesture = { row, kind: '', x, y, atX: x, atY: y, moved: false }
    clearTimeout(timer)
    // The handle needs no long press.
    if (target.closest(handle)) lift()
    else timer = setTimeout(lift, pressMs)
  }

  function move(event: PointerEvent) {
    if (!gesture || !event.isPrimary) return
    Object.assign(gesture, { atX: event.clientX, atY: event.clientY })
    const x = gesture.atX - gesture.x
    const y = gesture.atY - gesture.y
    gesture.moved ||= Math.hypot(x, y) > slack
    if (!gesture.kind && gesture.moved) {
      clearTimeout(timer)
      gesture.kind = Math.abs(x) > Math.abs(y) && widthOf(gesture.row) ? 'swipe' : 'done'
      gesture.row.classList.toggle('followed', gesture.kind === 'swipe')
    }
    if (gesture.kind === 'swipe') shift(gesture.row, Math.max(-widthOf(gesture.row) * 1.15, Math.min(0, x)))
  }

  function up({ type }: PointerEvent) {
    clearTimeout(timer)
    const ended = gesture
    gesture = undefined
    if (!ended?.kind) return
    const closes = dropsClick
    dropsClick = true
    cancelAnimationFrame(frame)
    ended.row.classList.remove('followed')
    if (ended.kind === 'sort') {
      drop(ended.row)
      // It was only a slow tap. Not every phone makes a click of that.
      if (!ended.moved && !closes && type === 'pointerup') ended.row.querySelector('button')!.click()
    } else if (ended.kind === 'swipe' && ended.atX - ended.x < -widthOf(ended.row) / 3) open(ended.row)
    else shift(ended.row, 0)
  }

  /** A finger that moves a row must not scroll the page as well. */
  const holdPage = (event: TouchEvent) => {
    if ((gesture?.kind === 'sort' || gesture?.kind === 'swipe') && event.cancelable) event.preventDefault()
  }
  function dropClick(event: MouseEvent) {
    // A keyboard's click has no count, and follows no finger.
    if (!dropsClick || !event.detail) return
    event.stopPropagation()
    event.preventDefault()
  }
  /** Who goes through the page by keyboard gets to see the buttons too. */
  function focus(event: FocusEvent) {
    const target = event.target as Element
    if (target.closest(buttons)) open(target.closest('li')!)
    else if (target.matches(':focus-visible')) close()
  }

  onMounted(() => {
    const element = list.value!
    element.addEventListener('touchmove', holdPage, { passive: false })
    element.addEventListener('click', dropClick, true)
    element.addEventListener('focusin', focus)
    element.addEventListener('contextmenu', (event) => event.preventDefault())
    addEventListener('pointerdown', down)
    addEventListener('pointermove', move)
    addEventListener('pointerup', up)
    addEventListener('pointercancel', up)
  })
  onBeforeUnmount(() => {
    clearTimeout(timer)
    cancelAnimationFrame(frame)
    removeEventListener('pointerdown', down)
    removeEventListener('pointermove', move)
    removeEventListener('pointerup', up)
    removeEventListener('pointercancel', up)
  })

  /** Rows glide from where they were to where a change of the order has put them. */
  async function glide(change: () => void) {
    const tops = new Map([...(list.value?.children ?? [])].map((row) => [row, (row as HTMLElement).offsetTop]))
    change()
    await nextTick()
    for (const row of list.value?.children ?? []) {
      const moved = (tops.get(row) ?? 0) - (row as HTMLElement).offsetTop
      if (tops.has(row) && moved)
        row.animate?.([{ transform: `translateY(${moved}px)` }, {}], { duration: settleMs, easing: 'ease' })
    }
  }

  return { close, glide }
}

// The screen's measures in px. In a desktop browser the app is shown as a phone, bars of the system included.
import { reactive } from 'vue'

const phone = { width: 390, height: 844, statusBar: 44, bottom: 34 }

/** How many px one design unit has: 750 units span a phone's screen; tablets get the sizes of a phone 375 px wide. */
export const unitOf = (screenWidth: number) => (screenWidth <= 960 ? screenWidth : 375) / 750

export const screen = reactive({
  width: 375,
  /** Without regard to the soft keyboard, which makes the window of some phones smaller. */
  height: 667,
  statusBar: 0,
  /** Room for the home indicator. */
  safeBottom: 0,
  /** True while a desktop browser plays the phone. */
  simulated: false,
})

/** Design units to px, for sizes that are computed while running. */
export const rpx = (units: number) => (units === 750 ? screen.width : units * unitOf(screen.width))

/** Styles that pages hand to shared components: texts, records and lists of them, with lengths in design units. */
export function toStyle<Style>(style: Style): Style {
  if (typeof style === 'string') {
    return style.replace(/(-?\d*\.?\d+)rpx\b/g, (_, units: string) => `${+rpx(+units).toFixed(3)}px`) as Style
  }
  if (!style || typeof style !== 'object') return style
  if (Array.isArray(style)) return style.map(toStyle) as Style
  return Object.fromEntries(Object.entries(style).map(([name, value]) => [name, toStyle(value)])) as Style
}

/** An element as high as the safe area at this side. */
function probeOf(side: 'top' | 'bottom') {
  const probe = document.createElement('i')
  probe.style.cssText = `position:fixed;height:env(safe-area-inset-${side},0px)`
  document.body.append(probe)
  return probe
}

function inset(side: 'top' | 'bottom') {
  const probe = probeOf(side)
  const height = probe.offsetHeight
  probe.remove()
  return height
}

const isTyping = () => document.activeElement?.matches('input, textarea, [contenteditable]') ?? false

function measureDesktop() {
  const fits = innerWidth > phone.width
  return {
    width: Math.min(innerWidth, phone.width),
    height: fits ? Math.min(innerHeight, phone.height) : innerHeight,
    statusBar: phone.statusBar,
    safeBottom: phone.bottom,
    simulated: true,
  }
}

function measurePhone() {
  const keyboardIsUp = isTyping() && innerWidth === screen.width
  return {
    width: innerWidth,
    height: keyboardIsUp ? Math.max(innerHeight, screen.height) : innerHeight,
    statusBar: inset('top'),
    safeBottom: inset('bottom'),
    simulated: false,
  }
}

export function watchScreen(root: HTMLElement, native: boolean) {
  const measure = () => {
    const desktop = !native && matchMedia('(hover: hover) and (pointer: fine)').matches
    Object.assign(screen, desktop ? measureDesktop() : measurePhone())
    root.classList.toggle('simulated', desktop)
    for (const [name, px] of Object.entries({
      rpx: unitOf(screen.width),
      screen: screen.width,
      'status-bar': screen.statusBar,
      'safe-bottom': screen.safeBottom,
    }))
      document.documentElement.style.setProperty(`--${name}`, `${px}px`)
  }
  measure()
  addEventListener('resize', measure)
  // Android may report the safe area only after the start.
  if (native) new ResizeObserver(measure).observe(probeOf('top'))
}

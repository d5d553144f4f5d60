// The life of a page as its components see it: shown, hidden, scrolled, pulled down, back key.
import {
  getCurrentInstance,
  inject,
  onBeforeUnmount,
  onMounted,
  shallowReactive,
  type InjectionKey,
  type Ref,
} from 'vue'

export interface LifeHooks {
  enter: () => void
  show: () => void
  hide: () => void
  pullDown: () => unknown
  scroll: (top: number) => void
  /** The system's back key or gesture. True keeps the page. */
  backPress: () => boolean | void
  /** A button of the native title bar, by its `type`. */
  barButton: (type: string) => void
  /** See `onRenewal`. */
  renewal: () => unknown
}

export type Life = ReturnType<typeof createLife>

/** What a renewal asks for may come after a wait, such as one for the user's place. */
const renewalMs = 2000

export function createLife() {
  const hooks: { [Name in keyof LifeHooks]: Set<LifeHooks[Name]> } = {
    enter: new Set(),
    show: new Set(),
    hide: new Set(),
    // The frame follows it: a page can be pulled down while somebody listens.
    pullDown: shallowReactive(new Set<LifeHooks['pullDown']>()),
    scroll: new Set(),
    backPress: new Set(),
    barButton: new Set(),
    renewal: new Set(),
  }
  let isOutdated = false
  let renewedAt = -Infinity
  const life = {
    shown: false,
    /** What is asked for now is asked for by `renew`. */
    renews: false,
    /** The page asks by itself, since something was refused: its user reads why that was, not what else is refused now. */
    isRenewing: () => performance.now() - renewedAt < renewalMs,
    /** They wait for something else. */
    tapped() {
      renewedAt = -Infinity
    },
    hooks,
    run<Name extends keyof LifeHooks>(name: Name, ...values: Parameters<LifeHooks[Name]>) {
      return [...hooks[name]].map((hook) => {
        try {
          return (hook as (...values: unknown[]) => ReturnType<LifeHooks[Name]>)(...values)
        } catch (error) {
          // One failing hook doesn't stop the others. The error is reported like that of an async hook.
          void Promise.reject(error)
        }
      })
    },
    show() {
      if (life.shown) return
      life.shown = true
      life.run('enter')
      if (isOutdated) life.renew()
      else life.run('show')
    },
    hide() {
      if (!life.shown) return
      life.shown = false
      life.run('hide')
    },
    /** Brings everything on the page up to date, as soon as it shows: what a return does, and the lists and records that wait for none. */
    renew() {
      isOutdated = !life.shown
      if (isOutdated) return
      renewedAt = performance.now()
      life.renews = true
      life.run('show')
      life.run('renewal')
      life.renews = false
    },
  }
  return life
}

export const lifeKey: InjectionKey<Life> = Symbol('life')

function useHook<Name extends keyof LifeHooks>(name: Name, hook: LifeHooks[Name]) {
  const life = inject(lifeKey)
  if (!life) throw new Error(`"${name}" belongs into a component of a page`)
  onMounted(() => {
    life.hooks[name].add(hook)
    // A component that joins a page later has missed its first show.
    if ((name === 'enter' || name === 'show') && life.shown) (hook as () => void)()
  })
  onBeforeUnmount(() => life.hooks[name].delete(hook))
}

/** The user comes to the page: after the first mounting, on every return and when the app comes back to the front. */
export const onEnter = (hook: LifeHooks['enter']) => useHook('enter', hook)
/** The same, and whenever the page brings itself up to date before the user's eyes: for what may have changed meanwhile. */
export const onShow = (hook: LifeHooks['show']) => useHook('show', hook)
export const onHide = (hook: LifeHooks['hide']) => useHook('hide', hook)
/** Turns pulling down on for this page; the indicator turns until the hook's promise settles. */
export const onPullDown = (hook: LifeHooks['pullDown']) => useHook('pullDown', hook)
export const onPageScroll = (hook: LifeHooks['scroll']) => useHook('scroll', hook)
export const onBackPress = (hook: LifeHooks['backPress']) => useHook('backPress', hook)
/** For menus and the like: the back key closes them first. */
export const closeOnBack = (open: Ref<boolean>) =>
  onBackPress(() => {
    const closes = open.value
    open.value = false
    return closes
  })
export const onBarButton = (hook: LifeHooks['barButton']) => useHook('barButton', hook)

/**
 * For what is held of a server: `ask` asks for it again when something on the page was refused or got no answer, unless the page has
 * just done so by its `onShow`. The returned function is to be called with each request. It tells whether it `renews` what is there, and
 * whether it `isSilent`: its user is reading why their tap was refused, so nobody tells them what else is.
 */
export function onRenewal(ask: () => unknown) {
  const life = getCurrentInstance() ? inject(lifeKey, undefined) : undefined
  if (!life) return () => ({ renews: false, isSilent: false })
  let isAsked = false
  useHook('renewal', () => {
    if (!isAsked) ask()
    isAsked = false
  })
  return () => {
    isAsked = life.renews
    return { renews: life.renews, isSilent: life.isRenewing() }
  }
}

// A browser's back button or gesture acts like a phone's back key. One entry of history is kept in hand for it.

/** `press` tells whether the key was used; if not, the browser may leave. */
export function catchBrowserBack(press: () => boolean) {
  const hold = () => history.pushState('held', '')
  // Browsers skip entries that were made before the first tap.
  addEventListener('pointerdown', hold, { once: true })
  addEventListener('popstate', () => {
    if (press()) hold()
    else history.back()
  })
}

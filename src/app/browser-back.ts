// A browser's back button or gesture acts like a phone's back key. Entries of its history are kept in hand for that.

/** Browsers skip history entries that were made without a tap. So each tap adds enough of them for many steps back. */
const reserve = 10

/** `press` tells whether the key was used; if not, the browser may leave. */
export function catchBrowserBack(press: () => boolean) {
  // Entries left over from before the app was reloaded
  let left = Number(history.state) || 0
  addEventListener('pointerdown', () => {
    while (left < reserve) history.pushState(++left, '')
  })
  addEventListener('popstate', ({ state }) => {
    const isBack = Number(state) < left
    left = Number(state)
    if (isBack && !press()) history.go(-1 - left)
  })
}

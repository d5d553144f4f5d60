// A picture that can't be loaded leaves a quiet place (see look.css), and is asked for again when the phone is online or the app comes back.
import { onForeground } from '@/platform/foreground'

export function mindPictures(root: HTMLElement) {
  // Neither event bubbles.
  root.addEventListener('error', ({ target }) => (target as Element).toggleAttribute('data-lost', true), true)
  root.addEventListener('load', ({ target }) => (target as Element).removeAttribute('data-lost'), true)
  function again() {
    for (const picture of root.querySelectorAll('img[data-lost]'))
      picture.setAttribute('src', picture.getAttribute('src') ?? '')
  }
  addEventListener('online', again)
  onForeground(again)
}

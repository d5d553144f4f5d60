// Calls a number.
import { openLink } from './other-apps'
import { attempt } from './played'

/** Shows the number in the phone's own dialler, where the user makes the call. That needs no permission. */
export const dial = (number: string) => attempt('dial', () => openLink(`tel:${number.replace(/[^\d+*#,]/g, '')}`))

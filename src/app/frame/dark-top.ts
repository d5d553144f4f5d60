// What lies behind the clock and the signs at the top of the screen.
import { topPage } from '@/platform/pages'
import { preview } from '@/platform/ui/image-preview'

/** A page with a dark top, or pictures in full screen. */
export const isTopDark = () => Boolean(preview.value || topPage()?.light)

import { imageSize } from '@/platform/device/media'

/** Settles when every picture has loaded or failed; the results stand in the order of the addresses. */
export const preloadImages = (addresses: readonly string[]) => Promise.allSettled(addresses.map(imageSize))

// The dark squares of a QR code as one SVG path, in a square with `size` to each side.
import { create } from 'qrcode'

/** With a logo in the middle it needs the highest level of correction, which makes up for the hidden part. */
export function qrShape(text: string, { logo = false } = {}) {
  const { size, data } = create(text || ' ', { errorCorrectionLevel: logo ? 'H' : 'M' }).modules
  return {
    size,
    path: Array.from(data, (dark, n) => (dark ? `M${n % size} ${Math.floor(n / size)}h1v1h-1z` : '')).join(''),
  }
}

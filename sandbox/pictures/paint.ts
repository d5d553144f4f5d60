// What all drawings of the picture host share: sizes, colours, texts.

export interface Size {
  w: number
  h: number
}

export const svg = ({ w, h }: Size, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">${content}</svg>`

export const hsl = (hue: number, saturation: number, lightness: number) =>
  `hsl(${Math.round(hue + 360) % 360} ${saturation.toFixed(0)}% ${lightness.toFixed(0)}%)`

/** One decimal is enough for the eye and keeps the files short. */
export const n = (value: number) => String(Math.round(value * 10) / 10)

/** A whole area in a gradient that runs from top left to bottom right, or from top to bottom. */
export function ground({ w, h }: Size, colours: string[], { id = 'ground', upright = false } = {}) {
  const stops = colours.map(
    (colour, at) => `<stop offset="${n((at / (colours.length - 1)) * 100)}%" stop-color="${colour}"/>`,
  )
  return (
    `<defs><linearGradient id="${id}" x1="0" y1="0" x2="${upright ? 0 : 0.4}" y2="1">${stops.join('')}</linearGradient></defs>` +
    `<rect width="${n(w)}" height="${n(h)}" fill="url(#${id})"/>`
  )
}

/** The soft shadow of a thing that stands somewhere. */
export const shadow = (x: number, y: number, width: number, strength = 0.12) =>
  `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(width / 2)}" ry="${n(width / 14)}" fill="#1B2340" opacity="${strength}"/>`

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
export const escape = (text: string) => text.replace(/[&<>"]/g, (letter) => entities[letter]!)

export const font = `font-family="-apple-system, 'PingFang SC', 'Noto Sans SC', 'Noto Sans CJK SC', system-ui, sans-serif"`

/** How many letters of full width a text takes: Latin ones are about half as wide. */
export const breadth = (text: string) =>
  [...text].reduce((sum, letter) => sum + (letter.codePointAt(0)! < 0x2000 ? 0.56 : 1), 0)

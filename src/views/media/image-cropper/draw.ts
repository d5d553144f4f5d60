// Draws the picture that is being cut: on the screen while it is moved, and into the file in the end.

interface Drawing {
  /** Of the canvas, in px. */
  width: number
  height: number
  /** Where the picture's middle goes. */
  x: number
  y: number
  /** Canvas px to one of the picture. */
  scale: number
  /** Quarter turns, clockwise. */
  turns: number
}

export function draw(
  canvas: HTMLCanvasElement,
  image: HTMLImageElement,
  { width, height, x, y, scale, turns }: Drawing,
) {
  Object.assign(canvas, { width, height })
  const pen = canvas.getContext('2d')!
  pen.imageSmoothingQuality = 'high'
  pen.translate(x, y)
  pen.rotate((turns * Math.PI) / 2)
  pen.scale(scale, scale)
  pen.drawImage(image, -image.naturalWidth / 2, -image.naturalHeight / 2)
}

/** A photo of any size moves smoothly as a copy of 4 million points. Longer canvases than this stay empty on some phones. */
const [mostPoints, longest] = [4e6, 8192]

/** The whole picture, no larger than a screen can show. */
export function drawCopy(
  canvas: HTMLCanvasElement,
  image: HTMLImageElement,
  { width, height }: { width: number; height: number },
  turns: number,
) {
  const scale = Math.min(1, Math.sqrt(mostPoints / width / height), longest / Math.max(width, height))
  const [w, h] = [Math.ceil(width * scale), Math.ceil(height * scale)]
  draw(canvas, image, { width: w, height: h, x: w / 2, y: h / 2, scale, turns })
}

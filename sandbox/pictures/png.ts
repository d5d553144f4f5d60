// Drawings as PNG, for the few places where a server sends pixels.
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { initWasm, Resvg } from '@resvg/resvg-wasm'

let ready: Promise<void> | undefined

async function start() {
  const wasm = await readFile(createRequire(import.meta.url).resolve('@resvg/resvg-wasm/index_bg.wasm'))
  // The renderer outlives this module when the sandbox is loaded anew, and refuses to start twice.
  await initWasm(wasm).catch((error: Error) => {
    if (!error.message.includes('Already')) throw error
  })
}

/** An upright strip of the drawing, or all of it. Fonts are not known here: texts stay away. */
export async function png(drawing: string, strip?: { left: number; right: number }) {
  await (ready ??= start())
  return Buffer.from(new Resvg(drawing, { crop: strip && { top: 0, ...strip } }).render().asPng())
}

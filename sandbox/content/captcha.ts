// The captcha in front of every SMS: draws puzzles, judges each answer once, and knows the proofs of those that were right.
import { randomUUID } from 'node:crypto'
import type { userCenterApi } from '@/api/content/user'
import { answer, operations, type Fields } from '../core/server'
import { slice, type World } from '../core/world'
import { png } from '../pictures/png'
import { jigsaw, wordPicture, type Point } from '../pictures/puzzles'

interface Puzzle {
  /** One point for the jigsaw, whose height is always 5; one for each word otherwise. */
  points: Point[]
  /** How far from it an answer may lie. */
  tolerance: number
}

const puzzles = slice(() => new Map<string, Puzzle>())
const proofs = slice(() => new Set<string>())

/** True once for each solved puzzle. What is protected by the captcha asks this before it does anything. */
export const redeemCaptcha = (world: World, proof: string) => proofs(world).delete(proof)

/** The solution of an open puzzle, of the newest one when none is named: for tests. */
export const captchaAnswer = (world: World, token = [...puzzles(world).keys()].at(-1)) =>
  puzzles(world).get(token ?? '')?.points

function fits({ points, tolerance }: Puzzle, pointJson: string) {
  const answer = [JSON.parse(pointJson)].flat() as Point[]
  return (
    answer.length === points.length &&
    points.every(({ x, y }, index) => Math.hypot((answer[index]!.x ?? NaN) - x, answer[index]!.y - y) <= tolerance)
  )
}

export async function drawPuzzle(world: World, captchaType: unknown) {
  const token = randomUUID()
  const base64 = async (...drawing: Parameters<typeof png>) => (await png(...drawing)).toString('base64')
  if (captchaType === 'clickWord') {
    const { picture, points, wordList } = wordPicture(token)
    puzzles(world).set(token, { points, tolerance: 20 })
    return { token, secretKey: '', originalImageBase64: await base64(picture), wordList }
  }
  const { x, hole, piece, strip } = jigsaw(token)
  puzzles(world).set(token, { points: [{ x, y: 5 }], tolerance: 5 })
  return {
    token,
    secretKey: '',
    originalImageBase64: await base64(hole),
    jigsawImageBase64: await base64(piece, strip),
  }
}

export function judge(world: World, { token, pointJson }: Fields) {
  const puzzle = puzzles(world).get(token)
  puzzles(world).delete(token)
  const right = puzzle !== undefined && fits(puzzle, pointJson)
  if (right) proofs(world).add(`${token}---${pointJson}`)
  return right
}

export default operations({
  'GET captcha/generate': answer<typeof userCenterApi.getAjcaptcha>(({ world, data }) =>
    drawPuzzle(world, data.captchaType),
  ),
  'POST captcha/check': answer<typeof userCenterApi.ajcaptchaCheck>(({ world, data }) => ({
    verify_status: judge(world, data),
  })),
})

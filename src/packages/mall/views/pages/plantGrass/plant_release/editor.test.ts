import { expect, test } from 'vitest'
import { kindsOf, mostPictures, takesVideo } from './editor'

test.each([
  [undefined, 'pictures'],
  [[], 'pictures'],
  [['1'], 'pictures'],
  [[1], 'pictures'],
  [['2'], 'video'],
  [['1', '2'], 'both'],
] as const)('the mall allows %j: %s', (allowed, kinds) => expect(kindsOf(allowed)).toBe(kinds))

test.each([
  ['pictures', 0, false, 9, false],
  ['video', 0, false, 1, true],
  ['both', 1, false, 9, true],
  // Whoever has begun with pictures goes on with them; beside a video stands its cover alone.
  ['both', 2, false, 9, false],
  ['both', 1, true, 1, true],
] as const)('%s, with %i pictures and a video: %s', (kinds, pictures, hasVideo, most, video) => {
  expect([mostPictures(kinds, hasVideo), takesVideo(kinds, pictures, hasVideo)]).toEqual([most, video])
})

// People in lists are looked up by the letter that their name begins with, Chinese ones by its sound.
import type { ByLetter } from '@/api/shared'

export const bySound = new Intl.Collator('zh-CN-u-co-pinyin')
/** The first character of each letter in the order of sounds. No sound begins with I, U or V. */
const firsts = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨他屲夕丫帀']
const letters = [...'ABCDEFGHJKLMNOPQRSTWXYZ']

export function letterOf(name: string) {
  const first = name[0]?.toUpperCase() ?? ''
  if (/[A-Z]/.test(first)) return first
  if (!/\p{Script=Han}/u.test(first)) return '#'
  return letters[firsts.findLastIndex((one) => bySound.compare(one, first) <= 0)] ?? '#'
}

export function byLetter<Item extends { nickname: string }>(items: readonly Item[]) {
  const found: ByLetter<Item> = {}
  const inOrder = [...items].sort((one, other) => bySound.compare(one.nickname, other.nickname))
  for (const item of inOrder) (found[letterOf(item.nickname)] ??= []).push(item)
  return found
}

// The emojis of customer service. All of them lie on one picture of the mall, ten in a row.
import { appConfig } from '@/app/settings'

export const emojis = Array.from({ length: 96 }, (_, at) => `em-tlj-${at + 1}`).filter((name) => name !== 'em-tlj-2')

/** The part of the picture with one emoji, for a box of any size. */
export function emojiStyle(name: string | number) {
  const at = emojis.indexOf(String(name))
  return {
    background: `url("${appConfig.brelo_Url}/static/look.png") ${((at % 10) / 9) * 100}% ${(Math.floor(at / 10) / 9) * 100}% / 1000%`,
    ...(at < 0 && { visibility: 'hidden' as const }),
  }
}

// A text in which people are mentioned. Names can be changed and taken by two: a mention is known by the code sent along.
import type { Draft, Mention } from '@/store/modules/typed'

/** Stands for everybody, as name and as code. */
export const everybody = '所有人'

export const withMention = ({ text, mentions }: Draft, mention: Mention): Draft => ({
  text: `${text}${text.endsWith('@') ? '' : '@'}${mention.name}  `,
  mentions: [...mentions, mention],
})

/** Deleting the last letter of a mention deletes all of it. */
export function afterTyping({ text: before, mentions }: Draft, text: string, cursor: number): Draft {
  if (text.length >= before.length || !/[@\s]/.test(before[text.length]!)) return { text, mentions }
  const ends = [...before.matchAll(/@(\S+)/g)].map(({ index, 1: name = '' }) => ({
    index,
    name,
    end: index + name.length + 1,
  }))
  const distance = ({ end }: { end: number }) => Math.abs(end - cursor)
  const [taken] = ends.filter((one) => distance(one) <= 1).sort((one, other) => distance(one) - distance(other))
  if (!taken) return { text, mentions }
  const at = mentions.findIndex(({ name }) => name === taken.name)
  return {
    text: before.slice(0, taken.index) + before.slice(taken.end),
    mentions: mentions.filter((_, index) => index !== at),
  }
}

/** The codes of those whose names are still in the text. */
export const codesIn = ({ text, mentions }: Draft) =>
  mentions.filter(({ name }) => text.includes(`@${name}`)).map(({ code }) => code)

/** The text has just been ended with an "@": somebody is to be mentioned. */
export const callsSomebody = (before: string, text: string) =>
  text.endsWith('@') && text.trim().length > before.trim().length

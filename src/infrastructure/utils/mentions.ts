export interface TextSegment {
  text: string
  /** "@" with a name behind it. */
  mention: boolean
}

/** Takes a chat text apart at its mentions, to be drawn as text with `white-space: pre-wrap`. */
export const splitMentions = (text: string): TextSegment[] =>
  text
    .split(/(@\S+)/)
    .map((part, at) => ({ text: part, mention: at % 2 === 1 }))
    .filter((segment) => segment.text)

// Texts that are found by what somebody types.

/** Blanks between Latin letters and Chinese are a matter of taste. */
const plain = (text: string) =>
  text.toLowerCase().replace(/(?<=[a-z])\s+(?=\p{Script=Han})|(?<=\p{Script=Han})\s+(?=[a-z])/gu, '')

/** Whether a text has all the words, in any case: "T恤" is in "重磅纯棉 T 恤". */
export const matches = (text: string, typed: unknown) =>
  String(typed ?? '')
    .toLowerCase()
    .split(/\s+/)
    .every((word) => plain(text).includes(word))

// What the people of the sample world have said about posts and red packets.
import { chance, minute, pick, type World } from '../core/world'
import { regulars } from '../world/people'
import { answers, comments as texts, posts as samples, remarks } from '../world/texts'
import type { Comment } from './comments'
import { published } from './earning/packets'
import { answersToThanks, thanks } from './earning/sample-packets'
import { posts } from './posts/record'

type Say = (said: Omit<Comment, 'id' | 'image' | 'likes' | 'treads'>) => Comment

function aboutPosts(world: World, say: Say) {
  for (const { id: post, topic, title } of samples) {
    const { author: owner, created, views } = posts(world).find(({ id }) => id === post)!
    if (!views) continue
    const about = Object.entries(remarks).find(([beginning]) => title.startsWith(beginning))?.[1] ?? []
    for (const text of [...about, ...texts[topic].filter((one) => chance(`${title}${one}`) < 0.55)]) {
      const author = pick(
        regulars(world).filter(({ user_code }) => user_code !== owner),
        `${text}${title}`,
      ).user_code
      const at = created + (world.now() - created) * chance(`${text} at ${title}`) ** 2
      const comment = say({ post, author, text, at })
      const reply = (from: string, to: Comment, seed: string, words: string[]) =>
        say({
          post,
          author: from,
          text: pick(words, seed),
          at: to.at + (world.now() - to.at) * chance(seed),
          under: comment.id,
          to: to.id,
        })
      if (chance(`${text} answered ${title}`) > 0.45) continue
      const words = /[？?]/.test(text) ? answers.toQuestions : answers.toOthers
      const first = reply(owner, comment, `${text}${title} answer`, words)
      if (chance(`${text} goes on ${title}`) < 0.4) reply(author, first, `${text}${title} again`, answers.after)
    }
  }
}

/** Some of those who have opened it thank its sender. */
function aboutPackets(world: World, say: Say) {
  for (const { id: packet, sender, draws } of published(world)) {
    const start = Math.floor(chance(`thanks ${packet}`) * thanks.length)
    const speakers = draws.filter(({ person }) => chance(`${person} thanks ${packet}`) < 0.35).slice(0, 9)
    for (const [number, { person, at }] of speakers.entries()) {
      const text = thanks[(start + number) % thanks.length]!
      const { id: under } = say({ packet, author: person, text, at: at + 1.5 * minute })
      if (chance(`${packet} answered ${person}`) < 0.6) continue
      const words = pick(answersToThanks, `${person} ${packet}`)
      const answer = say({ packet, author: sender, text: words, at: at + 10 * minute, under, to: under })
      if (chance(`${packet} goes on ${person}`) < 0.5)
        say({ packet, author: person, text: '好的，谢谢！', at: at + 15 * minute, under, to: answer.id })
    }
  }
}

export function sampleComments(world: World) {
  const all: Comment[] = []
  const likesOf = (text: string, author: string, at: number) =>
    regulars(world)
      .filter(({ user_code }) => chance(`${user_code} likes ${text} ${author}`) < 0.12)
      .map(({ user_code }): [string, number] => [
        user_code,
        at + (world.now() - at) * chance(`${user_code} ${text} ${author}`),
      ])
  const say: Say = (said) => {
    const likes = said.post ? likesOf(said.text, said.author, said.at) : []
    all.push({ ...said, id: all.length + 1, image: '', likes: new Map(likes), treads: new Map() })
    return all.at(-1)!
  }
  aboutPosts(world, say)
  aboutPackets(world, say)
  return all.filter(({ at }) => at < world.now())
}

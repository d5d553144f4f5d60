/*
 * Runs a sample thread through blocks set by the reader and by another author, and checks after
 * each one which replies and posts can still be seen.
 */
import { expect, test } from 'vitest'
import { createSandbox } from '#sandbox/index'
import { setBlocked } from '../../content/blacklist'
import { accounts, buyer, personBy } from '../../world/people'
import { canSee, goodsPosts, postsAbout, repliesTo, say } from './posts'

test('a block hides posts from both sides, and replies with the answers to them', () => {
  const { world } = createSandbox()
  const me = accounts(world)[0]!
  const post = goodsPosts(world).find(
    ({ author, replies }) => author !== buyer.user_code && replies.some(({ thread }) => thread),
  )!
  const opener = post.replies.find(({ id }) => post.replies.some(({ thread }) => thread === id))!
  const seen = () =>
    repliesTo(world, me.user_code, post).filter(({ id, thread }) => [id, thread].includes(opener.id)).length
  expect(seen()).toBeGreaterThan(1)
  const troll = accounts(world).at(-1)!
  const before = seen()
  // The opener's author answers the rude reply, so both land in the same thread and the count
  // rises by 2.
  const rude = say(world, troll.user_code, post, '不信', opener.id)
  say(world, opener.author, post, '随你', rude.id)
  expect(seen()).toBe(before + 2)
  setBlocked(world, me, troll, true)
  // The answer goes too, although its author is not blocked.
  expect(seen()).toBe(before)

  // Now the block comes from the other side, and with the opener its whole thread disappears.
  setBlocked(world, personBy(world, 'user_code', opener.author)!, me, true)
  expect(seen()).toBe(0)

  const author = personBy(world, 'user_code', post.author)!
  expect(canSee(world, me.user_code, post)).toBe(true)
  setBlocked(world, me, author, true)
  expect(canSee(world, me.user_code, post)).toBe(false)
  expect(postsAbout(world, me.user_code, post.goods[0]!)).not.toContain(post)
  // The blocked author, in turn, sees none of the reader's posts.
  expect(
    goodsPosts(world)
      .filter((own) => own.author === me.user_code)
      .every((own) => !canSee(world, author.user_code, own)),
  ).toBe(true)
})

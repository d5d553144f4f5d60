// What people are told about: who follows them, who liked or answered something of theirs, and what the platform has to say.
import type { NotificationKey, messageApi } from '@/api/content/message'
import type { Switch } from '@/api/shared'
import { answer, operations, paged, refuse, type Call } from '../../core/server'
import { hour, slice, timeText, type World } from '../../core/world'
import { codeOf, personBy, personOrGone, type Person } from '../../world/people'
import { picture } from '../../world/pictures'
import { notices, welcome, type SystemNoticeText } from '../../world/texts'
import { comments } from '../comments'
import { follows, isFollowing } from '../follows'
import { reactions } from '../posts/reactions'
import { posts, type StoredPost } from '../posts/record'
import { conversations, conversationsOf, hearAnswers, unreadOf } from './conversations'

/**
 * Sorts the given array itself, so hand it a fresh one, as the callers below do. A stored list
 * passed in directly would stay reordered for everybody.
 */
const newestFirst = <News extends { at: number }>(all: News[]) => all.sort((one, other) => other.at - one.at)

interface SystemNotice {
  id: number
  at: number
  title: string
  content: string
  /**
   * The user code of the one it is meant for. Without it the notice reaches those who registered
   * before its time.
   */
  to?: string
}

const drawn = ({ sign, content }: SystemNoticeText) =>
  `<p><img src="${picture(`banners/${sign}.svg`)}" alt=""></p><p>${content}</p>`

/** Those without an addressee are for everybody. */
export const systemNotices = slice((world) =>
  notices.map((text, index): SystemNotice => ({
    id: notices.length + 1 - index,
    at: world.now() - hour * (5 + index * 30),
    title: text.title,
    content: drawn(text),
    to: text.to && codeOf(text.to),
  })),
)

/** For other subjects: the platform tells somebody something. */
export function notify(world: World, to: string, title: string, content: string, at = world.now()) {
  // The first notice has the highest id, so the new id is one above it. With three prepared
  // notices the ids are 4, 3 and 2, the next one gets 5, and 1 stays with the welcome. It needs at
  // least one prepared notice to count from.
  systemNotices(world).unshift({ id: systemNotices(world)[0]!.id + 1, at, title, content, to })
}

/**
 * What each kind of news consists of, worked out anew at every request. The keys are also the
 * names by which update_read marks a kind as read. Each list should have its newest item first,
 * because unreadNews takes the third as its starting mark; attention keeps the order that follows
 * has, the others are sorted here.
 */
const newsOf = {
  attention: (world: World, { user_code }: Person) =>
    follows(world)
      .filter(({ followed, follower }) => followed === user_code && personBy(world, 'user_code', follower))
      .map(({ follower, at }) => ({ from: follower, at })),
  /** Likes of posts, and of comments. */
  like(world: World, { user_code }: Person) {
    // Keyed by id, so that each reaction finds its post without a search, and reactions to other
    // people's posts fall out.
    const own = new Map(
      posts(world)
        .filter(({ author }) => author === user_code)
        .map((post) => [post.id, post]),
    )
    // An empty comment marks a like of the post itself. The list request turns that into category
    // 1, and a like of a comment, which brings the comment's text, into 2.
    return newestFirst([
      ...reactions(world).flatMap(({ kind, post, person, at }) =>
        kind === 'like' && own.has(post) ? [{ from: person, post: own.get(post)!, comment: '', at }] : [],
      ),
      ...comments(world)
        .filter(({ author }) => author === user_code)
        .flatMap((comment) => {
          const post = posts(world).find(({ id }) => id === comment.post)
          // Likes of a comment whose post can't be found are left out, since a row needs the
          // post's type and cover. So are the person's likes of their own comments.
          return post
            ? [...comment.likes]
                .filter(([code]) => code !== user_code)
                .map(([from, at]) => ({ from, post, comment: comment.text, at }))
            : []
        }),
    ])
  },
  /** Comments on posts, and answers to comments. */
  interact(world: World, { user_code }: Person) {
    // Kept whole, because the comment being answered is the person's own, and the filter below
    // takes exactly those out.
    const all = comments(world)
    return newestFirst(
      all
        .filter(({ author }) => author !== user_code)
        .flatMap(({ id, post: at_, under, to, author: from, text, at }) => {
          const post = posts(world).find((one) => one.id === at_)
          const answers = to !== undefined && all.find((one) => one.id === to)?.author === user_code
          // An answer is news for the one answered, not for the author of the post. If C comments
          // on B's post, B hears of it; if A then answers C, only C does. When B's own comment is
          // answered under B's post, it counts as an answer.
          return post && (answers || (post.author === user_code && to === undefined))
            ? [{ id, thread: under ?? id, from, post, text, answers, at }]
            : []
        }),
    )
  },
  /** It begins with a welcome. */
  system: (world: World, { user_code, registered_at }: Person) =>
    newestFirst([
      ...systemNotices(world).filter(({ to, at }) => (to ? to === user_code : at > registered_at)),
      { id: 1, at: registered_at, title: welcome.title, content: drawn(welcome) },
    ]),
}
type Kind = keyof typeof newsOf

/** When somebody last looked, by "A10001 like". */
const looked = slice(() => new Map<string, number>())

/**
 * Counts what is newer than the person's mark for this kind. Without a mark the time of the third
 * item becomes one: with items at 50, 40, 30 and 20 it is 30, and two are unread. With fewer than
 * three items the mark is 0 and all of them count.
 */
function unreadNews(world: World, person: Person, kind: Kind) {
  const news = newsOf[kind](world, person)
  const key = `${person.user_code} ${kind}`
  // At first everybody has two unread ones of each kind.
  if (!looked(world).has(key)) looked(world).set(key, news[2]?.at ?? 0)
  // Strictly newer: an item with the very time of the mark counts as read.
  return news.filter(({ at }) => at > looked(world).get(key)!).length
}

/**
 * Serves both unread requests, one with the numbers apart and one with their sum. Although these
 * are GET requests they may write, since unreadNews stores the missing marks on the first call.
 */
function summary({ world, me }: Call) {
  hearAnswers(world)
  const count = (kind: Kind) => ({ unread_num: unreadNews(world, me, kind) })
  const chats = conversationsOf(world, me)
  return {
    favorite_message: count('like'),
    interact_message: count('interact'),
    attention_message: count('attention'),
    system_message: count('system'),
    chat_message: { unread_num: chats.reduce((sum, one) => sum + unreadOf(one, me), 0) },
  }
}

function rowOf(world: World, { from, at }: { from: string; at: number }) {
  const { id, avatar, nickname } = personOrGone(world, from)
  return { user_id: id, avatar, nickname, created_at: timeText(at), updated_at: timeText(at) }
}
const postRow = ({ id, type, cover }: StoredPost) => ({ id, type, cover_image: cover })

/**
 * Holds only those who have changed something; the others are answered with the defaults below.
 */
const settings = slice(() => new Map<string, Record<NotificationKey, Switch>>())
/**
 * Besides the defaults this is the list of valid names, and of what all_message switches together.
 * A new setting has to be added here to be accepted.
 */
const everything: Record<NotificationKey, Switch> = {
  all_message: 1,
  attention_notification: 1,
  like_notification: 1,
  interact_notification: 1,
  chat_notification: 1,
  system_message_notification: 1,
}

export default operations({
  'GET message/last_message': answer<typeof messageApi.getmsg_unread_num>(summary),
  'GET message/unread_num': answer<typeof messageApi.unread_num>((call) => ({
    unread_num: Object.values(summary(call)).reduce((sum, { unread_num }) => sum + unread_num, 0),
  })),
  'POST message/update_read': answer<typeof messageApi.clear_unread_msg>(({ world, me, data: { type } }) => {
    // The type is one of the keys of newsOf, or "all" for the four of them. Another word changes
    // nothing and isn't refused.
    for (const kind of Object.keys(newsOf))
      if (type === 'all' || type === kind) looked(world).set(`${me.user_code} ${kind}`, world.now())
    // Private chats have no mark in looked. Each keeps the id of the last message read, 0 while it
    // is empty, and only "all" moves it from here.
    if (type === 'all')
      for (const { read, messages } of conversations(world)) read.set(me.user_code, messages.at(-1)?.id ?? 0)
  }),
  'GET message/attention_message_list': answer<typeof messageApi.attentionMessageList>((call) => {
    const { world, me, data } = call
    // The lookup of the follower below can't come back empty, because newsOf.attention has already
    // left out followers who aren't found.
    return paged(newsOf.attention(world, me), data, (news) => ({
      ...rowOf(world, news),
      is_attention: isFollowing(world, me, personBy(world, 'user_code', news.from)!) ? 1 : 0,
    }))
  }),
  'GET message/like_post_list': answer<typeof messageApi.like_post_list>(({ world, me, data }) =>
    paged(newsOf.like(world, me), data, (news) => ({
      ...rowOf(world, news),
      category: news.comment ? 2 : 1,
      type: news.post.type,
      post_id: news.post.id,
      cover_image: news.post.cover,
      ...(news.comment && { comment: { content: news.comment } }),
    })),
  ),
  'GET message/interact_message_list': answer<typeof messageApi.interact_message_list>(({ world, me, data }) =>
    paged(newsOf.interact(world, me), data, (news) => ({
      ...rowOf(world, news),
      id: news.id,
      type: news.answers ? 2 : 1,
      content: news.text,
      post: postRow(news.post),
      comment: { id: news.thread },
    })),
  ),
  'GET message/system_message_list': answer<typeof messageApi.systemMessageList>(({ world, me, data }) =>
    paged(newsOf.system(world, me), data, ({ id, at, title, content }) => ({
      id,
      title,
      intro: content.replace(/<[^>]+>/g, ''),
      created_at: timeText(at),
      updated_at: timeText(at),
    })),
  ),
  'GET message/system_message_detail': answer<typeof messageApi.systemMessageDetail>(({ world, me, data }) => {
    // Searched in the person's own list and not in systemNotices, so a notice for somebody else,
    // or one from before they registered, is refused like an unknown id. The welcome is found
    // under id 1.
    const notice = newsOf.system(world, me).find(({ id }) => id === Number(data.id))
    if (!notice) throw refuse(500, '通知不存在')
    return { message_rel: { title: notice.title, created_at: timeText(notice.at), content: notice.content } }
  }),
  'GET message/setting': answer<typeof messageApi.getSetting>(
    ({ world, me }) => settings(world).get(me.user_code) ?? everything,
  ),
  'POST message/setting': answer<typeof messageApi.setting>(({ world, me, data: { name, value } }) => {
    if (!(name in everything)) throw refuse(500, '没有这项设置')
    // Switching all_message gives all six the same value. A single switch changes just itself and
    // leaves all_message as it was.
    const changed = name === 'all_message' ? Object.keys(everything) : [name]
    // Only 2 switches off; 1, a missing value or anything else ends up as 1.
    const chosen = Object.fromEntries(changed.map((one) => [one, Number(value) === 2 ? 2 : 1]))
    // Builds a new record instead of changing the old one, which may be the shared defaults.
    settings(world).set(me.user_code, { ...(settings(world).get(me.user_code) ?? everything), ...chosen })
  }),
})

// The posts on the app's pages. All pages hold the same record of a post, so a like given on one of them shows on the others.
import { reactive, ref, shallowRef } from 'vue'
import { homeApi } from '@/api/content/home'
import { teachApi } from '@/api/content/teach'
import type { Id, Post } from '@/api/shared'
import { quietly } from '@/infrastructure/request/failure'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { defineStore } from '../define-store'

export interface HeldPost extends Post {
  /** The viewer follows the author. No server says so along with the post. */
  isAttention?: boolean
}

export const usePostsStore = defineStore('posts', () => {
  /** Only as long as a page shows them. */
  const held = shallowRef(new Map<string, WeakRef<HeldPost>>())
  /** Counts what the user changes. What was asked before a change of a post doesn't take it back. */
  let changes = 0
  const changed = new WeakMap<Post, { at: number; fields: Partial<HeldPost> }>()
  /**
   * They don't tell what the user thinks of them: they were loaded for a guest who has logged in since, or a like got no answer.
   * With the number of changes before which nobody could know.
   */
  const doubtful = new WeakMap<Post, number>()
  const gone = new FinalizationRegistry<string>((key) => {
    if (!held.value.get(key)?.deref()) held.value.delete(key)
  })

  /**
   * The record to show for what a server has sent: the one that other pages have, brought up to date.
   * Lessons for beginners, whose area is "teaching", have ids of their own.
   */
  function hold(post: Post, area: string = '', asked = changes): HeldPost {
    const key = `${area} ${post.id}`
    const known = held.value.get(key)?.deref()
    const own = known && changed.get(known)
    const record = known ? Object.assign(known, post, own && own.at > asked && own.fields) : reactive(post)
    if (!storage.get('isLogin')) doubtful.set(record, 0)
    else if (asked >= (doubtful.get(record) ?? 0)) doubtful.delete(record)
    if (known) return known
    held.value.set(key, new WeakRef(record))
    gone.register(record, key)
    return record
  }

  /** The post as its server has it now; nothing when its author has deleted it. */
  async function load(id: Id, area: string = '') {
    const asked = changes
    const { data } = await (area === 'teaching' ? teachApi.postDetailApi : homeApi.postDetail)({ id })
    return data.id ? hold(data, area, asked) : undefined
  }
  /** Before the user changes what they think of a post: what it says about that holds afterwards. */
  const ensureOwn = async (post: Post, area?: string) => {
    if (doubtful.has(post)) await load(post.id, area)
  }
  function change(post: HeldPost, fields: Partial<HeldPost>) {
    changes += 1
    changed.set(post, { at: changes, fields: { ...changed.get(post)?.fields, ...fields } })
    Object.assign(post, fields)
  }
  /** A change got no answer: the server tells what has become of it, now or before the next one. */
  function doubt(post: Post, area?: string) {
    changes += 1
    doubtful.set(post, changes)
    quietly(ensureOwn(post, area))
  }

  on('isfollow_user', (user, following) => {
    for (const post of held.value.values()) {
      const known = post.deref()
      if (known && String(known.user_id) === String(user)) change(known, { isAttention: following === 1 })
    }
  })

  /** What lists no longer show, whenever they were loaded: "post 12" was deleted, "author 3" is blocked. */
  const hidden = ref(new Set<string>())
  const hide = (what: 'post' | 'author', id: Id, hides = true) =>
    void hidden.value[hides ? 'add' : 'delete'](`${what} ${id}`)
  /** The page of a person who is blocked still shows what they have posted. Lessons can't be deleted. */
  const isHidden = (post: Post, { area = '', onAuthorsPage = false } = {}) =>
    (!area && hidden.value.has(`post ${post.id}`)) || (!onAuthorsPage && hidden.value.has(`author ${post.user_id}`))

  return {
    held,
    hidden,
    hide,
    isHidden,
    load,
    ensureOwn,
    hold,
    change,
    doubt,
    /** The records to show for a list. `load` asks for it. */
    async holdAll<Reply extends { items: readonly Post[] }>(load: () => Promise<Reply>, area: string = '') {
      const asked = changes
      const reply = await load()
      return { ...reply, items: reply.items.map((post) => hold(post, area, asked)) }
    },
  }
})

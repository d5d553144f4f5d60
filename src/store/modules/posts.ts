// The posts on the app's pages. All pages hold the same record of a post, so a like given on one of them shows on the others.
import { reactive, ref, shallowRef } from 'vue'
import { homeApi } from '@/api/content/home'
import { teachApi } from '@/api/content/teach'
import type { Id, Post } from '@/api/shared'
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
  /** Loaded for a guest: they don't tell whether the user who has logged in since likes them. */
  const forGuest = new WeakSet<Post>()
  const gone = new FinalizationRegistry<string>((key) => {
    if (!held.value.get(key)?.deref()) held.value.delete(key)
  })

  /**
   * The record to show for what a server has sent: the one that other pages have, brought up to date.
   * Lessons for beginners, whose area is "teaching", have ids of their own.
   */
  function hold(post: Post, area: string = ''): HeldPost {
    const key = `${area} ${post.id}`
    const known = held.value.get(key)?.deref()
    const record = known ? Object.assign(known, post) : reactive(post)
    forGuest[storage.get('isLogin') ? 'delete' : 'add'](record)
    if (known) return known
    held.value.set(key, new WeakRef(record))
    gone.register(record, key)
    return record
  }

  /** The post as its server has it now; nothing when its author has deleted it. */
  async function load(id: Id, area: string = '') {
    const { data } = await (area === 'teaching' ? teachApi.postDetailApi : homeApi.postDetail)({ id })
    return data.id ? hold(data, area) : undefined
  }
  /** Before the user changes what they think of a post: what it says about that holds afterwards. */
  const ensureOwn = async (post: Post, area?: string) => {
    if (forGuest.has(post)) await load(post.id, area)
  }

  on('isfollow_user', (user, following) => {
    for (const post of held.value.values()) {
      const known = post.deref()
      if (known && String(known.user_id) === String(user)) known.isAttention = following === 1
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
    holdAll: (posts: readonly Post[], area?: string) => posts.map((post) => hold(post, area)),
  }
})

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
  /** Questions and changes are counted. What was asked before a post was changed, or asked for anew, takes nothing back. */
  let turn = 0
  const newest = new WeakMap<HeldPost, number>()
  /** They don't tell what the user thinks of them: loaded for a guest who has logged in since, or liked without an answer. */
  const doubtful = new WeakSet<HeldPost>()
  const gone = new FinalizationRegistry<string>((key) => {
    if (!held.value.get(key)?.deref()) held.value.delete(key)
  })

  /** What other pages have of a post; lists leave out its texts. */
  const known = (id: Id, area: string = '') => held.value.get(`${area} ${id}`)?.deref()

  /**
   * The record to show for what a server has sent: the one that other pages have, brought up to date.
   * Lessons for beginners, whose area is "teaching", have ids of their own.
   */
  function hold<One extends Post>(post: One, area: string = '', asked = (turn += 1)): One & HeldPost {
    const key = `${area} ${post.id}`
    const present = known(post.id, area)
    // A post that was opened still brings its texts, which lists leave out.
    if (present && asked < newest.get(present)!) return Object.assign(present, { ...post, ...present })
    const record = present ? Object.assign(present, post) : (reactive(post) as One & HeldPost)
    newest.set(record, asked)
    doubtful[storage.get('isLogin') ? 'delete' : 'add'](record)
    if (present) return record
    held.value.set(key, new WeakRef(record))
    gone.register(record, key)
    return record
  }

  /** The post as its server has it now; nothing when its author has deleted it. Then it goes from the lists, too. */
  async function load(id: Id, area: string = '') {
    const asked = (turn += 1)
    const { data } = await (area === 'teaching' ? teachApi.postDetailApi : homeApi.postDetail)({ id })
    if (data.id) return hold(data, area, asked)
    // Lessons stay, and one's own may only be under review. What isn't known stands in no list.
    const shown = area ? undefined : known(id)
    if (shown && shown.user_id !== storage.get('userInfo')?.id) hide('post', id)
    return undefined
  }
  /** Before the user changes what they think of a post: what it says about that holds afterwards. */
  const ensureOwn = async (post: Post, area?: string) => {
    if (doubtful.has(post)) await load(post.id, area)
  }
  function change(post: HeldPost, fields: Partial<HeldPost>) {
    newest.set(post, (turn += 1))
    Object.assign(post, fields)
  }
  /** A change got no answer, or was refused: the server tells how things stand, now or before the next one. */
  function doubt(post: HeldPost, area?: string) {
    newest.set(post, (turn += 1))
    doubtful.add(post)
    quietly(ensureOwn(post, area))
  }

  on('isfollow_user', (user, following) => {
    for (const post of held.value.values()) {
      const present = post.deref()
      if (present && String(present.user_id) === String(user)) change(present, { isAttention: following === 1 })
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
    known,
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
      const asked = (turn += 1)
      const reply = await load()
      return { ...reply, items: reply.items.map((post) => hold(post, area, asked)) }
    },
  }
})

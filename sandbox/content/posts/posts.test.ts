import { expect, test } from 'vitest'
import type { PostComment } from '@/api/content/home'
import type { PagedList, Post } from '@/api/shared'
import { askContent, freshSandbox } from '../../../tests/ask-content'
import { goodsNamed } from '../../world/goods'
import { buyer, merchant, type Person } from '../../world/people'
import { reviewTime } from './record'

const sandbox = freshSandbox()
const ask = askContent(sandbox)
const find = async (who: Person, keyword: string) =>
  (await ask<PagedList<Post>>(who, 'GET home/search', { tab: 'post', keyword, page: 1, pageSize: 40 })).data.items

test('a note with goods is found by others once it has been reviewed, and a block hides each from the other', async () => {
  const [own, foreign] = [goodsNamed('竹浆本色抽纸'), goodsNamed('南乳花生')]
  const note = {
    title: '驿站的新货架',
    content: '想放什么都行',
    attachments: 'https://a/1.png,https://a/2.png',
    pub_region: '深圳',
    product_ids: [own],
  }
  expect((await ask(merchant, 'POST post/submitNews', { ...note, product_ids: [foreign] })).message).toBe(
    '只能挂载自己店铺的商品',
  )
  await ask(merchant, 'POST post/submitNews', note)
  expect(await find(buyer, '新货架')).toEqual([])
  sandbox.world.advance(reviewTime)
  const [found] = await find(buyer, '新货架')
  expect(found).toMatchObject({
    title: note.title,
    cover_image: 'https://a/1.png',
    user_id: merchant.id,
    mount_product: [{ product_id: own }],
  })

  expect(await find(merchant, buyer.nickname)).not.toEqual([])
  await ask(buyer, 'POST user/addBlacklist', { black_user_id: merchant.id })
  expect([await find(buyer, '新货架'), await find(merchant, buyer.nickname)]).toEqual([[], []])
  expect((await ask(buyer, 'GET home/postDetail', { id: found!.id })).data).toEqual([])
})

test('likes and comments count for everybody, and only authors change what is theirs', async () => {
  const [post] = await find(buyer, '驿站门口的那把椅子')
  const id = post!.id
  await ask(buyer, 'POST post/like', { id })
  const top = (
    await ask<PagedList<PostComment>>(buyer, 'GET home/commentList', { post_id: id, page: 1, pageSize: 9999 })
  ).data.items[0]!
  await ask(buyer, 'POST post/comment', {
    post_id: id,
    content: '明天带一把来',
    comment_pid: top.id,
    comment_rid: top.id,
  })
  const seen = (await ask<Post>(merchant, 'GET home/postDetail', { id })).data
  expect([
    Number(seen.like_nums) - Number(post!.like_nums),
    Number(seen.comment_nums) - Number(post!.comment_nums),
  ]).toEqual([post!.is_like ? -1 : 1, 1])

  expect((await ask(buyer, 'DELETE post/delete', { id })).message).toBe('只能操作自己的作品')
  await ask(merchant, 'DELETE post/delete', { id })
  expect(await find(buyer, '驿站门口的那把椅子')).toEqual([])
})

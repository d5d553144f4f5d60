// Who has written a post: lessons, and some lists, name their author in a record of its own.
import type { Post, User } from '@/api/shared'

export const authorOf = ({ user, user_id, avatar, nickname }: Partial<Post> = {}): Partial<User> => ({
  id: user?.id ?? user_id,
  avatar: user?.avatar || avatar,
  nickname: user?.nickname || nickname,
})

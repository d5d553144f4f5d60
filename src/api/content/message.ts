// The message centre and private chats.
import { SocialHttp } from '@/infrastructure/request/content'
import type { GroupCard } from './group-chat'
import type { EarningOrder } from '../earning/shared'
import type { Follow, Id, PagedList, PageQuery, Person, PostType, Switch, User } from '../shared'

const { get, ask, post, delete: remove } = SocialHttp

type MessageKind = 'favorite_message' | 'interact_message' | 'attention_message' | 'system_message' | 'chat_message'
export type UnreadSummary = Partial<Record<MessageKind, { unread_num: number }>>

/** What the user is told about; "all_message" stands for all others. */
export type NotificationKey =
  | 'all_message'
  | 'attention_notification'
  | 'like_notification'
  | 'interact_notification'
  | 'chat_notification'
  | 'system_message_notification'

/** Somebody commented on the viewer's post (type 1) or answered the viewer's comment (2). */
export interface InteractMessage extends Person {
  id: number
  type: 1 | 2
  content: string
  created_at: string
  updated_at: string
  /** Missing once it is deleted. */
  post?: { id: number; type: PostType; cover_image: string }
  comment?: { id: number }
}

/** Somebody liked the viewer's post (category 1) or comment (2). */
export interface LikeMessage extends Person {
  category: 1 | 2
  /** Of the post. Both are missing once it is deleted. */
  type?: PostType
  post_id?: number
  cover_image: string
  comment?: { content: string }
  created_at: string
}

export interface SystemMessage {
  id: number
  title: string
  intro: string
  created_at: string
  updated_at: string
}

export interface SystemMessageText {
  title: string
  created_at: string
  /** HTML. */
  content: string
}

/** How the viewer and the other person stand to each other. */
export interface PrivateChatPeerState {
  /** The viewer follows the other. */
  is_login_attention: boolean
  is_user_attention?: boolean
  /** The viewer has blocked the other. */
  is_login_black: boolean
  /** The other has blocked the viewer. */
  is_user_black: boolean
  /** The other takes private messages. */
  is_chat_me: boolean
}

export interface PrivateChatContent {
  /** 1 text, 2 address of a picture, 3 card of a group. */
  type: 1 | 2 | 3
  content: string
  attachments?: GroupCard
}

export interface Conversation extends PrivateChatPeerState {
  id: number
  /** Missing once the account is closed. */
  chat_user?: User & { user_name: string }
  last_message?: { content: PrivateChatContent }
  unread_num: number
  updated_at: string
}

export interface PrivateChatMessage {
  id: number
  /** `paid_chat_reply` 1: the sender's messages have to be paid for. */
  from_user?: User & { paid_chat_reply: Switch }
  from_user_id: number
  to_user?: User
  to_user_id: number
  content: PrivateChatContent
  updated_at: string
}

/** Codes with which a private message is answered although the request itself went well. */
export const privateChatRefusals: Record<number, string> = {
  301001: '对方未关注你，在收到回复前你可以发送3条消息',
  301002: '已把对方拉黑',
  301003: '已被对方拉黑',
  301004: '对方已关闭私聊功能',
  301005: '每天私信他人次数已达上限，升级为体验官、领主或年度会员，解锁无限制发送私信',
}

export const messageApi = {
  // Message centre: asked for every few seconds while it shows
  getmsg_unread_num: get<UnreadSummary>('message/last_message', { inPassing: true }),
  unread_num: get<{ unread_num: number }>('message/unread_num', { inPassing: true }),
  clear_unread_msg: post<null, { type: 'all' | 'like' | 'interact' | 'attention' | 'system' }>('message/update_read'),
  like_post_list: get<PagedList<LikeMessage>, PageQuery>('message/like_post_list'),
  interact_message_list: get<PagedList<InteractMessage>, PageQuery>('message/interact_message_list', {
    inPassing: true,
  }),
  attentionMessageList: get<PagedList<Follow & { updated_at: string }>, PageQuery>('message/attention_message_list', {
    inPassing: true,
  }),
  systemMessageList: get<PagedList<SystemMessage>, PageQuery>('message/system_message_list', { inPassing: true }),
  systemMessageDetail: get<{ message_rel: SystemMessageText }, Id>('message/system_message_detail', { wrap: 'id' }),
  getSetting: get<Record<NotificationKey, Switch>>('message/setting'),
  setting: post<null, { name: NotificationKey; value: Switch }>('message/setting'),

  // Private chats
  /** Resolves with code 301005, and no data, when the day's limit of new chats is reached. */
  create_chat_id: ask<{ id: number; is_login_attention: boolean }, { to_user_id: Id }>('chat/conversation'),
  private_chat_list: get<PagedList<Conversation>, PageQuery>('chat/list', { inPassing: true }),
  /** Newest first: those after the message `first_message_id`, or with 0 all. */
  private_chat_detail: get<
    PagedList<PrivateChatMessage>,
    PageQuery & { conversation_id: Id; first_message_id: number }
  >('chat/messages', { inPassing: true }),
  /** Resolves also with the codes of `privateChatRefusals`. `is_burned` 1: to be deleted once read. */
  private_chat_send: post<null, { conversation_id: Id; type: 1 | 2; msg: string; is_burned: Switch }>('chat/send', {
    repeats: true,
  }),
  private_chat_withdraw: post<null, { id: number }>('chat/withdraw'),
  private_chat_del: remove<null, { id: number }>('chat/deleteChat'),
  del_private_chat: remove<null, { conversation_id: Id }>('chat/delConversation'),
  /** Empties a conversation and keeps it. */
  deleteMessage: post<null, { conversation_id: Id }>('chat/delete_message'),
  get_user_chat_info: get<PrivateChatPeerState, { user_id: Id }>('chat/userInfo'),
  bisBlockedlacklist: get<{ is_blocked: boolean }, Id>('chat/blacklist/is_blocked', { wrap: 'block_user_id' }),
  blacklistAdd: post<null, { block_user_id: Id }>('chat/blacklist/add'),
  blacklistREmove: post<null, { block_user_id: Id }>('chat/blacklist/remove'),

  /** Buys the sight of a user's phone number or of their replies. */
  orderCreate: post<EarningOrder, { order_type: 'paid_view_mobile' | 'paid_chat_reply'; sell_user_id: Id }>(
    'order/create',
  ),
}

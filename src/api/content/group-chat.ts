// Group chats with their members and rules, and the chat of team rooms.
import { SocialHttp } from '@/infrastructure/request/content'
import { reader } from '@/infrastructure/request/fit'
import type { ByLetter, Flag, Id, Named, PagedList, PageQuery, Switch, User } from '../shared'

const { get, ask, post, delete: remove } = SocialHttp

/** 1 member, 2 administrator, 3 owner. */
export type GroupRole = 1 | 2 | 3

export interface GroupMember {
  /** Names the member in every operation of a group. */
  user_code: string
  user_id: number
  nickname: string
  avatar: string
  role: GroupRole
  is_mute?: number
}

/** Rules that only the owner changes. */
export interface GroupRules {
  /** 1: only owner and administrators may mention everybody. */
  auth_at_all: Switch
  /** 1: only owner and administrators may invite. */
  auth_invite_user: Switch
  /** 1: who wants to join has to apply. */
  auth_join_audit: Switch
}

export interface GroupManage extends GroupRules {
  /** 1: joining takes the password. */
  is_private: Switch
  password: string
  auth_mute_num?: number
  auth_ban_num?: number
}

export interface Group {
  name: string
  avatar: string
  bg_img: string
  notice: string
  intro: string
  /** What the viewer calls the group, and themselves in it. */
  group_remark: string
  group_nickname: string
  labels: string[]
  category_id: number
  category_name: string
  /** Number of members. */
  num: number
  /** The viewer does not want to be disturbed by it. */
  is_silent: Switch
  is_top: Switch
  share_code: string
  /** Picture of the QR code for joining. */
  share_join_qrcode: string
  manage?: GroupManage
}

export interface GroupDetail {
  group: Group
  /** The viewer. */
  user: { role: GroupRole }
  group_member: (GroupMember & { id: number })[]
}

/** A group as people see it who may want to join. */
export interface GroupBaseInfo {
  group_id: number
  name: string
  avatar: string
  num: number
  max_num: number
  is_private: Switch
  auth_join_audit: Switch
  /** 1 the viewer is a member, 2 has applied. */
  join_status?: 0 | 1 | 2
  intro: string
  labels: string[]
  members: { avatar: string }[]
  /** Set by the app, never sent by the server: open the chat once the viewer is admitted. */
  joinGroup?: boolean
}

export interface MyGroupItem {
  group_id: number
  name: string
  group_remark: string
  avatar: string
  num: number
  max_num: number
  intro: string
  /** 1: a private group. */
  is_password: number
  is_silent: Switch
  unread_message_num: number
  last_read_at: string
}

type GroupField =
  | 'name'
  | 'notice'
  | 'intro'
  | 'group_remark'
  | 'group_nickname'
  | 'avatar'
  | 'bg_img'
  | 'category_id'
  | 'labels'
  | 'is_silent'
  | 'is_top'
export type GroupChange = Partial<Pick<Group, GroupField> & Pick<GroupManage, 'is_private' | 'password'>>

export interface NewGroup {
  name: string
  intro: string
  category_id: number
  avatar: string
  is_private: Switch
  /** Only of a private group. */
  password?: string
  labels?: string[]
}

/** The viewer in a group. */
export interface GroupMemberSetting {
  role: GroupRole
  auth_at_all: Switch
  name: string
  group_remark: string
  is_silent: Switch
}

export interface MemberQuery {
  /** Roles joined by commas. */
  role?: string
  nickname?: string
  /** Leave out who is muted already, or the viewer. */
  not_mute?: 1
  not_self?: 1
}

export interface AllMembersQuery {
  role?: GroupRole
  nickname?: string
  orderby?: 'role'
}

/** Groups of a category or by a name. */
export interface RecommendedQuery extends PageQuery {
  category_id?: number
  group_name?: string
  limit: number
  status: boolean
}

export interface JoinApplication {
  apply_id: number
  avatar: string
  nickname: string
  remark: string
}

/** A group or person that a group's card can be sent to. */
export interface ShareTarget {
  id: number
  type: number | string
  name: string
  avatar: string
}

export interface GroupCard {
  share_code: string
  share_group_avatar?: string
  /** 1: the viewer is a member. */
  join_status: number
}

/** What a message holds depends on its kind. */
type GroupChatContent =
  | { msg_type: 'text' | 'notice' | 'quit_group' | 'keep_out' | 'mute_member'; attachments?: undefined }
  /** A video's cover holds its place while it is still being uploaded. */
  | { msg_type: 'image' | 'voice' | 'video_cover_image'; attachments?: string[] }
  | { msg_type: 'share_join_qrcode'; attachments?: GroupCard }
  | { msg_type: 'video'; attachments?: { video_url: string; cover_image: string } }

export type GroupChatMessage = GroupChatContent & {
  msg_id: number
  /** `user_code` of the sender. */
  sender_id: string
  /** The group. */
  receiver_id: number
  type: 1
  content: string
  /** `user_code` of those mentioned; "所有人" is everybody. */
  warn_users?: string[]
  /** 1: a note that `revoke_msg_id` was taken back. */
  is_revoke?: Switch
  revoke_msg_id?: number
  /** Of a voice. */
  seconds?: number
  is_played?: Flag
  avatar: string
  nickname: string
  role: GroupRole
  /** Member level of the sender. */
  user_type?: number
  is_experience?: number
  created_at: string
}

export interface RoomChatMessage {
  msg_id: number
  sender_id: string
  /** The room. */
  receiver_id: number
  type: 3
  msg_type: 'text' | 'image' | 'voice' | 'join_group' | 'notice' | 'quit_group'
  content: string
  attachments?: string[]
  seconds?: number
  warn_users?: string[]
  /** 1 owner, 2 member. */
  role: 1 | 2
  nickname: string
}

/** What is said in groups and in team rooms. */
export interface SpokenIn {
  chat: GroupChatMessage
  room: RoomChatMessage
}

/** What the socket of groups, and that of rooms, brings. */
export type GroupSocketFrame<Kind extends keyof SpokenIn = 'chat'> =
  | { event: 'event_talk'; data: SpokenIn[Kind] }
  | { event: 'event_unread_message'; data: { receiver_id: number; unread_num: number } }
  /** `sender_id` is the `user_code` of a member. */
  | { event: 'event_user_online' | 'event_user_offline'; data: { sender_id: string } }

export const readFrame = { chat: reader<GroupSocketFrame>(), room: reader<GroupSocketFrame<'room'>>() }

/** A member who is muted or banned until a date. */
export interface Restriction extends User {
  auto_lift_time: string
}

interface OfGroup {
  group_id: Id
}
type OfMembers = OfGroup & { user_code: string[] }
type OfMessage = { msg_id: number }
type RestrictionQuery = OfGroup & PageQuery & { keyword: string }
/** "all" when every row of the list is chosen. */
type Lift = OfGroup & { type: 'all' | 'part'; ids: number[] }
/** Older than the message `last_msg_id`; empty for the newest. */
type HistoryQuery = OfGroup & { limit: number; last_msg_id: number | '' }

export const groupChatApi = {
  // Groups and their settings
  getGroupDetailApi: get<GroupDetail, Id>('v1/group/detail', { wrap: 'group_id' }),
  editGroupInfoApi: post<null, OfGroup & GroupChange>('v1/group/edit'),
  setGroupSettingApi: post<null, OfGroup & Partial<GroupRules>>('v1/group/settingAuth'),
  memberSettingApi: get<GroupMemberSetting, OfGroup>('v1/group/memberSetting'),
  baseInfoApi: get<GroupBaseInfo, { share_code: string }>('v1/group/baseInfo'),
  getGroupCategoryListApi: get<Named[]>('v1/category/list'),
  createGroupApi: post<{ group_id: number }, NewGroup>('v1/group/create'),
  deleteAndExitGroupApi: post<null, Id>('v1/group/exitChat', { wrap: 'group_id' }),
  deleteAndExitGroupMultipleApi: remove<null, Id[]>('v1/group/delMyGroup', { wrap: 'group_ids' }),
  /** The viewer has read the notice. */
  confirmNoticeApi: post<null, Id>('v1/group/confirmNotice', { wrap: 'group_id' }),
  /** `confirm_notice` 2: not read yet. */
  getConfirmNoticeStatusApi: get<{ confirm_notice: number; notice: string }, Id>('v1/group/confirmNoticeStatus', {
    wrap: 'group_id',
  }),

  // Members and roles
  getGroupMemberListApi: get<{ list: ByLetter<GroupMember> }, OfGroup & MemberQuery>('v1/group/memberList'),
  getGroupAllMemberListApi: get<{ list: GroupMember[]; count: number }, OfGroup & AllMembersQuery>(
    'v1/group/moreMember',
  ),
  /** Whom the viewer follows and may invite. */
  getLikeListApi: get<{ list: ByLetter<GroupMember> }, OfGroup & { nickname: string }>('v1/group/attentionList'),
  addGroupMemberApi: post<null, OfMembers>('v1/group/addMember'),
  removeGroupMemberApi: post<null, OfMembers>('v1/group/removeMember'),
  addGroupAdminApi: post<null, OfMembers>('v1/group/addAdmin'),
  removeGroupAdminApi: post<null, OfMembers>('v1/group/removeAdmin'),
  transferGroupOwnerApi: post<null, OfGroup & { user_code: string }>('v1/group/roleTransfer'),

  // Joining, finding and sharing
  /** Status 1: admitted at once. */
  JoinApplyApi: post<{ status: number }, OfGroup & { password?: string; remark: string }>('v1/apply/joinGroup'),
  getJoinApplyListApi: get<PagedList<JoinApplication>, OfGroup & PageQuery>('v1/apply/joinList'),
  /** Status 1 admits, 2 refuses. */
  auditJoinApplyApi: post<null, OfGroup & { apply_id: number; status: 1 | 2 }>('v1/apply/auditJoin'),
  myGroupListApi: get<PagedList<MyGroupItem>, PageQuery & { group_id?: Id | null }>('v1/group/list'),
  recommendGroupPageListApi: get<PagedList<GroupBaseInfo>, RecommendedQuery>('v1/recommend/groupPageList'),
  recommendGroupListApi: get<unknown>('v1/recommend/groupChatList'),
  getFollowJoinListApi: get<PagedList<ShareTarget>, PageQuery & { keyword: string }>('v1/user/followJoinList'),
  pushShareGroupApi: post<null, { push_share_code: string; receiver: Pick<ShareTarget, 'type' | 'id'>[] }>(
    'v1/user/pushShareGroup',
  ),

  // Messages, oldest first
  getMessageListApi: get<{ list: GroupChatMessage[] }, HistoryQuery>('v1/message/list'),
  allNoReadMessageNumApi: get<{ total_unread: number }>('v1/message/totalUnreadNums', { inPassing: true }),
  MessageClearUnreadApi: post<null, OfGroup>('v1/message/clearUnread'),
  clearNoReadMessageNumApi: post<null, OfGroup>('v1/message/clearUnread'),
  clearGroupChatRecordApi: post<null, Id>('v1/message/clearHistory', { wrap: 'group_id' }),
  detMessageDeleteApi: remove<null, OfMessage>('v1/message/delete'),
  MessageRevokeApi: post<null, OfMessage>('v1/message/revoke'),
  setPlayedApi: post<null, OfMessage>('v1/message/setPlayed'),
  /** The video that belongs to a cover sent before. */
  v1MessageVideoApi: post<null, OfMessage & { video_url: string }>('v1/message/video'),

  // Muting and banning
  dictCodeListApi: get<{ label: string; value: number | string }[], { code: 'group_chat_mute_days' }>(
    'home/dictCodeList',
  ),
  muteCheckApi: ask<{ is_mute: boolean; auto_lift_time: string }, OfGroup>('v1/mute/check'),
  muteListApi: get<PagedList<Restriction>, RestrictionQuery>('v1/mute/list'),
  addMuteApi: post<null, OfMembers & { day: number | string }>('v1/mute/add'),
  removeMuteApi: remove<null, Lift>('v1/mute/remove'),
  banListApi: get<PagedList<Restriction>, RestrictionQuery>('v1/ban/list'),
  addBanApi: post<null, OfMembers>('v1/ban/add'),
  removeBanApi: remove<null, Lift>('v1/ban/remove'),

  // Team rooms, whose id is sent as the group's
  explosiveMessageApi: get<{ list: RoomChatMessage[] }, HistoryQuery>('explosive/message/list'),
  explosiveMemberListApi: get<{ list: ByLetter<Pick<GroupMember, 'user_code' | 'nickname' | 'avatar'>> }, OfGroup>(
    'explosive/member/list',
  ),
  /** Seats 1 to 3 are the first row. */
  explosiveMemberAppLineApi: get<{ location: number; status: 'online' | 'offline' }[], OfGroup>(
    'explosive/member/appLine',
  ),
}

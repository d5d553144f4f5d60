// The group chat that is open or being managed. Most actions are about the current group unless they are given another one.
import { ref } from 'vue'
import {
  groupChatApi,
  type GroupBaseInfo,
  type GroupChange,
  type GroupDetail,
  type GroupManage,
  type GroupRole,
  type GroupRules,
} from '@/api/content/group-chat'
import type { Id, Named } from '@/api/shared'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'
import { groupRolePermissions } from './group-roles'

/** A video on its way into a group chat. Its cover stands in the chat already, for its sender alone. */
export interface UnderwayVideo {
  /** Made by the app, and sent along with the cover. */
  id: string
  group_id: number
  cover_image: string
  /** In percent. */
  progress: number
  created_at: string
  /** What the server calls the cover. The video will take its place. */
  msg_id?: number
}

export const useGroupStore = defineStore('group', () => {
  const current_group_id = ref<Id | null>(null)
  /** A group before one joins it. */
  const group_info_simple = ref<Partial<GroupBaseInfo>>({})
  const group_info = ref<Partial<GroupDetail>>({})
  const group_category_list = ref<Named[]>([])
  const private_set_info = ref<Partial<Pick<GroupManage, 'is_private' | 'password'>>>({})
  const user_role = ref<GroupRole | null>(null)
  const permission_list = ref(groupRolePermissions())
  /** The notice that a member reads but can't change. */
  const look_notice = ref<string | null>(null)
  /** The user's own videos on their way into the open chat. */
  const underway_video = ref<UnderwayVideo[]>([])

  async function getGroupDetail(id: Id) {
    const { data } = await groupChatApi.getGroupDetailApi(id)
    group_info.value = data
    user_role.value = data.user?.role ?? null
    const manage = data.group?.manage
    const member = permission_list.value[1]
    member['add-member'] = manage?.auth_invite_user === 1 ? [] : [1, 2]
    member['at-all'] = manage?.auth_at_all === 1 ? [] : [1, 2]
  }

  const canDo = (right: 1 | 2) => (role: GroupRole, key: string) =>
    permission_list.value[role]?.[key]?.includes(right) ?? true

  const inGroup = <Fields extends object>(fields: Fields) => ({ group_id: current_group_id.value!, ...fields })

  /** An operation on the current group, or on the one that its fields name. */
  const ofGroup = <Sent extends { group_id?: Id | null }, Data>(operation: (data: Sent) => Promise<{ data: Data }>) =>
    dataOf((fields: Omit<Sent, 'group_id'> & { group_id?: Id }) => operation(inGroup(fields) as unknown as Sent))

  /** A change after which the group's record is loaded again, unless the page shows the change by itself. */
  const changing =
    <Fields>(change: (fields: Fields) => Promise<unknown>) =>
    async (fields: Fields, keepDetail = false) => {
      await change(fields)
      // It is done, whatever becomes of this.
      if (!keepDetail) await getGroupDetail(current_group_id.value!).catch(() => {})
    }

  async function createGroup(fields: Parameters<typeof groupChatApi.createGroupApi>[0]) {
    const { data } = await groupChatApi.createGroupApi(fields)
    current_group_id.value = data.group_id
    return data
  }

  return {
    current_group_id,
    group_info_simple,
    group_info,
    group_category_list,
    private_set_info,
    user_role,
    permission_list,
    look_notice,
    underway_video,
    getGroupDetail,
    createGroup,
    canViewGroupItem: canDo(1),
    canOperateGroupItem: canDo(2),

    editGroupInfo: changing<GroupChange>(ofGroup(groupChatApi.editGroupInfoApi)),
    setGroupSetting: changing<Partial<GroupRules>>(ofGroup(groupChatApi.setGroupSettingApi)),
    addGroupMember: changing(ofGroup(groupChatApi.addGroupMemberApi)),
    removeGroupMember: changing(ofGroup(groupChatApi.removeGroupMemberApi)),
    addGroupAdmin: changing(ofGroup(groupChatApi.addGroupAdminApi)),
    removeGroupAdmin: changing(ofGroup(groupChatApi.removeGroupAdminApi)),
    transferGroupOwner: changing(ofGroup(groupChatApi.transferGroupOwnerApi)),

    getGroupMemberList: ofGroup(groupChatApi.getGroupMemberListApi),
    getGroupAllMemberList: ofGroup(groupChatApi.getGroupAllMemberListApi),
    getLikeList: dataOf((nickname: string) => groupChatApi.getLikeListApi(inGroup({ nickname }))),
    getJoinApplyList: ofGroup(groupChatApi.getJoinApplyListApi),
    JoinApply: ofGroup(groupChatApi.JoinApplyApi),
    auditJoinApply: ofGroup(groupChatApi.auditJoinApplyApi),
    myGroupList: ofGroup(groupChatApi.myGroupListApi),
    deleteAndExitGroup: dataOf(() => groupChatApi.deleteAndExitGroupApi(current_group_id.value!)),
    clearGroupChatRecord: dataOf(() => groupChatApi.clearGroupChatRecordApi(current_group_id.value!)),

    deleteAndExitGroupMultiple: dataOf(groupChatApi.deleteAndExitGroupMultipleApi),
    getGroupCategoryList: dataOf(groupChatApi.getGroupCategoryListApi, group_category_list),
    recommendGroupPageList: dataOf(groupChatApi.recommendGroupPageListApi),
    memberSetting: dataOf(groupChatApi.memberSettingApi),
    baseInfo: dataOf(groupChatApi.baseInfoApi),
    confirmNotice: dataOf(groupChatApi.confirmNoticeApi),
    getConfirmNoticeStatus: dataOf(groupChatApi.getConfirmNoticeStatusApi),
    getFollowJoinList: dataOf(groupChatApi.getFollowJoinListApi),
    pushShareGroup: dataOf(groupChatApi.pushShareGroupApi),

    /** The whole envelope. */
    getMessageList: groupChatApi.getMessageListApi,
    allNoReadMessageNum: dataOf(groupChatApi.allNoReadMessageNumApi),
    detMessageDelete: dataOf(groupChatApi.detMessageDeleteApi),
    MessageRevoke: dataOf(groupChatApi.MessageRevokeApi),
    MessageClearUnread: dataOf(groupChatApi.MessageClearUnreadApi),
    clearNoReadMessageNum: dataOf(groupChatApi.clearNoReadMessageNumApi),
    setPlayed: dataOf(groupChatApi.setPlayedApi),
    v1MessageVideo: dataOf(groupChatApi.v1MessageVideoApi),

    getDictCodeList: dataOf(groupChatApi.dictCodeListApi),
    muteCheck: dataOf(groupChatApi.muteCheckApi),
    getMuteList: dataOf(groupChatApi.muteListApi),
    addMute: dataOf(groupChatApi.addMuteApi),
    removeMute: dataOf(groupChatApi.removeMuteApi),
    getBanList: dataOf(groupChatApi.banListApi),
    addBan: dataOf(groupChatApi.addBanApi),
    removeBan: dataOf(groupChatApi.removeBanApi),
  }
})

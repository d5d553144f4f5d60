// The group chat that is open or being managed. Most actions are about the current group unless they are given another one.
import { computed, ref } from 'vue'
import {
  groupChatApi,
  type GroupBaseInfo,
  type GroupDetail,
  type GroupManage,
  type GroupRole,
} from '@/api/content/group-chat'
import type { Id, Named } from '@/api/shared'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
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
  /** Each group as the server has told it last, by its id. */
  const details = ref<Record<Id, GroupDetail>>({})
  const group_info = computed((): Partial<GroupDetail> => details.value[current_group_id.value!] ?? {})
  const group_category_list = ref<Named[]>([])
  const private_set_info = ref<Partial<Pick<GroupManage, 'is_private' | 'password'>>>({})
  const user_role = computed(() => group_info.value.user?.role ?? null)
  const permission_list = computed(() => groupRolePermissions(group_info.value.group?.manage))
  /** The notice that a member reads but can't change. */
  const look_notice = ref<string | null>(null)
  /** The user's own videos on their way into the open chat. */
  const underway_video = ref<UnderwayVideo[]>([])

  let asked = 0
  const answered: Record<Id, number> = {}
  async function getGroupDetail(id: Id) {
    const mine = (asked += 1)
    const { data } = await groupChatApi.getGroupDetailApi(id)
    if (mine > (answered[id] ?? 0)) {
      answered[id] = mine
      details.value[id] = data
    }
    return details.value[id]!
  }

  const canDo = (right: 1 | 2) => (role: GroupRole, key: string) =>
    permission_list.value[role]?.[key]?.includes(right) ?? true

  /** What is asked and changed about one group. The fields may name another one. */
  function operationsOn(id: () => Id) {
    const ofGroup = <Sent extends { group_id?: Id | null }, Data>(operation: (data: Sent) => Promise<{ data: Data }>) =>
      dataOf((fields: Omit<Sent, 'group_id'> & { group_id?: Id }) =>
        operation({ group_id: id(), ...fields } as unknown as Sent),
      )

    /** A change after which the group's record is loaded again, unless the page shows the change by itself. */
    const changing = <Sent extends { group_id?: Id | null }>(change: (data: Sent) => Promise<{ data: unknown }>) => {
      const send = ofGroup(change)
      return async (fields: Parameters<typeof send>[0], keepDetail = false) => {
        const group_id = id()
        await send(fields)
        // It is done, whatever becomes of this.
        if (!keepDetail) await getGroupDetail(group_id).catch(() => {})
      }
    }

    /** Shuts members out. Whether that was done can be seen in a list. */
    const restricting = <Fields extends object>(
      restrict: (data: Fields & { group_id: Id }) => Promise<unknown>,
      list: typeof groupChatApi.muteListApi,
    ) => {
      const count = async () => (await list({ group_id: id(), keyword: '', page: 1, pageSize: 1 })).data.pageInfo.total
      return (fields: Fields) => exactlyOnce(() => restrict({ group_id: id(), ...fields }), count)
    }

    return {
      editGroupInfo: changing(groupChatApi.editGroupInfoApi),
      setGroupSetting: changing(groupChatApi.setGroupSettingApi),
      addGroupMember: changing(groupChatApi.addGroupMemberApi),
      removeGroupMember: changing(groupChatApi.removeGroupMemberApi),
      addGroupAdmin: changing(groupChatApi.addGroupAdminApi),
      removeGroupAdmin: changing(groupChatApi.removeGroupAdminApi),
      transferGroupOwner: changing(
        async (fields: Parameters<typeof groupChatApi.transferGroupOwnerApi>[0]) =>
          (await exactlyOnce(
            () => groupChatApi.transferGroupOwnerApi(fields),
            async () => (await groupChatApi.getGroupDetailApi(id())).data.user?.role,
          )) ?? { data: null },
      ),

      getGroupMemberList: ofGroup(groupChatApi.getGroupMemberListApi),
      getGroupAllMemberList: ofGroup(groupChatApi.getGroupAllMemberListApi),
      getLikeList: dataOf((nickname: string) => groupChatApi.getLikeListApi({ group_id: id(), nickname })),
      getJoinApplyList: ofGroup(groupChatApi.getJoinApplyListApi),
      JoinApply: ofGroup(groupChatApi.JoinApplyApi),
      auditJoinApply: ofGroup(groupChatApi.auditJoinApplyApi),
      myGroupList: ofGroup(groupChatApi.myGroupListApi),
      deleteAndExitGroup: () =>
        exactlyOnce(
          () => groupChatApi.deleteAndExitGroupApi(id()),
          async () => (await groupChatApi.myGroupListApi({ page: 1, pageSize: 1 })).data.pageInfo.total,
        ),
      clearGroupChatRecord: dataOf(() => groupChatApi.clearGroupChatRecordApi(id())),

      getMuteList: ofGroup(groupChatApi.muteListApi),
      addMute: restricting(groupChatApi.addMuteApi, groupChatApi.muteListApi),
      removeMute: ofGroup(groupChatApi.removeMuteApi),
      getBanList: ofGroup(groupChatApi.banListApi),
      addBan: restricting(groupChatApi.addBanApi, groupChatApi.banListApi),
      removeBan: ofGroup(groupChatApi.removeBanApi),
    }
  }

  async function createGroup(fields: Parameters<typeof groupChatApi.createGroupApi>[0]) {
    const { data } = await groupChatApi.createGroupApi(fields)
    current_group_id.value = data.group_id
    return data
  }

  return {
    current_group_id,
    group_info_simple,
    details,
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

    ...operationsOn(() => current_group_id.value!),
    of: (group_id: Id) => operationsOn(() => group_id),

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
  }
})

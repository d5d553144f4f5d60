/** What a store's automatic joining is doing, by its status. */
export const autoTeamStates = ['未设置', '启动中', '已结束'] as const

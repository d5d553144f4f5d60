// What pages about groups have in common.

/** What the user calls the group, or else its own name. */
export const groupDisplayName = ({ name = '', group_remark }: { name?: string; group_remark?: string }) =>
  group_remark || name

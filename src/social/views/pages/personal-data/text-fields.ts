// What the one-field editor asks and accepts.

export interface TextField {
  title: string
  placeholder: string
  note?: string
  maxlength?: number
  /** Grows with its text. */
  long?: boolean
  pattern?: RegExp
  /** Told when the pattern fails. */
  problem?: string
}

export const textFields: Record<string, TextField> = {
  nickname: { title: '修改昵称', placeholder: '请输入昵称', note: '昵称7天内仅可修改3次，请谨慎修改', maxlength: 13 },
  signature: {
    title: '个性签名',
    placeholder: '请输入个性签名',
    note: '有趣的签名能让更多的人关注你哦',
    maxlength: 30,
    long: true,
  },
  qq: { title: '修改QQ', placeholder: '请输入QQ', pattern: /^[1-9][0-9]{4,10}$/, problem: '请输入正确的QQ' },
  wechat: {
    title: '修改微信号',
    placeholder: '请输入微信号',
    pattern: /^[a-zA-Z][-_a-zA-Z0-9]{5,}$/,
    problem: '请输入正确的微信号',
  },
  email: {
    title: '修改邮箱',
    placeholder: '请输入邮箱',
    pattern: /^[a-zA-Z0-9._-]+@[a-zA-Z0-9.-]+\.[a-zA-Z]{2,6}$/,
    problem: '请输入正确的邮箱',
  },
}

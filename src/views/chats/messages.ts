// What every chat of the app shows, whoever the servers behind it are. Pages make these records of their own ones.

export interface ChatMessage {
  id: number | string
  /** The viewer said it. */
  mine: boolean
  /** "2027-01-31 09:05:00" */
  at: string
  /** A `line` stands in the middle, without a sender. Other kinds are drawn by the page, in the slot `bubble`. */
  kind: 'text' | 'picture' | 'voice' | 'video' | 'card' | 'line' | 'other'
  avatar: string
  /** Above the bubble, where more than two people talk. */
  name?: string
  badges?: readonly { text?: string; picture?: string }[]
  text?: string
  /** The picture, or the cover of a video. */
  picture?: string
  /** A voice message, its length and whether it still waits to be heard. */
  sound?: string
  seconds?: number
  unheard?: boolean
  /** A video, and how much of it is uploaded, in percent. */
  video?: string
  progress?: number
  card?: GroupCardView
}

export interface GroupCardView {
  share_code: string
  avatar: string
  /** The viewer belongs to the group. */
  joined: boolean
}

export interface MenuItem {
  title: '复制' | '转发' | '删除' | '撤回'
  run: () => unknown
}

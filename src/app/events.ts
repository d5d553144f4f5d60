// The app-wide events: who may say what to pages that do not know each other.

export interface AppEvents {
  /** The home tab is about to show. */
  enterHome: []
  /** Any other page is about to show. */
  outHome: [nothing: string]
  /** The user follows somebody (1) or no longer does (0). */
  isfollow_user: [user: string | number, following: 0 | 1]
  /** The content server has ended the session; its entries are gone from storage. */
  'session-lost': []
  /** The mall server no longer knows the user. */
  'mall-session-lost': []
}

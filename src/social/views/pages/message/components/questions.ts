// What the older message centre asks in its sub-windows.
export interface CentreQuestion {
  close: () => void
  confirm: () => void
}

declare module '@/platform/events' {
  interface AppEvents {
    'clear-unread-msg-popup': [question: CentreQuestion]
    'del-msg-popup': [question: CentreQuestion]
  }
}

// App-wide events that nobody owns alone. The others are declared beside their code, see `platform/events.ts`.
import type { ActivityPrompt, SystemNotice, UpgradeRecord } from '@/api/content/home'
import type { Page } from '@/platform/pages'

/** What a notice window shows. It closes nothing itself: the page that showed it does. */
export type ShownNotice = SystemNotice & { close: () => void; confirm: () => void }

/** What the tip window shows. Buttons without a text are left out. */
export interface TipPayload {
  title?: string
  content: string
  contentClass?: string
  cancelText?: string
  confirmText?: string
  cancelBtnStyles?: string
  confirmBtnStyles?: string
  showXBtn?: boolean
  /** Sent by the older home page. */
  isFlag?: boolean
  confirm?: () => void
}

/** A picture that has been cut and uploaded. */
export interface CropResult {
  /** `key` and `type` of the crop page's query. */
  key: string
  parameter: string
  /** Address as the server wants it back, and as it is shown. The mall has one for both. */
  valData: string
  image_url?: string
  /** The crop page waits for the listener to close it. `close` does nothing once the user has gone on from there. */
  isBack?: true
  close?: () => Promise<void>
}

export interface AppEvents {
  /** The home tab is about to show. */
  enterHome: []
  /** Any other page is about to show. */
  outHome: [nothing: string]
  /** The user follows somebody (1) or no longer does (0). */
  isfollow_user: [user: string | number, following: 0 | 1]
  /** The content server has ended the session; its entries are about to go. */
  'session-lost': []
  /** Somebody has logged in. What open pages have loaded as a guest may be different for them. */
  'user-came': []
  /** The session has a new token in storage. */
  'token-renewed': []
  /** The mall server no longer knows the user. */
  'mall-session-lost': []
  /** Offers a new version in the update window of a page; `close` is run when the user has put it off. */
  'update-popup': [update: UpgradeRecord & { page: Page; close: () => void }]
  /** The daily sign-in was put off. */
  'open-system-notice': []
  /** The group chat that the user is invited to. */
  'group-invite-info': [invitation: { data: ActivityPrompt }]
  'group-invite-modal': [answer: { type: 'close' | 'enter' }]
  /** For the notice windows of the home pages and of the earning tab. */
  'system-notice': [notice: ShownNotice]
  'system-notice2': [notice: ShownNotice]
  'mine-tip-popup': [tip: TipPayload]
  /** Opens and closes the sheet that shares or hides the video on screen. */
  open_shear: []
  close_shear: [nothing: { mas: '' }]
  /** A new address is on its way to the server, for the order that is being made. `known` are those that there are already. */
  updataAddress: [known: number[]]
  /** A count-down has reached its end. */
  endTime: [id: string | number]
  /** For whoever opened the crop page, told by the key. */
  'crop-success': [result: CropResult]
  /** The picture could not be stored; the crop page stays open. */
  'crop-fail': []
  /** A picker opens: text fields give up the keyboard. */
  input_is_foucs: [focused: false]
  /** A stored address for the region pickers of the page. */
  location_show: [
    address: {
      data: {
        province: string
        province_code: string
        city: string
        city_code: string
        area: string
        area_code: string
      }
    },
  ]
}

type SharedEvents = AppEvents
declare module '@/platform/events' {
  interface AppEvents extends SharedEvents {}
}

// What may greet people on the start page, one after the other: a new version, the daily sign-in, an invitation to a group chat
// and a notice. The server says each time whether there is something to show, so only versions are remembered here.
import { homeApi } from '@/api/content/home'
import { installSilently, mustUpdate } from '@/infrastructure/utils/app-update'
import { isReviewMode } from '@/infrastructure/utils/review-mode'
import { restartApp } from '@/platform/device/app'
import { appVersion } from '@/platform/device/app-version'
import { emit, on } from '@/platform/events'
import { openRoute, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { dialog } from '@/platform/ui'
import { useHomeStore } from '@/store/modules/home'
import { chooseUpdate } from './app-update'

const update = 'v-update-popup1'
const signIn = 'every-day-signin'
const invitation = 'group-modal'
const notice = 'system-notice-popup1'

/** Any failure ends the greeting without a word. */
const greeting = (step: () => Promise<unknown>) => () =>
  void step().catch((failure) => console.warn('the greeting ended early', failure))

/** Versions that were put off, or are there from the next start on. Until then they don't come up again. */
const settled = new Set<string>()

interface Habits {
  /** Which of the published packages the phone should get. */
  choose: typeof chooseUpdate
  /** Greets with invitations to group chats as well. */
  invites: boolean
  /** Says when a new version has come by itself. */
  tellsUpdate: boolean
}

export function useStartPopups(
  { choose, invites, tellsUpdate }: Habits = { choose: chooseUpdate, invites: true, tellsUpdate: true },
) {
  const page = usePage()
  const home = useHomeStore()
  /** A newer version is looked for until one is found. */
  let found = false
  let isLooking = false

  const isForUser = async () => Boolean(storage.get('isLogin')) && !(await isReviewMode())

  /** Who has gone on to another page meanwhile is greeted when they come back. */
  async function show(id: string, ms: number) {
    if (page.onTop.value) await page.showSubWindow(id, ms)
  }

  const offerSignIn = greeting(async () => {
    if (!(await isForUser())) return
    const { is_popup } = await home.checkIsSignInPopup()
    if (is_popup) await show(signIn, 0)
    else goOn()
  })

  const inviteToGroup = greeting(async () => {
    const { data } = await homeApi.getActivityPrompt({ activity_tag: 'invite_join_group_chat' })
    if (!data.is_popup) return showNotice()
    await show(invitation, 200)
    emit('group-invite-info', { data })
  })

  const showNotice = greeting(async () => {
    if (!(await isForUser())) return
    const { is_popup, notice: content } = await home.getSystemNotice('app_index')
    if (!is_popup || !content) return
    await show(notice, 200)
    emit('system-notice', {
      ...content,
      close: () => page.hideSubWindow(notice),
      confirm: () => {
        if (content.mip_link_url) void openRoute(content.mip_link_url)
      },
    })
  })

  const goOn = invites ? inviteToGroup : showNotice
  on('open-system-notice', () => {
    if (page.onTop.value) goOn()
  })
  on('group-invite-modal', async ({ type }) => {
    await page.hideSubWindow(invitation)
    if (type === 'close') showNotice()
  })

  return {
    /** Unless something is being shown already, such as a new version that waits for its answer. */
    greet() {
      if (!page.hasSubWindow()) offerSignIn()
    },
    /** The same without the daily sign-in. */
    remind() {
      if (!page.hasSubWindow()) goOn()
    },

    checkAppUpdate: greeting(async () => {
      if (found || isLooking) return
      isLooking = true
      const { data } = await homeApi.upgrade_list().finally(() => {
        isLooking = false
      })
      const chosen = choose(data.items, appVersion)
      if (!chosen.published) return
      const { update: newer } = chosen
      if (!newer || settled.has(newer.version)) return offerSignIn()
      found = true
      if (newer.type === 2) {
        offerSignIn()
        const installed = await installSilently(newer)
        if (installed) settled.add(newer.version)
        if (
          installed &&
          tellsUpdate &&
          (await dialog({ title: '提示', content: '已为您自动更新成功，请重启应用', showCancel: false }))
        )
          await restartApp()
        return
      }
      mustUpdate.value = newer.forced_update === 1
      await page.showSubWindow(update)
      emit('update-popup', {
        ...newer,
        page,
        close: async () => {
          settled.add(newer.version)
          await page.hideSubWindow(update)
          offerSignIn()
        },
      })
    }),
  }
}

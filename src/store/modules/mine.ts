// The account: who is logged in, and every road into and out of a session.
import { ref } from 'vue'
import {
  userCenterApi,
  type DefaultConfig,
  type Login,
  type LoginResult,
  type SocialUserInfo,
} from '@/api/content/user'
import { quietly } from '@/infrastructure/request/failure'
import { isMallUser } from '@/infrastructure/request/mall'
import { clearLoginStorage, tokenExpiry } from '@/infrastructure/request/session'
import { loadMallUser, refreshMallLogin } from '@/infrastructure/utils/mall-login'
import { registerPushClient } from '@/infrastructure/utils/push'
import { leaveUser, setUserGlobals, welcomeUser } from '@/infrastructure/utils/session'
import { emit } from '@/platform/events'
import { storage, storageFull } from '@/platform/storage'
import { dataOf } from '../data-of'
import { defineStore } from '../define-store'
import { reportReason } from './report-reasons'
import { copyTokens } from './main'

type ReplyOf<Name extends keyof typeof userCenterApi> = Awaited<ReturnType<(typeof userCenterApi)[Name]>>['data']

export const useMineStore = defineStore('mine', () => {
  const is_new = ref(false)
  const isLogin = ref(Boolean(storage.get('isLogin')))
  const userInfo = ref<Partial<SocialUserInfo>>(storage.get('userInfo') ?? {})
  const myInfo = ref<Partial<ReplyOf<'getUserMyInfoApi'>>>({})
  const agreementInfo = ref<ReplyOf<'getAgreementApi'>>({ privacy_agreement: '', user_agreement: '' })
  const nobodyInvited: ReplyOf<'promotionApi'> = { list: [], total: 0, user: { user_code: '' } }
  const ShareInfo = ref(nobodyInvited)
  const configDefaults = ref<Partial<DefaultConfig>>(storage.get('defaultConfig') ?? {})
  /** For the page of medals that is about to open. */
  const user_medals = ref<string[]>([])

  /** Returns a function that brings the session before back, if there was one. */
  function openSession({ token, middle_token }: LoginResult) {
    const end = tokenExpiry(token)
    // A guest may be in the mall as somebody else.
    const comeBack = isMallUser() ? leaveUser('lost') : undefined
    storage.set('token_time', end)
    storage.set('middle_token', middle_token)
    storage.set('token', token)
    storage.set('isLogin', true)
    if (storage.get('token') !== token || !storage.get('isLogin')) {
      clearLoginStorage()
      comeBack?.()
      throw storageFull
    }
    copyTokens()
    isLogin.value = true
    registerPushClient(true)
    return comeBack
  }

  async function openMallSession() {
    await refreshMallLogin()
    await loadMallUser()
  }

  /** The user's own record is still to be loaded, by `loadUser`. */
  async function loginApi(fields: Login) {
    const { data } = await userCenterApi.loginApi(fields)
    openSession(data)
    // The mall may be out of reach; its pages try again when they are opened.
    await openMallSession().catch((failure) => console.warn('logged in without the mall', failure))
    return data
  }

  /** Goes over to another account, or keeps the session as it was if any step fails. */
  async function switchSession(login: LoginResult) {
    const comeBack = openSession(login)
    try {
      await openMallSession()
      await loadUser()
    } catch (failure) {
      comeBack?.()
      throw failure
    }
  }

  /** Only on this phone: the server has ended it already. */
  const closeSession = () => void leaveUser('out')

  async function logoutApi(fields: { middle_token: string }) {
    await userCenterApi.logoutApi(fields)
    closeSession()
  }

  /** Deletes the account. */
  async function securityApi(fields: { middle_token: string; code: string }) {
    await userCenterApi.securityApi(fields)
    leaveUser('deleted')
  }

  /** Questions and changes are counted: the answer to an older question takes nothing back. */
  let turn = 0
  let kept = 0
  async function baseInfoApi() {
    const mine = (turn += 1)
    const { data } = await userCenterApi.baseInfoApi()
    if (mine > kept) keepUser(data, mine)
  }
  function keepUser(data: SocialUserInfo, as: number) {
    kept = as
    const isNew = !storage.get('userInfo')
    if (isNew) welcomeUser(data)
    storage.set('userInfo', data)
    setUserGlobals(data)
    userInfo.value = data
    if (isNew) emit('user-came')
  }

  /** What pages know of whoever has just logged in. The privacy switches may come later. */
  async function loadUser() {
    await baseInfoApi()
    quietly(userCenterApi.getPrivacySet(), ({ code, data }) => {
      if (code === 200) storage.set('_auth', data)
    })
  }

  async function editBaseInfoApi(fields: Parameters<typeof userCenterApi.editBaseInfoApi>[0]) {
    const { data } = await userCenterApi.editBaseInfoApi(fields)
    // What is saved shows at once, also when it can't be read back just now.
    const saved = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))
    if (userInfo.value.id) keepUser({ ...userInfo.value, ...saved } as SocialUserInfo, (turn += 1))
    quietly(baseInfoApi())
    return data
  }

  async function is_new_mobileApi(fields: { mobile: string }, keepState = false) {
    const { data } = await userCenterApi.is_new_mobileApi(fields)
    if (!keepState) is_new.value = data.is_new
    return data
  }

  /** Twice the posters, so that a circular swiper shows neighbours on both sides. */
  async function shareImage() {
    const posters = Object.values((await userCenterApi.shareImage()).data)
    return [...posters, ...posters]
  }

  return {
    is_new,
    isLogin,
    userInfo,
    myInfo,
    agreementInfo,
    ShareInfo,
    configDefaults,
    reportReason,
    user_medals,
    loginApi,
    switchSession,
    closeSession,
    loadUser,
    logoutApi,
    securityApi,
    baseInfoApi,
    editBaseInfoApi,
    is_new_mobileApi,
    shareImage,
    registerApi: dataOf(userCenterApi.registerApi),
    sendSmsApi: dataOf(userCenterApi.sendSmsApi),
    promotionApi: dataOf(userCenterApi.promotionApi, (data) => {
      ShareInfo.value = { ...nobodyInvited, ...data }
    }),
    getUserMyInfoApi: dataOf(userCenterApi.getUserMyInfoApi, (data) => {
      myInfo.value = data
    }),
    getAgreementApi: dataOf(userCenterApi.getAgreementApi, (data) => {
      agreementInfo.value = data
    }),
    createQrcode: dataOf(userCenterApi.createQrcode),
    getConfigDefaultApi: dataOf(userCenterApi.getConfigDefaultApi, (data) => {
      storage.set('defaultConfig', data)
      configDefaults.value = data
    }),
    getShareInfoApi: dataOf(userCenterApi.getShareInfo),
    settingInviteCode: dataOf(userCenterApi.settingInviteCodeApi),
    retrievePassword: dataOf(userCenterApi.retrievePasswordApi),
    verifySmsCode: dataOf(userCenterApi.verifySmsCodeApi),
    replaceMobile: dataOf(userCenterApi.replaceMobileApi),
  }
})

// The account: who is logged in, and every road into and out of a session.
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { getMallUserApi } from '@/api/mall/user'
import { userCenterApi, type DefaultConfig, type Login, type LoginResult, type SocialUserInfo } from '@/api/content/user'
import { holdSession } from '@/infrastructure/request/session'
import { refreshMallLogin } from '@/infrastructure/utils/mall-login'
import { registerPushClient } from '@/infrastructure/utils/push'
import { forgetUser, keepUser, setUserGlobals, tokenExpiry } from '@/infrastructure/utils/session'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { dataOf } from '../data-of'
import { reportReason } from './report-reasons'
import { useMainStore } from './main'
import { useMallAppStore } from './mall-app'

type ReplyOf<Name extends keyof typeof userCenterApi> = Awaited<ReturnType<(typeof userCenterApi)[Name]>>['data']

const nobodyInvited = (): ReplyOf<'promotionApi'> => ({ list: [], total: 0, user: { user_code: '' } })

export const useMineStore = defineStore('mine', () => {
  const is_new = ref(false)
  const isLogin = ref(Boolean(storage.get('isLogin')))
  const userInfo = ref<Partial<SocialUserInfo>>(storage.get('userInfo') ?? {})
  const myInfo = ref<Partial<ReplyOf<'getUserMyInfoApi'>>>({})
  const agreementInfo = ref<ReplyOf<'getAgreementApi'>>({ privacy_agreement: '', user_agreement: '' })
  const ShareInfo = ref(nobodyInvited())
  const configDefaults = ref<Partial<DefaultConfig>>({})
  /** Medals of the user whose page was opened last. */
  const user_medals = ref<string[]>([])

  /** Nothing of the previous user is left when the new session is written. */
  function openSession({ token, middle_token }: LoginResult) {
    const end = tokenExpiry(token)
    closeSession()
    storage.set('token_time', end)
    storage.set('middle_token', middle_token)
    storage.set('token', token)
    storage.set('isLogin', true)
    useMainStore().$patch({ token, middle_token })
    isLogin.value = true
    registerPushClient(true)
  }

  async function openMallSession() {
    await refreshMallLogin()
    storage.set('mall_user_info', (await getMallUserApi()).data)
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
    const mall = useMallAppStore()
    const mallUser = { token: mall.token, isLogin: mall.isLogin, uid: mall.uid, user_code: mall.user_code, userInfo: mall.userInfo }
    const summary = myInfo.value
    const putBack = keepUser()
    try {
      openSession(login)
      await openMallSession()
      await loadUser()
    } catch (failure) {
      putBack()
      Object.assign(mall, mallUser)
      useMainStore().$patch({ token: storage.get('token'), middle_token: storage.get('middle_token') })
      isLogin.value = Boolean(storage.get('isLogin'))
      userInfo.value = storage.get('userInfo') ?? {}
      myInfo.value = summary
      throw failure
    }
  }

  function becomeGuest() {
    isLogin.value = false
    userInfo.value = {}
    myInfo.value = {}
    ShareInfo.value = nobodyInvited()
    useMainStore().$patch({ token: '', middle_token: '' })
  }

  function closeSession() {
    forgetUser()
    becomeGuest()
  }

  async function logoutApi(fields: { middle_token: string }) {
    await userCenterApi.logoutApi(fields)
    closeSession()
  }

  /** Deletes the account. */
  async function securityApi(fields: { middle_token: string, code: string }) {
    await userCenterApi.securityApi(fields)
    closeSession()
  }

  async function baseInfoApi() {
    const isCurrent = holdSession()
    const { data } = await userCenterApi.baseInfoApi()
    if (!isCurrent()) return
    storage.set('userInfo', data)
    setUserGlobals(data)
    userInfo.value = data
  }

  /** What pages know of whoever has just logged in. The privacy switches may come later. */
  async function loadUser() {
    await baseInfoApi()
    const isCurrent = holdSession()
    userCenterApi.getPrivacySet().then(({ code, data }) => {
      if (code === 200 && isCurrent()) storage.set('_auth', data)
    }).catch(() => {})
  }

  async function editBaseInfoApi(fields: Parameters<typeof userCenterApi.editBaseInfoApi>[0]) {
    const { data } = await userCenterApi.editBaseInfoApi(fields)
    // What is saved stays saved, also when it can't be read back just now.
    await baseInfoApi().catch(() => {})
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

  on('session-lost', becomeGuest)

  return {
    is_new, isLogin, userInfo, myInfo, agreementInfo, ShareInfo, configDefaults, reportReason, user_medals,
    loginApi, switchSession, closeSession, loadUser, logoutApi, securityApi, baseInfoApi, editBaseInfoApi, is_new_mobileApi, shareImage,
    registerApi: dataOf(userCenterApi.registerApi),
    sendSmsApi: dataOf(userCenterApi.sendSmsApi),
    check_invite_codeApi: async (fields: { invite_code: string }) => (await userCenterApi.check_invite_codeApi(fields)).data.valid,
    check_middle_tokenApi: dataOf(userCenterApi.check_middle_tokenApi),
    promotionApi: dataOf(userCenterApi.promotionApi, (data) => { ShareInfo.value = data }),
    getUserMyInfoApi: dataOf(userCenterApi.getUserMyInfoApi, (data) => { myInfo.value = data }),
    getAgreementApi: dataOf(userCenterApi.getAgreementApi, (data) => { agreementInfo.value = data }),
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
    userProfile: dataOf(userCenterApi.userProfileApi),
  }
})

// Everything that differs between builds: server addresses, ids of outside services, keys.
// A setting is taken from the environment variable VITE_<NAME>; without one the app talks to the sandbox.

const env: Record<string, string | undefined> = import.meta.env
const origin = env.VITE_ORIGIN ?? (typeof location === 'undefined' ? 'http://localhost' : location.origin)
const sandbox = `${origin}/sandbox`
const socket = `${sandbox.replace(/^http/, 'ws')}/socket`

const isProduction = env.VITE_APP_ENV === 'prod'

const envConfig = {
  /** Content server, with a slash at the end. */
  baseURL: env.VITE_BASE_URL ?? `${sandbox}/content/`,
  /** Mall server, without a slash at the end. */
  brelo_Url: env.VITE_MALL_URL ?? `${sandbox}/mall`,
  /** Coupon relay server, with a slash at the end. */
  couponUrl: env.VITE_COUPON_URL ?? `${sandbox}/coupon/`,
  /** AI agent service, with a slash at the end. */
  VEXA_URL: env.VITE_AGENT_URL ?? `${sandbox}/agent/`,
  API_KEY: env.VITE_AGENT_KEY ?? '0000-0000-0000-0000',
  bot_id: env.VITE_BOT_ID ?? 'sandbox-bot',
  webSocket: env.VITE_CHAT_SOCKET ?? `${socket}/group_chat`,
  room_webSocket: env.VITE_ROOM_SOCKET ?? `${socket}/group_explosive`,

  // Picture hosts
  imgUrl: env.VITE_CDN_URL ?? `${sandbox}/pictures`,
  aliyunImgUrl: env.VITE_IMAGE_URL ?? `${sandbox}/pictures`,
  mallImageUrl: env.VITE_MALL_IMAGE_URL ?? `${sandbox}/pictures/mall`,
  videoFrameUrl: env.VITE_VIDEO_FRAME_URL ?? `${sandbox}/pictures`,
  mapTiles: env.VITE_MAP_TILES ?? `${sandbox}/tiles/{z}/{x}/{y}.svg`,

  // Web sites that links lead to
  shareAppUrl: env.VITE_SHARE_URL ?? `${sandbox}/site/share`,
  downloadSiteUrl: env.VITE_DOWNLOAD_URL ?? `${sandbox}/site/download`,
  breloUrl: env.VITE_MALL_SITE_URL ?? `${sandbox}/site/mall`,
  orvoUrl: env.VITE_PARTNER_SITE_URL ?? `${sandbox}/site/partner`,
  h5Domain: env.VITE_CHANNEL_URL ?? `${sandbox}/site/channel`,
  cashierUrl: env.VITE_CASHIER_URL ?? `${sandbox}/cashier`,

  // WeChat mini programs
  expertTaskAppletId: env.VITE_MINI_PROGRAM ?? 'gh_sandbox0001',
  breloExpertTaskAppletId: env.VITE_MINI_PROGRAM_2 ?? 'gh_sandbox0002',
  energyAppletId: env.VITE_MINI_PROGRAM_3 ?? 'gh_sandbox0003',
  /** WeChat's app id of the payment channel whose cashier is the second mini program. */
  secondCashierAppId: env.VITE_SECOND_CASHIER ?? 'wx_sandbox0002',

  // Error reports to the operators' chat robot
  reportUrl: env.VITE_REPORT_URL ?? `${sandbox}/robot`,
  reportToken: env.VITE_REPORT_TOKEN ?? '',

  /** Key and start value that encrypt the phone number of a one-click login. */
  loginCipherKey: env.VITE_LOGIN_CIPHER_KEY ?? '00112233445566778899aabbccddeeff',
  loginCipherIv: env.VITE_LOGIN_CIPHER_IV ?? '0123456789abcdef',
  /** Tells the number behind a login that the carrier has confirmed. */
  phoneNumberUrl: env.VITE_PHONE_NUMBER_URL ?? `${sandbox}/carrier/getPhoneNumber`,
  /** Linked from the carrier's own window. */
  userAgreementUrl: env.VITE_USER_AGREEMENT_URL ?? `${sandbox}/site/agreement`,

  /** The small print under "关于我们", its lines parted by "|": filing number, notice of rights, copyright. */
  makerLines: env.VITE_MAKER_LINES ?? 'ICP备案号：示例00000000号|未经许可不得复制或转载本应用的内容|© Quvaro 保留所有权利',

  /** Where the sandbox shows the SMS that it has "sent". Real servers send real ones. */
  smsInboxUrl: isProduction || env.VITE_BASE_URL ? '' : `${sandbox}/inbox`,

  /** Hosts that app packages may come from, joined by commas. */
  packageHosts: env.VITE_PACKAGE_HOSTS ?? (typeof location === 'undefined' ? 'localhost' : location.hostname),
  /** What AMap is told of who opens it. */
  amapSource: env.VITE_AMAP_SOURCE ?? 'quvaro',
  /** Schemes of other apps that web pages may open, joined by commas. */
  appSchemes: env.VITE_APP_SCHEMES ?? 'alipays,alipay,weixin',

  type: isProduction ? 'production' : 'development',
  app_env: isProduction ? 'prod' : 'dev',
}

const appConstants = {
  SUCCESS: 200,
  FAIL: 500,
  VALIDATE_FAILED: 1002,
  IGNORE: 201,
  NOT_AUTH: 401,
  SET_PASSWORD: 202,

  // Who is logged in. Links of our own partners may carry these names as placeholders.
  UID: '' as string | number,
  MOBILE: '',
  USER_TOKEN: '',
  NICKNAME: '',
  AVATAR: '',
  USER_CODE: '',
}

export const appConfig = { ...appConstants, ...envConfig }

// Everything that differs between builds: server addresses, ids of outside services, keys. Each is an environment variable;
// the sandbox stands in for those that are missing.
//
// On phones the app comes from a foreign origin: `https://localhost` on Android, `capacitor://localhost` on iOS. Both, and with them the
// headers named here besides `Content-Type`, have to be allowed by
//   the content server (Authorization), the mall (Authori-zation, X-Token), the agent service (X-API-KEY), the bot platform (Authorization)
//   and the object storage that the content server lets videos be uploaded to.
// That holds for refusals too (413, 502): without it people read that no answer came. Socket servers that look at the origin have to take
// both. Without `Access-Control-Max-Age` nearly each request makes its way twice.
// Requests to all other servers are made by the phone itself, without an origin.
import { smsInbox, standIns, type Setting } from './stand-ins'

const env: Record<string, string | undefined> = import.meta.env
const origin = env.VITE_ORIGIN ?? (typeof location === 'undefined' ? 'http://localhost' : location.origin)

const missing = standIns(origin)
const setting = (name: Setting) => env[name] ?? missing[name]

const isProduction = env.VITE_APP_ENV === 'prod'

const envConfig = {
  /** Content server, with a slash at the end. */
  baseURL: setting('VITE_BASE_URL'),
  /** Mall server, without a slash at the end. */
  brelo_Url: setting('VITE_MALL_URL'),
  /** Coupon relay server, with a slash at the end. */
  couponUrl: setting('VITE_COUPON_URL'),
  /** AI agent service, with a slash at the end. */
  VEXA_URL: setting('VITE_AGENT_URL'),
  API_KEY: setting('VITE_AGENT_KEY'),
  /** Platform of the older assistant's bot, without a slash at the end. */
  botUrl: setting('VITE_BOT_URL'),
  bot_id: setting('VITE_BOT_ID'),
  webSocket: setting('VITE_CHAT_SOCKET'),
  room_webSocket: setting('VITE_ROOM_SOCKET'),
  serviceSocket: setting('VITE_SERVICE_SOCKET'),

  // Picture hosts
  imgUrl: setting('VITE_CDN_URL'),
  aliyunImgUrl: setting('VITE_IMAGE_URL'),
  mallImageUrl: setting('VITE_MALL_IMAGE_URL'),
  videoFrameUrl: setting('VITE_VIDEO_FRAME_URL'),
  mapTiles: setting('VITE_MAP_TILES'),
  /** Finds places by `keywords`, as the text search of AMap does; with the key in its query. */
  mapSearchUrl: setting('VITE_MAP_SEARCH_URL'),

  /** The mall's object storage with the papers that people fill in, without a slash at the end. */
  mallStorageUrl: setting('VITE_MALL_STORAGE_URL'),

  // Web sites that links lead to
  shareAppUrl: setting('VITE_SHARE_URL'),
  downloadSiteUrl: setting('VITE_DOWNLOAD_URL'),
  breloUrl: setting('VITE_MALL_SITE_URL'),
  orvoUrl: setting('VITE_PARTNER_SITE_URL'),
  h5Domain: setting('VITE_CHANNEL_URL'),
  cashierUrl: setting('VITE_CASHIER_URL'),
  /** Public explorer of the chain that keeps proofs of the coupon trades, with `unionId` and `projectName` in its query. */
  chainExplorerUrl: setting('VITE_CHAIN_EXPLORER_URL'),

  // WeChat mini programs
  expertTaskAppletId: setting('VITE_MINI_PROGRAM'),
  breloExpertTaskAppletId: setting('VITE_MINI_PROGRAM_2'),
  energyAppletId: setting('VITE_MINI_PROGRAM_3'),
  meituanAppletId: setting('VITE_MEITUAN_PROGRAM'),
  /** The channel at Meituan that is paid a commission for purchases. */
  meituanChannel: setting('VITE_MEITUAN_CHANNEL'),
  /** Who we are to the partners whose mini programs the explore page opens. */
  explorePartner: setting('VITE_EXPLORE_PARTNER'),
  /** Alliance that pays for what is sold by its links. */
  allianceUrl: setting('VITE_ALLIANCE_URL'),
  allianceKey: setting('VITE_ALLIANCE_KEY'),
  allianceSite: setting('VITE_ALLIANCE_SITE'),
  /** A partner's games. Media and secrets for iOS and Android, joined by a comma; the guest stands for users without an id. */
  gameUrl: setting('VITE_GAME_URL'),
  gameMedia: setting('VITE_GAME_MEDIA'),
  gameSecrets: setting('VITE_GAME_SECRETS'),
  gameGuest: setting('VITE_GAME_GUEST'),
  /** Address of the script that the games' pages want from an app, if there is one. */
  gameScript: env.VITE_GAME_SCRIPT,
  /** WeChat's app id of the payment channel whose cashier is the second mini program. */
  secondCashierAppId: setting('VITE_SECOND_CASHIER'),

  // Error reports to the operators' chat robot
  reportUrl: setting('VITE_REPORT_URL'),
  reportToken: setting('VITE_REPORT_TOKEN'),

  /** Key and start value that encrypt the phone number of a one-click login. */
  loginCipherKey: setting('VITE_LOGIN_CIPHER_KEY'),
  loginCipherIv: setting('VITE_LOGIN_CIPHER_IV'),
  /** Tells the number behind a login that the carrier has confirmed. */
  phoneNumberUrl: setting('VITE_PHONE_NUMBER_URL'),
  /** Linked from the carrier's own window. */
  userAgreementUrl: setting('VITE_USER_AGREEMENT_URL'),
  /** Tells merchants the numbers of bank branches. */
  branchNumbersUrl: setting('VITE_BRANCH_NUMBERS_URL'),

  /** Takes the place of an SMS code when a first pay password is set. */
  firstPayCode: setting('VITE_FIRST_PAY_CODE'),

  /** The small print under "关于我们", its lines parted by "|": filing number, notice of rights, copyright. */
  makerLines: setting('VITE_MAKER_LINES'),

  /** Empty with real servers. */
  smsInboxUrl: env.VITE_BASE_URL ? '' : smsInbox(origin),

  /** Hosts that app packages may come from, joined by commas. */
  packageHosts: setting('VITE_PACKAGE_HOSTS'),
  /** Checks the signatures of resource packages: an RSA public key in base64. */
  packageKey: setting('VITE_PACKAGE_KEY'),
  /** Who makes the speakers that read payments out, and where such a speaker is set up in its own WiFi. */
  speakerMaker: env.VITE_SPEAKER_MAKER ?? '声达智能科技有限公司',
  speakerAddress: env.VITE_SPEAKER_ADDRESS ?? '192.168.4.1',
  /** Hosts of the short links that share a video. */
  douyinLinkHost: env.VITE_DOUYIN_LINK_HOST ?? 'v.douyin.com',
  xiaohongshuLinkHost: env.VITE_XIAOHONGSHU_LINK_HOST ?? 'xhslink.com',
  /**
   * Our app at WeChat, the web address by which WeChat leads back to an iPhone, and the server that turns the `code` of a login there
   * into `openid` and `access_token`, for which it needs our secret. Without the first, phones go without WeChat. The address belongs to
   * the app only if its host says so in `/.well-known/apple-app-site-association`.
   */
  wechatAppId: env.VITE_WECHAT_APP_ID,
  wechatLink: env.VITE_WECHAT_LINK,
  wechatLoginUrl: env.VITE_WECHAT_LOGIN_URL,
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

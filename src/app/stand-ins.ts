// What stands in for each setting that the environment doesn't name: the sandbox, which Vite serves beside the app.
// A production build has to name them all and holds none of these, see scripts/real-build.ts.
export function standIns(origin: string) {
  const sandbox = `${origin}/sandbox`
  const socket = `${sandbox.replace(/^http/, 'ws')}/socket`
  return {
    VITE_BASE_URL: `${sandbox}/content/`,
    VITE_MALL_URL: `${sandbox}/mall`,
    VITE_COUPON_URL: `${sandbox}/coupon/`,
    VITE_AGENT_URL: `${sandbox}/agent/`,
    VITE_AGENT_KEY: '0000-0000-0000-0000',
    VITE_BOT_URL: `${sandbox}/bot`,
    VITE_BOT_ID: 'sandbox-bot',
    VITE_CHAT_SOCKET: `${socket}/group_chat`,
    VITE_ROOM_SOCKET: `${socket}/group_explosive`,
    /** Ends in a query: the token is added to it with "&". */
    VITE_SERVICE_SOCKET: `${socket}/service?type=user`,

    VITE_CDN_URL: `${sandbox}/pictures`,
    VITE_IMAGE_URL: `${sandbox}/pictures`,
    VITE_MALL_IMAGE_URL: `${sandbox}/pictures/mall`,
    VITE_VIDEO_FRAME_URL: `${sandbox}/pictures`,
    VITE_MALL_STORAGE_URL: `${sandbox}/storage`,
    VITE_MAP_TILES: `${sandbox}/tiles/{z}/{x}/{y}.svg`,
    VITE_MAP_SEARCH_URL: `${sandbox}/site/places`,

    VITE_SHARE_URL: `${sandbox}/site/share`,
    VITE_DOWNLOAD_URL: `${sandbox}/site/download`,
    VITE_MALL_SITE_URL: `${sandbox}/site/mall`,
    VITE_PARTNER_SITE_URL: `${sandbox}/site/partner`,
    VITE_CHANNEL_URL: `${sandbox}/site/channel`,
    VITE_CASHIER_URL: `${sandbox}/cashier`,
    VITE_CHAIN_EXPLORER_URL: `${sandbox}/site/chain?unionId=quvaro&projectName=coupons`,
    VITE_BRANCH_NUMBERS_URL: `${sandbox}/site/branches`,
    VITE_USER_AGREEMENT_URL: `${sandbox}/site/agreement`,

    VITE_MINI_PROGRAM: 'gh_sandbox0001',
    VITE_MINI_PROGRAM_2: 'gh_sandbox0002',
    VITE_MINI_PROGRAM_3: 'gh_sandbox0003',
    VITE_MEITUAN_PROGRAM: 'gh_sandbox0004',
    VITE_MEITUAN_CHANNEL: 'sandbox-meituan',
    VITE_EXPLORE_PARTNER: 'sandbox-partner',
    VITE_ALLIANCE_URL: `${sandbox}/alliance/`,
    VITE_ALLIANCE_KEY: 'sandbox-key',
    VITE_ALLIANCE_SITE: 'sandbox-site',
    VITE_GAME_URL: `${sandbox}/site/games`,
    VITE_GAME_MEDIA: 'ios-media,android-media',
    VITE_GAME_SECRETS: 'ios-secret,android-secret',
    VITE_GAME_GUEST: 'sandbox-guest',
    VITE_SECOND_CASHIER: 'wx_sandbox0002',

    VITE_REPORT_URL: `${sandbox}/robot`,
    VITE_REPORT_TOKEN: 'sandbox-token',
    VITE_LOGIN_CIPHER_KEY: '00112233445566778899aabbccddeeff',
    VITE_LOGIN_CIPHER_IV: 'sandbox-iv-00001',
    VITE_PHONE_NUMBER_URL: `${sandbox}/carrier/getPhoneNumber`,
    VITE_FIRST_PAY_CODE: '9307',
    VITE_MAKER_LINES: 'ICP备案号：示例00000000号|未经许可不得复制或转载本应用的内容|© Quvaro 保留所有权利',
    VITE_PACKAGE_HOSTS: new URL(origin).hostname,
    VITE_PACKAGE_KEY:
      'MIIBIjANBgkqhkiG9w0BAQEFAAOCAQ8AMIIBCgKCAQEAvs6HTn43B5aHphpVtIGKDjQa/lSaqQan2/Ovt4JwXbQSe+JtWR8qW/KbNhnleFcv9QA8j8/ORja9Zoqv7V/4cl37xxaIuXy9wr5RKhSc/RJprIH4zqUzm3+unLsYu9qgyZLtCohayRrc79D6r7qCajIm3vgfVsZeGK9MWoxx4AAw1iwRDkwUkdz9XQeBo6Se4AfEyqTIq21qNFbSNhsDJI5E8yTgg7cbWZiEv8YUtMYL8oB8qvxNf6w4quQ0PvJ976fFMovoqAY62pcIWQb9RQ/r0lQVMJERwTapxWVENmcXe4iM5zvj3hmSiBGGjoK2Xd70fw5tg07B+JxIBMDU1wIDAQAB',
  }
}

/** Where the sandbox shows the SMS that it has "sent". Real servers send real ones. */
export const smsInbox = (origin: string) => `${origin}/sandbox/inbox`

export type Setting = keyof ReturnType<typeof standIns>

// Logging in with the phone's own number: the carrier confirms it, and the content server gets it encrypted.
import type { Login } from '@/api/content/user'
import { appConfig } from '@/app/settings'
import { carrierLogin, phoneNumberOf, prepareCarrierLogin, type CarrierWindow } from '@/platform/device/carrier-login'
import { topPage } from '@/platform/pages'
import { dialog, whileLoading } from '@/platform/ui'

const carrierWindow: CarrierWindow = {
  title: '快速登录',
  background: '#ffffff',
  number: { color: '#000000', size: 18 },
  slogan: { color: '#8a8b90', size: 12 },
  button: {
    text: '本机号码一键登录',
    color: '#00C2FF',
    highlighted: '#00C2FF',
    disabled: 'rgba(0, 194, 255, 0.5)',
    textColor: '#ffffff',
  },
  terms: {
    ticked: true,
    prefix: '我已阅读并同意',
    suffix: '并使用本机号码登录',
    color: '#8a8b90',
    linkColor: '#1d4788',
    size: 12,
    boxSize: 16,
    items: [{ text: '用户协议', url: appConfig.userAgreementUrl }],
  },
}

/** AES-CBC with a key and a start value that the server knows too; both count by their letters, whatever these look like. */
export async function encryptNumber(mobile: string) {
  const bytes = (text: string) => new TextEncoder().encode(text)
  const key = await crypto.subtle.importKey('raw', bytes(appConfig.loginCipherKey), 'AES-CBC', false, ['encrypt'])
  const cipher = await crypto.subtle.encrypt(
    { name: 'AES-CBC', iv: bytes(appConfig.loginCipherIv) },
    key,
    bytes(mobile),
  )
  return btoa(String.fromCharCode(...new Uint8Array(cipher)))
}

/** Nothing when this phone has no such login. */
export async function askCarrier(): Promise<Login | undefined> {
  const asker = topPage()
  try {
    await whileLoading('手机号获取中...', prepareCarrierLogin)
  } catch {
    await dialog(
      {
        title: '当前设备环境不支持一键登录',
        content: '请检查是否插入有效sim卡及开启蜂窝数据网络',
        confirmText: '知道了',
        showCancel: false,
      },
      asker,
    )
    return undefined
  }
  const pass = await carrierLogin(carrierWindow)
  const mobile = await phoneNumberOf(pass).catch(() => {
    throw '获取失败'
  })
  return { mobile, login_token: await encryptNumber(mobile), type: 'one-key' }
}

// Permissions that the system asks the user for. While the stores review the app, Android users are told what each is good for.
import { askPermission, offerSettings, permissionState, type Permission } from '@/platform/device/permissions'
import { system } from '@/platform/device/system'
import { whileExplaining, type Explanation } from '@/platform/ui'
import { isReviewMode } from './review-mode'

const explanations: Record<Permission, Explanation> = {
  location: {
    title: '定位权限说明',
    content: '用于定位当前城市，方便获取当前城市的用户信息等，如不允许，将无法正常使用以上功能。',
  },
  camera: {
    title: '拍摄权限说明',
    content: '用于拍摄头像、资质、扫码以及拍摄动态视频等，如不允许，以上内容将无法进行拍摄。',
  },
  microphone: {
    title: '麦克风权限说明',
    content: '用于聊天，群聊使用语音聊天等，如不允许，以上操作将无法麦克风进行。',
  },
}

const explains = async () => system.name === 'android' && (await isReviewMode())

/** Asks unless the user has answered for good. The explanation stands above the system's question. */
export async function askExplained(permission: Permission) {
  const ask = () => askPermission(permission)
  const open = (await permissionState(permission)) === 0
  return open && (await explains()) ? whileExplaining(explanations[permission], ask) : ask()
}

/** After a refusal for good only the settings help. */
export async function askOrLead(permission: Permission) {
  const outcome = await askExplained(permission)
  if (outcome === -1) void offerSettings()
  return outcome
}

/**
 * For pages whose next step asks by itself: only a review wants to be asked before. Who gets 0 stops; anything else may go on.
 */
export const requestPermissions = async (permission: Permission) => ((await explains()) ? askOrLead(permission) : 1)

/** True when a voice recording may start. */
export async function checkMicrophonePermission() {
  const outcome = await askExplained('microphone').catch(() => 0)
  if (outcome === -1) void offerSettings('需要麦克风权限才能使用录音功能')
  return outcome === 1
}

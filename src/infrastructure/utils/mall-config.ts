import { getMallConfigApi } from '@/api/mall/user'
import { useMallAppStore } from '@/store/modules/mall-app'

/** Fetches the mall's configuration and theme. What was there before holds until they arrive. Tells whether they have. */
export async function loadMallGlobalConfig() {
  const reply = await getMallConfigApi().catch(() => undefined)
  if (!reply) return false
  const mall = useMallAppStore()
  mall.GLOBAL_DATA(reply.data)
  const { global_theme } = reply.data
  if (!global_theme) return true
  mall.VIEW_COLOR(global_theme.theme)
  mall.KEY_COLOR(`_${global_theme.type}`)
  return true
}

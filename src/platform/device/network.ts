// How the phone is connected.
import { getCurrentScope, onScopeDispose } from 'vue'
import { onPlayed } from './played'
import { system } from './system'

export type NetworkType = 'wifi' | 'cellular' | 'none' | 'unknown'

let played: NetworkType | undefined
onPlayed('network', (type) => {
  played = type
})

export async function networkType(): Promise<NetworkType> {
  if (played) return played
  if (!system.native) return navigator.onLine ? 'wifi' : 'none'
  const { Network } = await import('@capacitor/network')
  return (await Network.getStatus()).connectionType
}

/** Inside a component the subscription ends with it. */
export function onNetworkChange(handler: (type: NetworkType) => void) {
  // The web view hears of it on phones as well; only the kind of connection it doesn't know.
  const listen = async () => handler(await networkType())
  const stopPlay = onPlayed('network', handler)
  addEventListener('online', listen)
  addEventListener('offline', listen)
  if (getCurrentScope())
    onScopeDispose(() => {
      stopPlay()
      removeEventListener('online', listen)
      removeEventListener('offline', listen)
    })
}

// On what the app runs. The shell's bridge is there before the app's own code, so this needs no plugin.

interface Bridge {
  isNativePlatform: () => boolean
  getPlatform: () => string
  PluginHeaders: { name: string }[]
}

const bridge = (globalThis as { Capacitor?: Partial<Bridge> }).Capacitor

export const system: { readonly native: boolean; name: 'android' | 'ios' } = {
  /** False in a browser, which then plays the phone. */
  native: bridge?.isNativePlatform?.() ?? false,
  /** A desktop browser plays an Android phone; tests may say otherwise. */
  name: bridge?.getPlatform?.() === 'ios' || /iPhone|iPad/.test(navigator.userAgent) ? 'ios' : 'android',
}

/** Some kits are left to the phone project: builds without them go without what they are for. */
export const hasPlugin = (name: string) => bridge?.PluginHeaders?.some((plugin) => plugin.name === name) ?? false

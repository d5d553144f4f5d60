// The clock and the signs at the top of the phone's screen.
import { system } from './system'

/** White ones for pages with a dark top. */
export async function setStatusText(white: boolean) {
  if (!system.native) return
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core')
  // Named after what lies behind them
  await SystemBars.setStyle({
    style: white ? SystemBarsStyle.Dark : SystemBarsStyle.Light,
    bar: SystemBarType.StatusBar,
  })
}

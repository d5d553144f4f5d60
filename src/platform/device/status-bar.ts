// The clock and the signs at the top of the phone's screen.
import { system } from './system'

/** White ones for pages with a dark top. */
export async function setStatusText(white: boolean) {
  if (!system.native) return
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  // Named after what lies behind them
  await StatusBar.setStyle({ style: white ? Style.Dark : Style.Light })
}

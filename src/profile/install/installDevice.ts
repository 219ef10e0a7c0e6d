import { isNativePlatform } from '@/core/android/platform'
import { brandInfo } from '@/core/brand'

/** An iPad names itself a Macintosh, but has a touch screen. */
export function isIosDevice(userAgent: string, touchPoints: number) {
  if (/iPad|iPhone|iPod/i.test(userAgent)) return true
  return /Macintosh/i.test(userAgent) && (touchPoints > 1 || /Mobile/i.test(userAgent))
}

/** Safari puts its version before its name. Other browsers on iOS do as well, so they are told by their own names. */
const safari = /Version\/[\d.]+.*Safari\//i
const otherIosBrowser =
  /CriOS|FxiOS|EdgiOS|OPiOS|OPT\/|YaBrowser|GSA\/|DuckDuckGo|Brave|Instagram|FBAN|FBAV|Line\/|Snapchat|Twitter/i

const isIosSafari = (userAgent: string) => safari.test(userAgent) && !otherIosBrowser.test(userAgent)

interface InstallNavigator extends Navigator {
  /** Only Safari has it: the app was opened from the home screen. */
  standalone?: boolean
  userAgentData?: { platform: string }
  getInstalledRelatedApps?: () => Promise<{ platform: string; id?: string }[]>
}

const device = () => navigator as InstallNavigator

/** Returns true if the page runs as an installed web app. */
export const isStandalone = (displayModes = ['standalone']) =>
  device().standalone === true || displayModes.some(mode => matchMedia(`(display-mode: ${mode})`).matches)

/** The way in which the app can be installed here. */
export type InstallNudgeVariant = 'android' | 'ios' | 'ios-other'

/** Returns null where there is nothing to install: in an installed app, and on a computer. */
export function installVariant(): InstallNudgeVariant | null {
  if (isNativePlatform() || isStandalone(['standalone', 'fullscreen', 'minimal-ui'])) return null
  const { userAgent, maxTouchPoints, userAgentData } = device()
  if (isIosDevice(userAgent, maxTouchPoints)) return isIosSafari(userAgent) ? 'ios' : 'ios-other'
  return /Android/i.test(userAgent) || userAgentData?.platform === 'Android' ? 'android' : null
}

/** Only some browsers can tell. */
export async function isAndroidAppInstalled() {
  try {
    const apps = (await device().getInstalledRelatedApps?.()) ?? []
    return apps.some(({ platform, id }) => platform === 'play' && id === brandInfo.androidPackage)
  } catch {
    return false
  }
}

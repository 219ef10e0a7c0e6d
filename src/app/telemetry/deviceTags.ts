import { platformName } from '@/core/android/platform'
import { appVersion } from '@/core/appVersion'

interface Connection extends EventTarget {
  effectiveType?: string
  saveData?: boolean
}

type DeviceNavigator = Navigator & {
  connection?: Connection
  deviceMemory?: number
  userAgentData?: { brands?: { brand: string; version: string }[] }
}

export const deviceConnection = () => (navigator as DeviceNavigator).connection

/** What is known of the device and the build. Values that the device doesn't tell are left out. */
export function deviceTags(): [key: string, value: string][] {
  const { deviceMemory, hardwareConcurrency } = navigator as DeviceNavigator
  const connection = deviceConnection()
  const isStandalone = matchMedia('(display-mode: standalone)').matches
  const tags: [string, string | number | undefined][] = [
    ['build', 'prod'],
    ['platform', platformName()],
    ['version', appVersion],
    ['net', connection?.effectiveType],
    ['save_data', connection?.saveData ? 'on' : undefined],
    ['memory', deviceMemory],
    ['cores', hardwareConcurrency],
    ['chrome', chromeVersion(navigator)],
    ['display', isStandalone ? 'standalone' : 'browser'],
    ['lowfx', document.documentElement.hasAttribute('data-lowfx') ? 'on' : 'off'],
  ]
  return tags.flatMap(([key, value]) => (value === undefined || value === '' ? [] : [[key, String(value)]]))
}

const engines = ['Chromium', 'Google Chrome', 'Android WebView']

function chromeVersion({ userAgentData, userAgent }: DeviceNavigator): string | undefined {
  const brand = userAgentData?.brands?.find(one => engines.includes(one.brand))
  return brand?.version ?? userAgent.match(/(?:Chrome|CriOS)\/(\d+)/)?.[1]
}

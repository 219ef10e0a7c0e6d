import { afterEach, expect, test, vi } from 'vitest'
import { installVariant, isAndroidAppInstalled } from './installDevice'

afterEach(() => void vi.unstubAllGlobals())

const webKit = 'AppleWebKit/605.1.15 (KHTML, like Gecko)'
const iphone = `Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) ${webKit}`
const mac = `Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) ${webKit} Version/18.5 Safari/605.1.15`
const android =
  'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/138.0 Mobile Safari/537.36'

test.each([
  ['Safari on an iPhone', `${iphone} Version/18.5 Mobile/15E148 Safari/604.1`, {}, 'ios'],
  ['Chrome on an iPhone', `${iphone} CriOS/138.0 Mobile/15E148 Safari/604.1`, {}, 'ios-other'],
  ['an app on an iPhone', `${iphone} Mobile/15E148 Instagram 380.0`, {}, 'ios-other'],
  ['an iPad that calls itself a Mac', mac, { maxTouchPoints: 5 }, 'ios'],
  ['a Mac', mac, {}, null],
  ['an Android phone', android, {}, 'android'],
  [
    'an Android phone that asks for desktop pages',
    'Mozilla/5.0 (X11)',
    { userAgentData: { platform: 'Android' } },
    'android',
  ],
  ['an installed web app', iphone, { standalone: true }, null],
])('what %s can install', (_, userAgent, more, variant) => {
  vi.stubGlobal('navigator', { userAgent, maxTouchPoints: 0, ...more })
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  expect(installVariant()).toBe(variant)
})

test.each([
  ['the app', async () => [{ platform: 'play', id: 'example.velmor.app' }], true],
  ['another app', async () => [{ platform: 'play', id: 'example.other' }], false],
  ['a refusal', () => Promise.reject(new Error('no')), false],
  ['nothing to ask', undefined, false],
])('an Android browser that reports %s', async (_, getInstalledRelatedApps, isInstalled) => {
  vi.stubGlobal('navigator', { getInstalledRelatedApps })
  expect(await isAndroidAppInstalled()).toBe(isInstalled)
})

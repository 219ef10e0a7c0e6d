import { AppUpdate } from '../../android/appUpdate'
import { getInstallStore } from '../../android/platform'
import { clamp } from '../../clamp'
import { settings } from '../../settings'
import { trackEvent, trackImportantEvent } from '../../telemetry/telemetry'
import { applyWebUpdate, hasReloadedFor } from './applyWebUpdate'
import { changeUpdate, readUpdate } from './updateStore'
import { isFromStore, isPackageHash, type UpdateTarget } from './updateTarget'

/** The version whose package lies on the device, if it was downloaded in a step of its own. */
let downloadedVersion: string | null = null
let isUpdating = false

export const isUpdateUnderWay = () => isUpdating

const storeLink = (store: UpdateTarget['channel']) =>
  `${store === 'bazaar' ? 'bazaar' : 'myket'}://details?id=${settings.androidPackage}`

/** Starts the update of the current target, or goes on with it. */
export async function startUpdate() {
  const { target } = readUpdate()
  if (!target || target.kind === 'ota' || isUpdating) return
  isUpdating = true
  try {
    const isDirect = target.kind === 'native' && !isFromStore(target)
    // An app from a store must not install packages from anywhere else.
    if (isDirect && (await getInstallStore())) return
    changeUpdate({ error: '' })
    trackEvent('update_accepted')
    if (target.kind === 'pwa') await updateWeb(target)
    else if (!isDirect) await openStore(target)
    else if (downloadedVersion === target.version) await install()
    else await downloadPackage(target)
  } finally {
    isUpdating = false
  }
}

const fail = (error: string) => changeUpdate({ error, phase: 'error' })

async function updateWeb({ version }: UpdateTarget) {
  changeUpdate({ progress: null, bytesDownloaded: 0, totalBytes: null, phase: 'downloading' })
  const isRepeated = hasReloadedFor(version)
  try {
    await applyWebUpdate(version, () => changeUpdate({ phase: 'applying' }))
    // The page is being reloaded, and nothing may begin meanwhile.
    await new Promise(() => {})
  } catch (error) {
    console.warn('[Update] PWA update failed', error)
    trackImportantEvent('update_failed')
    fail(
      isRepeated ? 'نسخه جدید هنوز در دسترس نیست. کمی بعد دوباره تلاش کن.' : 'دریافت یا فعال‌سازی نسخه جدید ناموفق بود.',
    )
  }
}

async function openStore({ channel }: UpdateTarget) {
  changeUpdate({ phase: 'store-handoff' })
  try {
    await AppUpdate.openStore({ url: storeLink(channel) })
    changeUpdate({ phase: 'idle' })
  } catch {
    fail('باز کردن فروشگاه ناموفق بود.')
  }
}

async function install() {
  changeUpdate({ phase: 'installing' })
  try {
    await AppUpdate.installDownloaded()
    changeUpdate({ phase: 'awaiting-install' })
  } catch {
    fail('باز کردن نصب‌کننده ناموفق بود.')
  }
}

async function downloadPackage({ version, apkUrl = '', sha256 = '' }: UpdateTarget) {
  changeUpdate({ progress: 0, bytesDownloaded: 0, totalBytes: null, phase: 'downloading' })
  const listener = await AppUpdate.addListener('downloadProgress', ({ percent, bytesDownloaded, totalBytes }) => {
    const progress = Number.isFinite(percent) ? Math.round(clamp(percent, 0, 100)) : null
    changeUpdate({ progress, bytesDownloaded, totalBytes: totalBytes ?? null })
    if (progress === 100) changeUpdate({ phase: 'verifying' })
  }).catch(() => null)
  const options = { url: apkUrl, sha256 }
  try {
    if (!isPackageHash(sha256)) throw new Error('The package has no hash to check it against')
    try {
      await AppUpdate.downloadUpdate(options)
    } catch (error) {
      if (!/not implemented|not available|does not exist/i.test(String((error as Error)?.message))) throw error
      // An older shell does it all in one call, so there is no package to install again later.
      changeUpdate({ progress: null })
      await AppUpdate.downloadAndInstall(options)
      changeUpdate({ phase: 'awaiting-install' })
      return
    }
    downloadedVersion = version
    await install()
  } catch (error) {
    console.warn('[Update] Native update failed', error)
    fail('دانلود یا تأیید نسخه جدید ناموفق بود.')
  } finally {
    await listener?.remove()
  }
}

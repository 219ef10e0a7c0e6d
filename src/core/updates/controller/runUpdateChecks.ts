import { readAppInfo } from '../../android/appInfo'
import { onAppActiveChange } from '../../android/appLifecycle'
import { isNativePlatform } from '../../android/platform'
import { appVersion } from '../../appVersion'
import { subscribeForcedOtaProgress } from '../check/checkForBundle'
import { launchAnswer } from '../launchAnswer'
import { skipUpdatesHere } from '../skipUpdatesHere'
import { isNewerVersion } from '../versions'
import { checkNativeVersion } from './nativeCheck'
import { isUpdateUnderWay } from './startUpdate'
import { changeUpdate, clearUpdateTarget, readUpdate, setUpdateTarget } from './updateStore'
import { dropForcedTarget, readForcedTarget, type UpdateTarget } from './updateTarget'
import { checkWebVersion } from './webCheck'

/** Looks for updates of the app for as long as it runs. Returns its cleanup. */
export function runUpdateChecks(): () => void {
  if (skipUpdatesHere()) {
    clearUpdateTarget()
    return () => {}
  }
  const leaving = new AbortController()
  void blockForStoredTarget(leaving.signal)
  const cleanups = isNativePlatform() ? followNative(leaving.signal) : followWeb(leaving.signal)
  return () => {
    leaving.abort()
    for (const cleanup of cleanups) cleanup()
  }
}

/** An update that was forced before the app closed blocks it again, also without a network, unless it was made since. */
async function blockForStoredTarget(signal: AbortSignal) {
  const target = readForcedTarget()
  if (!target) return
  if (await isSatisfied(target)) dropForcedTarget()
  else if (!signal.aborted && !readUpdate().target) setUpdateTarget(target)
}

async function isSatisfied({ kind, version, versionCode }: UpdateTarget): Promise<boolean> {
  if (kind === 'pwa') return !isNewerVersion(version, appVersion)
  const installed = await readAppInfo().catch(() => null)
  if (!installed) return false
  return versionCode ? installed.code >= versionCode : !isNewerVersion(version, installed.version)
}

let isChecking = false

async function check(run: () => Promise<void>, failure: string) {
  if (isChecking || isUpdateUnderWay()) return
  isChecking = true
  try {
    await run()
  } catch (error) {
    console.warn(failure, error)
  } finally {
    isChecking = false
  }
}

function followWeb(signal: AbortSignal) {
  const checkNow = () => void check(checkWebVersion, '[Update] PWA update check failed')
  checkNow()
  window.addEventListener('online', checkNow, { signal })
  document.addEventListener(
    'visibilitychange',
    () => {
      if (document.visibilityState === 'visible') checkNow()
    },
    { signal },
  )
  return []
}

function followNative(signal: AbortSignal) {
  const checkNow = (answer?: Parameters<typeof checkNativeVersion>[0]) =>
    check(() => checkNativeVersion(answer), '[Update] Update check failed')
  void launchAnswer.given.then(answer => {
    if (!signal.aborted) void checkNow(answer)
  })
  return [
    onAppActiveChange(isActive => {
      if (isActive) void checkNow()
    }),
    subscribeForcedOtaProgress(forced => {
      if (forced) {
        const { version, phase, progress } = forced
        setUpdateTarget({ kind: 'ota', version, changelog: '', forced: true })
        changeUpdate({ phase, progress })
      } else if (readUpdate().target?.kind === 'ota') changeUpdate({ target: null, phase: 'idle' })
    }),
  ]
}

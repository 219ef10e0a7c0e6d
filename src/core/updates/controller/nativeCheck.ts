import { readAppInfo } from '../../android/appInfo'
import { AppUpdate } from '../../android/appUpdate'
import { bazaarPackageId, getInstallStore, type InstallStore, myketPackageId } from '../../android/platform'
import { apiFetch } from '../../api/apiFetch'
import {
  type LaunchCheckAnswer,
  type NativeVersionInfo,
  nativeVersionSchema,
  storeVersionSchema,
} from '../check/launchCheck'
import { whenUnoccupied } from '../wouldReloadCost'
import { nudgeMyketUpdate } from './nudgeMyketUpdate'
import { startUpdate } from './startUpdate'
import { clearUpdateTarget, readUpdate, setUpdateTarget } from './updateStore'
import { dropForcedTarget, isPackageHash, type UpdateTarget, updateTargetKey } from './updateTarget'

/** Looks for a newer Android app, from the launch's answer if there is one. */
export async function checkNativeVersion(answer?: LaunchCheckAnswer) {
  const store = await getInstallStore()
  if (store) await checkStore(store, answer)
  else await checkDirect(answer)
}

const fetchNativeVersion = async () =>
  nativeVersionSchema.parse(await apiFetch('/api/v1/app/version', { auth: 'public' }))

async function checkStore(store: InstallStore, answer?: LaunchCheckAnswer) {
  const installed = (await readAppInfo()).code
  const { target } = readUpdate()
  if (target?.kind === 'native' && (target.versionCode ?? 0) <= installed) clearUpdateTarget()

  const info = answer?.store ?? (store === 'bazaar' ? await fetchBazaarVersion() : undefined)
  if (info?.force_update && info.version_code > Math.max(0, installed)) {
    const { version_name: version, changelog, version_code: versionCode } = info
    const more = { version, changelog, versionCode, apkUrl: '', sha256: '' }
    await whenUnoccupied()
    return setUpdateTarget({ kind: 'native', channel: store, forced: true, ...more })
  }
  dropForcedTarget()
  if (readUpdate().target?.kind !== 'ota') clearUpdateTarget()
  if (store === 'myket') await nudgeMyketUpdate()
}

const fetchBazaarVersion = async () =>
  storeVersionSchema.parse(await apiFetch('/api/v1/app/store-version?store=bazaar', { auth: 'public' }))

async function checkDirect(answer?: LaunchCheckAnswer) {
  const [installed, info] = await Promise.all([readAppInfo(), answer ? answer.native : fetchNativeVersion()])
  const { target, phase } = readUpdate()
  const next = info && info.version_code > installed.code ? await targetOf(info) : null
  if (!next) {
    if (target?.kind === 'native') clearUpdateTarget()
    return
  }
  if (next.forced) await whenUnoccupied()
  const isAwaiting = phase === 'awaiting-install' && target && updateTargetKey(target) === updateTargetKey(next)
  setUpdateTarget(next)
  if (next.forced && next.channel === 'direct' && !isAwaiting) void startUpdate()
}

/** Returns null for a version without a package that can be checked: it could only keep the student out. */
async function targetOf(info: NativeVersionInfo): Promise<UpdateTarget | null> {
  const { installer } = await AppUpdate.getInstallSource()
  const channel = installer === bazaarPackageId ? 'bazaar' : installer === myketPackageId ? 'myket' : 'direct'
  if (channel === 'direct' && !(info.apk_url && isPackageHash(info.sha256))) return null
  return {
    kind: 'native',
    channel,
    version: info.version_name,
    changelog: info.changelog,
    forced: info.force_update,
    apkUrl: info.apk_url,
    sha256: info.sha256,
    versionCode: info.version_code,
  }
}

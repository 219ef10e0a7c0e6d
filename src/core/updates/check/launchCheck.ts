import { z } from 'zod'
import { readAppInfo } from '../../android/appInfo'
import { BundleUpdater, readRunningBundle } from '../../android/bundleUpdater'
import { getInstallStore, type InstallStore, platformName } from '../../android/platform'
import { ApiError } from '../../api/apiError'
import { apiFetch } from '../../api/apiFetch'
import { lenientFlag, lenientNumber, lenientText } from '../../records/lenientFields'
import { wait } from '../../time/wait'

// At its start the Android app asks the server whether a newer bundle or a newer app exists.

const bundleSchema = z.object({
  /** "builtin" stands for the bundle of the installed app. */
  version: z.string(),
  url: lenientText,
  checksum: lenientText,
  /** The app must not go on without this bundle. */
  breaking: lenientFlag,
  manifest_url: lenientText,
  manifest_sha256: lenientText,
  files_url: lenientText,
})
export type BundleOffer = z.infer<typeof bundleSchema>

export const storeVersionSchema = z.object({
  force_update: lenientFlag,
  version_code: lenientNumber,
  version_name: lenientText,
  changelog: lenientText,
})

export const nativeVersionSchema = storeVersionSchema.extend({ apk_url: lenientText, sha256: lenientText })
export type NativeVersionInfo = z.infer<typeof nativeVersionSchema>

const answerSchema = z.object({
  bundle: bundleSchema,
  store: storeVersionSchema.optional().catch(undefined),
  native: nativeVersionSchema.optional().catch(undefined),
})
export type LaunchCheckAnswer = z.infer<typeof answerSchema>

export type CheckResult = { kind: 'answer'; answer: LaunchCheckAnswer } | { kind: 'offline' | 'timeout' | 'error' }

export interface LaunchCheckInput {
  flavor: InstallStore | 'direct'
  /** The build number of the installed app. */
  installedCode: number
  nativeVersion: string
  currentBundleId: string
  currentVersion: string
  /** The versions that have failed on this device. */
  failed: readonly string[]
  deviceId: string
}

export async function gatherLaunchCheckInput(failed: readonly string[]): Promise<LaunchCheckInput> {
  const [bundle, info, store, deviceId] = await Promise.all([
    readRunningBundle(),
    readAppInfo(),
    getInstallStore(),
    BundleUpdater.getDeviceId().then(
      answer => answer.deviceId,
      () => '',
    ),
  ])
  return {
    flavor: store ?? 'direct',
    installedCode: info.code,
    nativeVersion: info.version,
    currentBundleId: bundle.id,
    currentVersion: bundle.version,
    failed,
    deviceId,
  }
}

/** Never throws: every failure is one of the results. */
export async function postLaunchCheck(input: LaunchCheckInput, budgetMs: number): Promise<CheckResult> {
  if (!navigator.onLine) return { kind: 'offline' }
  const startedAt = performance.now()
  const spentMs = () => performance.now() - startedAt
  try {
    const answer = await apiFetch('/api/v1/app/launch-check', {
      method: 'POST',
      auth: 'public',
      timeoutMs: budgetMs,
      body: {
        flavor: input.flavor,
        version_name: input.currentVersion,
        version_build: input.nativeVersion,
        version_code: String(input.installedCode),
        device_id: input.deviceId,
        platform: platformName(),
      },
    })
    return { kind: 'answer', answer: answerSchema.parse(answer) }
  } catch (error) {
    if (!(error instanceof ApiError)) return { kind: 'error' }
    if (error.status === 404 || error.status === 405) return askUpdaterLatest(Math.max(0, budgetMs - spentMs()))
    if (error.status !== 0) return { kind: 'error' }
    if (!navigator.onLine) return { kind: 'offline' }
    return { kind: spentMs() >= budgetMs - 100 ? 'timeout' : 'error' }
  }
}

/** A server that doesn't know the check leaves bundles to the updater's own service. */
async function askUpdaterLatest(leftMs: number): Promise<CheckResult> {
  try {
    const latest = await Promise.race([BundleUpdater.getLatest(), wait(leftMs)])
    if (!latest) return { kind: 'timeout' }
    const { version = '', url, checksum, breaking } = latest
    return { kind: 'answer', answer: answerSchema.parse({ bundle: { version, url, checksum, breaking } }) }
  } catch {
    return { kind: 'error' }
  }
}

import { enterLaunchStage, launchResume, saveLaunchResume, setLaunchNote } from '../../launch/launchProgress'
import { settings } from '../../settings'
import { trackEvent } from '../../telemetry/telemetry'
import { wait } from '../../time/wait'
import { recordCheckOutcome } from '../check/checkSchedule'
import { type BundleOffer, gatherLaunchCheckInput, postLaunchCheck } from '../check/launchCheck'
import { stageShippedBundle } from '../check/stageBundle'
import { launchAnswer } from '../launchAnswer'
import { readOtaState } from '../otaState'
import { isOnProbation, otaLaunchStepDone } from '../switch/probation'
import { applyStagedBundle } from '../switch/switchBundle'
import { decideLaunch } from './decideLaunch'
import { followDownload } from './followDownload'

const patienceMs = 3000
const applyPatienceMs = 6000

const enterEvents = {
  offline: 'launch_offline_skip',
  timeout: 'launch_check_timeout',
  error: 'launch_check_failed',
} as const

/** Looks for a new bundle behind the splash. Resolves when the app may open, unless the page reloads before. */
export async function runNativeLaunchUpdate() {
  try {
    await lookForBundle()
  } finally {
    // Whoever waits for the answer must not wait for ever. It changes nothing if the answer has been given.
    launchAnswer.give(undefined)
  }
}

async function lookForBundle() {
  await Promise.race([otaLaunchStepDone.given, wait(patienceMs)])
  if (!settings.overTheAir || launchResume !== null || isOnProbation()) return
  enterLaunchStage('check')
  trackEvent('launch_check')
  const input = await Promise.race([gatherLaunchCheckInput(readOtaState().failed), wait(patienceMs)])
  if (!input) return
  const result = await postLaunchCheck(input, patienceMs)
  recordCheckOutcome(result.kind)
  if (result.kind === 'answer') launchAnswer.give(result.answer)

  const decision = decideLaunch(result, input)
  switch (decision.kind) {
    case 'enter':
      if (decision.reason === 'offline' || decision.reason === 'timeout') setLaunchNote('offline')
      if (decision.reason in enterEvents) trackEvent(enterEvents[decision.reason as keyof typeof enterEvents])
      return
    case 'native-required':
      setLaunchNote('native-required')
      trackEvent('launch_native_required')
      return
    case 'reset':
      stageShippedBundle(false)
      return applyDuringLaunch(false)
    case 'download':
      if (result.kind === 'answer') await downloadDuringLaunch(result.answer.bundle, decision.forced)
  }
}

async function downloadDuringLaunch(offer: BundleOffer, forced: boolean) {
  enterLaunchStage('download')
  trackEvent('ota_download_started')
  const outcome = await followDownload(offer, forced)
  // A slow download goes on in the background, and its bundle is switched to later.
  if (outcome === 'slow') trackEvent('ota_download_slow')
  if (outcome === 'failed') recordCheckOutcome('error')
  if (outcome !== 'done') return
  trackEvent('ota_download_done')
  await applyDuringLaunch(forced)
}

async function applyDuringLaunch(forced: boolean) {
  enterLaunchStage('apply')
  saveLaunchResume()
  await Promise.race([applyStagedBundle(forced ? 'forced' : 'launch'), wait(applyPatienceMs)])
}

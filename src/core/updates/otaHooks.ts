import { onAppActiveChange } from '../android/appLifecycle'
import { readRunningBundle } from '../android/bundleUpdater'
import { isNativePlatform } from '../android/platform'
import { minuteMs } from '../time/durations'
import { checkForBundle } from './check/checkForBundle'
import { setRetry } from './check/checkSchedule'
import { readOtaState } from './otaState'
import { confirmToUpdater, isOnProbation, otaLaunchStepDone, runOtaLaunchStep } from './switch/probation'
import { hasStagedSwitch, switchToBundle } from './switch/switchBundle'
import { isOccupied, wouldReloadCost } from './wouldReloadCost'

const longAbsenceMs = 15 * minuteMs

let isInstalled = false
let hiddenSince = 0

/** Runs the bundle's start and looks for new ones from then on. */
export function installOtaHooks() {
  if (!isNativePlatform() || isInstalled) return
  isInstalled = true
  setRetry(() => void checkForBundle(true))
  void launch()
  window.addEventListener('online', () => void checkForBundle(true))
  onAppActiveChange(isActive => {
    if (!isActive) hiddenSince = Date.now()
    else void comeBack().catch(error => console.warn('[OTA] return failed', error))
  })
}

async function launch() {
  try {
    await runOtaLaunchStep()
  } catch (error) {
    console.warn('[OTA] launch failed', error)
    await confirmToUpdater()
  }
  otaLaunchStepDone.give()
}

/** After a long absence a waiting bundle is taken, because the student has lost the thread anyway. */
async function comeBack() {
  const awayMs = hiddenSince ? Date.now() - hiddenSince : 0
  hiddenSince = 0
  if (!isOnProbation()) {
    const { staged, failed } = readOtaState()
    const running = await readRunningBundle().catch(() => null)
    const isTime = staged?.forced ? !isOccupied() : awayMs >= longAbsenceMs && !wouldReloadCost()
    if (isTime && hasStagedSwitch(staged, running?.id, failed)) return switchToBundle(staged, 'resume')
    await confirmToUpdater()
  }
  await checkForBundle(false)
}

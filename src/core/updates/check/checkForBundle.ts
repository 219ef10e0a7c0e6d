import { createEmitter } from '../../emitter'
import { settings } from '../../settings'
import { readOtaState, updateOtaState } from '../otaState'
import { isOnProbation } from '../switch/probation'
import { switchToBundle } from '../switch/switchBundle'
import { whenUnoccupied } from '../wouldReloadCost'
import { isCheckDue, noteCheckFailure, noteCheckStart, noteCheckSuccess } from './checkSchedule'
import { decideBundle } from './decideBundle'
import { gatherLaunchCheckInput, postLaunchCheck } from './launchCheck'
import { stageBundle, stageShippedBundle } from './stageBundle'

const budgetMs = 9000
/** As at the launch, the student waits no longer for a bundle, even if the app should not go on without it. */
const patienceMs = 90_000

/** A bundle that the app must not go on without, while it is being brought in. */
interface ForcedOtaProgress {
  version: string
  phase: 'downloading' | 'applying'
  /** In percent; null before the first report. */
  progress: number | null
}

let forcedProgress: ForcedOtaProgress | null = null
const changes = createEmitter()

function publish(next: ForcedOtaProgress | null) {
  forcedProgress = next
  changes.emit()
}

/** Tells the listener the current progress at once, and every change. Returns its cleanup. */
export function subscribeForcedOtaProgress(listener: (progress: ForcedOtaProgress | null) => void) {
  const tell = () => listener(forcedProgress)
  tell()
  return changes.subscribe(tell)
}

let isChecking = false
/** Each version covers the app once. On a bad connection it would otherwise keep the student out again and again. */
let coveredFor: string | null = null

/** Asks for a new bundle in the background. Unless it is forced, it leaves half an hour between two checks. */
export async function checkForBundle(force: boolean) {
  if (isChecking || !navigator.onLine || !settings.overTheAir || (!force && !isCheckDue())) return
  isChecking = true
  noteCheckStart()
  try {
    await check()
    noteCheckSuccess()
  } catch (error) {
    console.warn('[OTA] check failed', error)
    publish(null)
    noteCheckFailure()
  } finally {
    isChecking = false
  }
}

async function check() {
  const input = await gatherLaunchCheckInput(readOtaState().failed)
  const result = await postLaunchCheck(input, budgetMs)
  if (result.kind !== 'answer') throw new Error(result.kind)
  const { bundle } = result.answer
  const choice = decideBundle(bundle, input)
  // A waiting bundle that the server no longer offers is dropped.
  if (choice === 'none') return void updateOtaState(state => ({ ...state, staged: null }))
  if (choice === 'reset') return void stageShippedBundle(bundle.breaking)
  if (input.failed.includes(bundle.version)) return

  const { version } = bundle
  const isShown = bundle.breaking && !isOnProbation() && coveredFor !== version
  if (isShown) {
    await whenUnoccupied()
    coveredFor = version
    publish({ version, phase: 'downloading', progress: null })
  }
  const giveUp = setTimeout(() => publish(null), patienceMs)
  const staged = await stageBundle(bundle, bundle.breaking, ({ share }) => {
    if (isShown && share !== undefined && forcedProgress?.phase === 'downloading') {
      publish({ version, phase: 'downloading', progress: Math.round(share * 100) })
    }
  }).finally(() => clearTimeout(giveUp))
  // A bundle that came too late is switched to at the next return to the app.
  if (!isShown || !forcedProgress) return
  publish({ version, phase: 'applying', progress: 100 })
  await switchToBundle(staged, 'forced')
  publish(null)
}

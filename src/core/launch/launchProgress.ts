import { z } from 'zod'
import { clamp } from '../clamp'
import { createEmitter } from '../emitter'
import { toPersianDigits } from '../format/persian'
import { kilobytesText, megabyte } from '../format/sizes'
import { readStored, removeStored, writeStored } from '../storage/localStore'

type LaunchStage = 'check' | 'download' | 'apply' | 'load'
type LaunchNote = 'offline' | 'native-required'

export interface LaunchState {
  stage: LaunchStage
  /** The progress reached when the stage began. */
  from: number
  /** How much of the stage is done, when the step reports it. */
  share?: number
  startedAt: number
  /** Size of the download. */
  bytes?: number
  note?: LaunchNote
  ready: boolean
}

const launchStageTargets: Record<LaunchStage, number> = { check: 0.15, download: 0.84, apply: 0.92, load: 1 }
/** The time constant, in milliseconds, of the bar's approach to the target while a stage reports no share. */
const launchStageTimes: Record<LaunchStage, number> = { check: 900, download: 4000, apply: 600, load: 700 }

const resumeKey = 'velmor.launch-resume:v1'
const resumeLifeMs = 60_000

const resumeSchema = z.object({ value: z.number(), at: z.number() })

/**
 * Returns the progress that was saved before an update reloaded the page, so that the bar does not jump back. The
 * record can be read only once and expires after a minute.
 */
function readLaunchResume(now = Date.now()): number | null {
  const record = readStored(resumeKey, resumeSchema)
  removeStored(resumeKey)
  if (!record || record.at > now || now - record.at > resumeLifeMs) return null
  return clamp(record.value, 0, launchStageTargets.apply)
}

export function saveLaunchResume(now = Date.now()) {
  writeStored(resumeKey, { value: launchProgressAt(state, now), at: now })
}

/** The progress saved by the previous page, or null. If there is one, the launch starts at the `load` stage. */
export const launchResume = readLaunchResume()

export const firstLaunchState: LaunchState = { stage: 'check', from: 0, startedAt: Date.now(), ready: false }

let state: LaunchState =
  launchResume === null ? firstLaunchState : { ...firstLaunchState, stage: 'load', from: launchResume }
const changes = createEmitter()

export const getLaunchState = () => state

export const subscribeLaunchState = changes.subscribe

export function changeLaunchState(fields: Partial<LaunchState>) {
  state = { ...state, ...fields }
  changes.emit()
}

export function enterLaunchStage(stage: LaunchStage, fields: Partial<LaunchState> = {}, now = Date.now()) {
  if (state.ready) return
  const from = Math.max(state.from, launchProgressAt(state, now))
  // The app may open before the search for an update has found that there is no network.
  if (!navigator.onLine) setLaunchNote('offline')
  changeLaunchState({ stage, from, share: undefined, startedAt: now, ...fields })
}

export function setLaunchShare(share: number) {
  if (state.ready || share <= (state.share ?? 0)) return
  changeLaunchState({ share })
}

export function setLaunchNote(note: LaunchNote) {
  if (state.note !== note) changeLaunchState({ note })
}

export function launchProgressAt(state: LaunchState, now: number): number {
  if (state.ready) return 1
  const way = Math.max(state.from, launchStageTargets[state.stage]) - state.from
  if (state.share !== undefined) return state.from + way * clamp(state.share)
  const passedMs = Math.max(0, now - state.startedAt)
  return state.from + way * (1 - Math.exp(-passedMs / launchStageTimes[state.stage])) * 0.9
}

export function launchLabel({ stage, note, bytes }: LaunchState): string {
  if (note === 'native-required') return 'یه قدم تا ادامه…'
  if (stage === 'check') return 'در حال آماده‌سازی…'
  if (stage === 'download')
    return bytes === undefined ? 'دریافت محتوای تازه…' : `دریافت محتوای تازه (${sizeText(bytes)})`
  if (stage === 'apply') return 'تقریباً آماده‌ست…'
  return note === 'offline' ? 'بدون اینترنت؛ آفلاین باز می‌شه' : 'در حال روشن شدن…'
}

function sizeText(bytes: number) {
  if (bytes < megabyte) return kilobytesText(bytes)
  return `${toPersianDigits((bytes / megabyte).toFixed(1).replace('.', '٫'))} مگابایت`
}

import { create } from 'zustand'
import { trackEvent } from '../../telemetry/telemetry'
import { dropForcedTarget, keepForcedTarget, type UpdateTarget, updateTargetKey } from './updateTarget'

export type UpdatePhase =
  | 'idle'
  | 'downloading'
  | 'verifying'
  | 'installing'
  /** The new Android app is downloaded, and Android's installer was opened. */
  | 'awaiting-install'
  | 'applying'
  | 'store-handoff'
  | 'error'

interface UpdateStore {
  target: UpdateTarget | null
  phase: UpdatePhase
  /** In percent, or null if it is unknown. */
  progress: number | null
  bytesDownloaded: number
  totalBytes: number | null
  /** What went wrong last, in Persian. */
  error: string
  /** The key of the target that the student has put aside until the next start. */
  dismissed: string | null
}

/** Which update is offered or required, and how far it is. */
export const useUpdateStore = create<UpdateStore>()(() => ({
  target: null,
  phase: 'idle',
  progress: null,
  bytesDownloaded: 0,
  totalBytes: null,
  error: '',
  dismissed: null,
}))

export const { getState: readUpdate, setState: changeUpdate } = useUpdateStore

export function setUpdateTarget(target: UpdateTarget) {
  const previous = readUpdate().target
  const isNew = !previous || updateTargetKey(previous) !== updateTargetKey(target)
  if (isNew) trackEvent(target.forced ? 'update_forced_shown' : 'update_offered')
  changeUpdate(isNew ? { target, dismissed: null } : { target })
  keepForcedTarget(target)
}

/** The update was made, or is not asked for any more. */
export function clearUpdateTarget() {
  dropForcedTarget()
  changeUpdate({ target: null, phase: 'idle' })
}

export function dismissUpdate() {
  const { target } = readUpdate()
  if (!target || target.forced) return
  trackEvent('update_dismissed')
  changeUpdate({ dismissed: updateTargetKey(target), error: '', phase: 'idle' })
}

export const selectIsAvailable = ({ target, dismissed }: UpdateStore) =>
  target !== null && updateTargetKey(target) !== dismissed

/** The update takes the place of the pages. */
export const selectIsBlocking = (state: UpdateStore) =>
  selectIsAvailable(state) && (state.target!.forced || state.phase !== 'idle')

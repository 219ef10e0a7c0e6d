import { useSyncExternalStore } from 'react'
import { createEmitter } from '@/core/emitter'
import { announceTourStep } from '@/ui/activity/coachTarget'
import type { GuideTour, TourStep } from '../guideRecords'

// Holds the state of the running tour; only one can run at a time. It renders nothing: the overlay draws the tour, and
// screens subscribe to it and send it signals.

type TourMode = 'full' | 'new' | 'replay'
type TourEnd = 'done' | 'skipped'

export interface ActiveTour {
  tour: GuideTour
  /** The steps of this run, which may be only some of the tour's. */
  steps: TourStep[]
  index: number
  mode: TourMode
  /** A number that identifies this run among those since the page loaded. */
  key: number
  /** How the step was reached: `nav` by the tour's own controls or timer, `do` by the student's action on the page. */
  via?: 'nav' | 'do'
}

export type TourEvent = { tour: GuideTour; mode: TourMode } & (
  | { type: 'start' }
  | { type: 'step'; step: TourStep; index: number }
  | {
      type: 'end'
      reason: TourEnd
      index: number
      /** How many steps were shown, how far the student got, and how many there were. */
      shown: number
      reached: number
      total: number
    }
)

let active: ActiveTour | null = null
let runs = 0
let shown = new Set<number>()
let endedAt = 0
const changes = createEmitter()
const events = createEmitter<TourEvent>()

function change(next: ActiveTour | null) {
  active = next
  changes.emit()
}

function emitStep({ tour, mode, steps, index }: ActiveTour) {
  announceTourStep(steps[index]!.target ?? null)
  events.emit({ type: 'step', tour, mode, index, step: steps[index]! })
}

interface StartOptions {
  mode?: TourMode
  steps?: TourStep[]
  /** Ends a running tour first. Without this, the running tour continues and the new one doesn't start. */
  force?: boolean
}

/** Returns false when the tour did not start. */
export function startTour(tour: GuideTour, { mode = 'full', steps = tour.steps, force = false }: StartOptions = {}) {
  if (!steps.length || (active && !force)) return false
  endTour('skipped')
  shown = new Set()
  const run: ActiveTour = { tour, steps, index: 0, mode, key: ++runs }
  change(run)
  events.emit({ type: 'start', tour, mode })
  emitStep(run)
  return true
}

export function endTour(reason: TourEnd) {
  if (!active) return
  const { tour, mode, index, steps } = active
  const total = steps.length
  const reached = reason === 'done' ? total : Math.max(-1, ...shown) + 1
  endedAt = Date.now()
  change(null)
  announceTourStep(null)
  events.emit({ type: 'end', tour, mode, reason, index, shown: shown.size, reached, total })
}

function moveTo(index: number, via: ActiveTour['via']) {
  if (!active) return
  if (index >= active.steps.length) return endTour('done')
  if (index < 0 || index === active.index) return
  const moved = { ...active, index, via }
  change(moved)
  emitStep(moved)
}

export function nextTourStep(via: ActiveTour['via'] = 'nav') {
  if (active) moveTo(active.index + 1, via)
}

export function previousTourStep() {
  if (active) moveTo(active.index - 1, 'nav')
}

/** Skips a step that can't be shown. Skipping backwards from the first step moves forward instead. */
export function skipTourStep(delta = 1) {
  if (!active) return
  const { index, via } = active
  moveTo(index + delta < 0 ? index + 1 : index + delta, via)
}

/** Advances the tour if its current step is waiting for this signal. */
export function signalTour(name: string) {
  const advance = active?.steps[active.index]?.advance
  if (typeof advance === 'object' && advance.signal === name) nextTourStep('do')
}

export function markTourStepShown(index: number) {
  if (active) shown.add(index)
}

export const getActiveTour = () => active

export const lastTourEndAt = () => endedAt

export const useActiveTour = () => useSyncExternalStore(changes.subscribe, getActiveTour, () => null)

export const useTourRunning = () =>
  useSyncExternalStore(
    changes.subscribe,
    () => active !== null,
    () => false,
  )

export const onTourEvent = events.subscribe

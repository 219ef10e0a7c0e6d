/** What a sheet knows of a guided tour. The tours register themselves, so that ui knows no area. */
export interface TourWatch {
  /** Target of the running tour's step; null while none runs. */
  activeTarget: () => string | null
  /** Calls the listener at every step with its target, and with null when a tour ends. */
  onStep: (listener: (target: string | null) => void) => () => void
}

let tours: TourWatch = { activeTarget: () => null, onStep: () => () => {} }

export function registerTours(watch: TourWatch) {
  tours = watch
}

export const activeTourTarget = () => tours.activeTarget()

export const onTourStep: TourWatch['onStep'] = listener => tours.onStep(listener)

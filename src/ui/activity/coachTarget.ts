import { createEmitter } from '@/core/emitter'

/** Marks an element as a target of the guided tour: <div {...coachAttr('nav.ai')}>. */
export function coachAttr(id: string) {
  return { 'data-coach': id }
}

/** Returns the visible target with this id, or null. A hidden screen that is still mounted may have one too. */
export function findCoachTarget(id: string) {
  if (typeof document === 'undefined') return null
  const targets = document.querySelectorAll<HTMLElement>('[data-coach]')
  return [...targets].find(target => target.dataset.coach === id && isShown(target)) ?? null
}

function isShown(target: HTMLElement) {
  const { left, right, width, height } = target.getBoundingClientRect()
  return (
    width > 0 &&
    height > 0 &&
    right > 0 &&
    left < document.documentElement.clientWidth &&
    // Any value of `data-hidden` excludes the target here, even "false".
    !target.closest('[aria-hidden="true"], [inert], [data-hidden]') &&
    getComputedStyle(target).visibility !== 'hidden'
  )
}

let activeTarget: string | null = null
const steps = createEmitter<string | null>()

/** The guided tour calls this at every step with the step's target, and with null when it ends. */
export function announceTourStep(target: string | null) {
  activeTarget = target
  steps.emit(target)
}

/** Returns the target that the running tour points at, or null. */
export const activeTourTarget = () => activeTarget

export const onTourStep = steps.subscribe

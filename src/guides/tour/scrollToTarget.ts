import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'
import type { TourStep } from '../guideRecords'
import { seatTarget, type View } from './coachPlace'

/**
 * Scrolls a step's target to where it can be seen together with its card. Only the target's own scroll container moves,
 * so that ancestors such as sheets are not shifted.
 */
export function scrollToTarget(
  element: HTMLElement,
  card: { width: number; height: number },
  view: View,
  step: TourStep,
  isStill: boolean,
) {
  const frame = findScrollFrame(element)
  if (!frame) return
  const { scrollTop, scrollHeight, clientHeight } = frame
  const reach = { up: Math.max(0, scrollHeight - clientHeight - scrollTop), down: scrollTop }
  const { x, y, width, height } = element.getBoundingClientRect()
  const by = y - seatTarget({ x, y, width, height }, card, view, step, reach)
  if (Math.abs(by) >= 1) frame.scrollTo({ top: scrollTop + by, behavior: isStill ? 'instant' : 'smooth' })
}

import { showToast } from '@/ui/toast/toast'
import type { TimerState } from '../data/records/timer'

/**
 * Call this before changing the timer's kind, phase or length. Returns true while a round is under way, and tells the
 * student so.
 */
export function guardTimerPhase({ status }: Pick<TimerState, 'status'>): boolean {
  if (status === 'idle') return false
  showToast(status === 'running' ? 'تایمر روشنه' : 'این دور تموم نشده', {
    id: 'timer-phase-locked',
    description: 'اول «پایان دور» یا «از نو» رو بزن',
  })
  return true
}

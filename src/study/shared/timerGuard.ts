import { showToast } from '@/ui/toast/toast'
import type { TimerState } from '../data/records/timer'

/** Run before a change of kind, phase or length. True, with a word to the student, while a round is under way. */
export function guardTimerPhase({ status }: Pick<TimerState, 'status'>): boolean {
  if (status === 'idle') return false
  showToast(status === 'running' ? 'تایمر روشنه' : 'این دور تموم نشده', {
    id: 'timer-phase-locked',
    description: 'اول «پایان دور» یا «از نو» رو بزن',
  })
  return true
}

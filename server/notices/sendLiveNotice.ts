import type { LiveNotice } from '@/notices/live/liveNotice'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'

/** Tells a student, on all open devices, what another student did: a cheer, or a move in a duel. */
export function sendLiveNotice({ pulse }: ApiServer, student: Account, notice: LiveNotice) {
  student.notices.notices.push(notice)
  pulse.raise(student, 'play')
}

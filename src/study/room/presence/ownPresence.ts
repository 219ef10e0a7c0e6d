import type { AvatarConfig } from '@/avatar/data/avatar'
import type { PresenceEntry, PresenceList } from '../../data/records/room'
import type { TimerState } from '../../data/records/timer'

export type RoomActivity = PresenceEntry['activity']

/** Returns what the student's own timer says about them, or null while they aren't studying. */
export function ownRoomActivity({ status, sessionId, phase }: TimerState): RoomActivity | null {
  if (status === 'idle' && (!sessionId || phase === 'focus')) return null
  if (status === 'paused') return 'paused'
  return phase === 'focus' ? 'focus' : 'break'
}

/** The student's own desk, made from the local timer, so that it is there before the server has heard of the round. */
export function localSelfEntry(timer: TimerState, avatar: AvatarConfig): PresenceEntry | null {
  const activity = ownRoomActivity(timer)
  return (
    activity && {
      presence_id: 'local-self',
      first_name: 'تو',
      is_self: true,
      avatar,
      activity,
      mode: timer.mode,
      avatar_seed: '',
      book_label: timer.bookLabel,
      topic_label: timer.topicLabel,
      started_at: timer.startedAt ?? '',
      ends_at: timer.endsAt ?? '',
    }
  )
}

/**
 * Puts the student's own desk first, in place of the server's. The server hears of a round's start and end a little late,
 * so the number of people follows the student's own timer too.
 */
export function mergePresence(page: PresenceList | undefined, self: PresenceEntry | null) {
  const items = page?.items ?? []
  // A map keeps the place of a key's first value and the value of its last.
  const peers = [...new Map(items.map(person => [person.presence_id, person])).values()].filter(
    ({ is_self }) => !is_self,
  )
  const isCounted = items.some(({ is_self }) => is_self)
  return {
    people: self ? [self, ...peers] : peers,
    total: (page?.total ?? 0) + Number(self !== null) - Number(isCounted),
  }
}

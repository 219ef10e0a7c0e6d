import { startOfTehranDay } from '@/core/time/tehranDays'
import { type CheerCounts, noCheers } from '@/study/room/data/cheers'
import type { ApiServer } from '../core/server'
import { spellsBetween } from './crowdDays'
import { findCrowdStudent } from './crowdStudents'

/** The cheers that somebody has got today: from students, and in the crowd from each other. */
export function cheerCounts({ clock, state }: ApiServer, presence_id: string): CheerCounts {
  const now = clock.now()
  const today = startOfTehranDay(now)
  const crowdStudent = findCrowdStudent(presence_id)
  const finished = crowdStudent ? spellsBetween(crowdStudent, today, now).filter(({ to }) => to <= now) : []
  const counts = { ...noCheers }
  for (const { cheer } of finished) if (cheer) counts[cheer]++
  for (const { to, at, kind } of state.room.cheers) if (to === presence_id && at >= today) counts[kind]++
  return counts
}

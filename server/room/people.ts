import { createHmac } from 'node:crypto'
import { startOfTehranDay } from '@/core/time/tehranDays'
import type { StudyBoard } from '@/study/data/records/room'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { boardPage, type RoomStudent, rankStudents } from './boards'
import { focusSeconds, spellsBetween } from './crowdDays'
import { crowdOf, findCrowdStudent, type RoomPerson } from './crowdStudents'
import { deskOf, secondsOfDay } from './desk'

// Whom students meet in the study room: each other, and the simulated crowd.

/** Returns an id that always stands for the same text, and from which nobody else can find it. */
export const opaqueId = ({ state }: ApiServer, text: string) =>
  createHmac('sha256', state.link_key).update(text).digest('base64url').slice(0, 16)

/** Stands for a student in everybody's sight. */
export const presenceIdOf = (server: ApiServer, { id }: Account) => opaqueId(server, `presence ${id}`)

export const personOf = (server: ApiServer, account: Account): RoomPerson => ({
  presence_id: presenceIdOf(server, account),
  first_name: account.profile.first_name ?? 'یک دوست',
  avatar: account.study.preferences.avatar,
})

export const accountOfPresence = (server: ApiServer, presence_id: string) =>
  server.accounts.all().find(account => presenceIdOf(server, account) === presence_id)

export function crowdPersonOf(presence_id: string): RoomPerson | undefined {
  const student = findCrowdStudent(presence_id)
  return student && { presence_id, first_name: student.first_name, avatar: student.avatar }
}

export const hasHidden = (viewer: Account, presence_id: string) => viewer.room.hidden.includes(presence_id)

/** Students may leave everybody's sight. */
export const isPublic = ({ study }: Account) => study.preferences.presence_enabled

/** Whether an answer to the viewer may hold this student's name and look. */
export const isShownTo = (server: ApiServer, viewer: Account, account: Account) =>
  account === viewer || (isPublic(account) && !hasHidden(viewer, presenceIdOf(server, account)))

function studentOf(server: ApiServer, account: Account, viewer?: Account): RoomStudent {
  const now = server.clock.now()
  return {
    ...personOf(server, account),
    is_self: account === viewer,
    is_public: isPublic(account),
    today_seconds: secondsOfDay(account, startOfTehranDay(now), now),
    desk: deskOf(account, now),
  }
}

function crowdNow({ clock, state }: ApiServer): RoomStudent[] {
  const now = clock.now()
  return crowdOf(state.room.crowd_size).map(student => {
    const { league: _league, hours: _hours, ...person } = student
    const spell = spellsBetween(student, now, now + 1)[0]
    return {
      ...person,
      is_self: false,
      is_public: true,
      today_seconds: Math.floor(focusSeconds(student, startOfTehranDay(now), now)),
      desk: spell ? { ...spell, started_at: spell.from, ends_at: spell.mode === 'stopwatch' ? null : spell.to } : null,
    }
  })
}

/** All students, also those who are out of sight. */
export const everybody = (server: ApiServer, viewer?: Account): RoomStudent[] => [
  ...server.accounts.all().map(account => studentOf(server, account, viewer)),
  ...crowdNow(server),
]

/**
 * Returns whom the viewer sees, ranked by today's time of study. Hiding somebody moves nobody up, because the rank is
 * what is paid at midnight.
 */
export function studentsSeenBy(server: ApiServer, viewer: Account) {
  const seen = everybody(server, viewer).filter(({ is_self, is_public }) => is_self || is_public)
  return rankStudents(seen).filter(({ is_self, presence_id }) => is_self || !hasHidden(viewer, presence_id))
}

/** Today's board of just these students, such as a group's. Those whom the viewer may not see are left out. */
export function boardOf(server: ApiServer, viewer: Account, accounts: readonly Account[]): StudyBoard {
  const seen = accounts.filter(account => isShownTo(server, viewer, account))
  const students = rankStudents(seen.map(account => studentOf(server, account, viewer)))
  return boardPage(server, students, { offset: 0, limit: Math.max(1, students.length) })
}

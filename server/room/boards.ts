import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import type { BoardEntry, StudyBoard } from '@/study/data/records/room'
import type { ApiServer } from '../core/server'
import { bookNames } from '../study/bookNames'
import { cheerCounts } from './cheerCounts'
import type { RoomPerson } from './crowdStudents'
import type { Desk } from './desk'

/** Somebody as of now. */
export interface RoomStudent extends RoomPerson {
  /** Is the viewer. */
  is_self: boolean
  /** Lets others see them. */
  is_public: boolean
  today_seconds: number
  desk: Desk | null
}
export type RankedStudent = RoomStudent & { rank: number }

/** The longest of today first. Equal times share a rank, and those whom nobody sees take none away. */
export function rankStudents(students: readonly RoomStudent[]): RankedStudent[] {
  const ranked = students.filter(({ is_public }) => is_public)
  const rankOf = (seconds: number) => 1 + ranked.filter(({ today_seconds }) => today_seconds > seconds).length
  return students
    .map(student => ({ ...student, rank: rankOf(student.today_seconds) }))
    .sort((a, b) => b.today_seconds - a.today_seconds)
}

export function boardEntry(server: ApiServer, { is_public: _, desk, ...student }: RankedStudent): BoardEntry {
  const { book_label, topic_label } = bookNames(desk ?? { book_id: null, topic_id: null })
  return {
    ...student,
    here: desk !== null,
    activity: desk?.activity ?? null,
    mode: desk?.mode ?? null,
    book_label,
    topic_label,
    started_at: desk && server.clock.iso(desk.started_at),
    cheers: cheerCounts(server, student.presence_id),
  }
}

/** Returns some rows of a board. The figures beside them are about all of it. */
export function boardPage(
  server: ApiServer,
  students: readonly RankedStudent[],
  { offset, limit }: { offset: number; limit: number },
): StudyBoard {
  const { clock } = server
  const self = students.find(({ is_self }) => is_self)
  // The student is told how many others are here.
  const others = students.flatMap(({ is_self, desk }) => (desk && !is_self ? desk.activity : []))
  const focusing = others.filter(activity => activity === 'focus').length
  return {
    items: students.slice(offset, offset + limit).map(student => boardEntry(server, student)),
    total: students.length,
    offset,
    limit,
    self_rank: self?.is_public && self.today_seconds > 0 ? self.rank : null,
    self_seconds: self?.today_seconds ?? 0,
    leader_seconds: students[0]?.today_seconds ?? 0,
    here: others.length,
    focusing,
    resting: others.length - focusing,
    server_time: clock.iso(),
    prizes: [0, 0, 0],
    min_seconds: 0,
    ends_at: clock.iso(startOfTehranDay(clock.now()) + dayMs),
    yesterday: null,
    hidden_count: 0,
  }
}

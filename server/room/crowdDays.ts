import { dayMs, hourMs, minuteMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import type { TimerMode } from '@/study/data/records/preferences'
import { type CheerKind, freeCheerKinds, specialCheerKinds } from '@/study/room/data/cheers'
import { createRandom } from '../core/random'
import { catalog } from '../library/catalog'
import type { CrowdStudent } from './crowdStudents'

// What the simulated students study follows from their names, the day and the hour alone. Nothing of it is kept, and two
// calls at the same time see the same room.

/** A focus round, or the break or pause after it. */
interface Spell {
  activity: 'focus' | 'break' | 'paused'
  mode: TimerMode
  book_id: number
  topic_id: string
  from: number
  to: number
  /** What the round earns for the league once it is finished, and the cheer that somebody gives for it then. */
  afarin: number
  cheer: CheerKind | null
}

/** Their days run from five to five, when most are asleep, so that nobody gets up at the stroke of midnight. */
const dayBegins = 5
const dayBeginsMs = dayBegins * hourMs
const dayOf = (at: number) => startOfTehranDay(at - dayBeginsMs) + dayBeginsMs

const minutesOf: Record<TimerMode, number[]> = { pomodoro: [25], countdown: [30, 45], stopwatch: [35, 50, 70] }

const textbooks = [10, 11, 12].map(grade =>
  catalog.filter(book => book.status === 'ready' && book.grades.includes(grade) && book.topics.length > 0),
)

/** The student's spells of one day, in order. */
function dayOfStudy({ presence_id, league, hours }: CrowdStudent, begin: number): Spell[] {
  const random = createRandom(`${presence_id} ${begin}`)
  const pick = <Item>(items: readonly Item[]) => items[random(0, items.length - 1)]!
  const books = textbooks[createRandom(presence_id)(0, textbooks.length - 1)]!
  // The higher the league, the fewer days off and the longer the evenings.
  const zeal = league + 2
  if (random(1, 40) > 22 + 3 * zeal) return []

  const spells: Spell[] = []
  let free = begin
  for (const hour of hours.map(hour => (hour + 24 - dayBegins) % 24).sort((a, b) => a - b)) {
    let from = Math.max(free, begin + hour * hourMs + random(0, 59) * minuteMs)
    const book = pick(books)
    const topic = pick(book.topics)
    const mode = pick(['pomodoro', 'pomodoro', 'pomodoro', 'countdown', 'stopwatch'] as const)
    const place = { mode, book_id: book.id, topic_id: topic.id }
    let leftMinutes = 25 * random(2, 2 + zeal)
    while (leftMinutes > 0) {
      const full = pick(minutesOf[mode])
      leftMinutes -= full
      // Many get up in the middle of their last round.
      const minutes = leftMinutes > 0 ? full : random(8, full)
      const focusEnd = from + minutes * minuteMs - 1000 * random(0, 59)
      const cheer = random(0, 2) > 0 ? null : pick(random(0, 7) > 0 ? freeCheerKinds : specialCheerKinds)
      spells.push({ activity: 'focus', ...place, from, to: focusEnd, afarin: random(3, 7), cheer })
      from = focusEnd + pick([5, 5, 5, 10, 15]) * minuteMs
      const rest = random(0, 5) > 0 ? 'break' : 'paused'
      spells.push({ activity: rest, ...place, from: focusEnd, to: from, afarin: 0, cheer: null })
    }
    free = from
  }
  return spells.filter(({ to }) => to <= begin + dayMs)
}

/** All spells that touch a stretch of time, in order. */
export function spellsBetween(student: CrowdStudent, from: number, to: number): Spell[] {
  const spells: Spell[] = []
  for (let begin = dayOf(from); begin < to; begin += dayMs) spells.push(...dayOfStudy(student, begin))
  return spells.filter(spell => spell.from < to && spell.to > from)
}

/** Seconds of focus within a stretch of time. */
export function focusSeconds(student: CrowdStudent, from: number, to: number) {
  const focused = spellsBetween(student, from, to).filter(({ activity }) => activity === 'focus')
  return focused.reduce((sum, spell) => sum + Math.min(spell.to, to) - Math.max(spell.from, from), 0) / 1000
}

import { twoDigits } from '@/core/format/persian'
import { planRoundMinutes } from '@/exams/plan/examPlan'
import type { AgendaItem } from '@/study/data/days/calendar'

// Times of day are counted in minutes since midnight.

export const minutesOfDay = 1440
const breakMinutes = 10
const stepMinutes = 5

/**
 * Returns when pieces of work of these lengths begin, one after the other from the earliest minute on, with breaks between
 * them and what the day has already. A piece for which the day has no time left gets null.
 */
export function startTimes(lengths: readonly number[], earliest: number, agenda: readonly AgendaItem[]) {
  const busy = agenda.flatMap(({ task, overdue }) => {
    if (!task.start_time || overdue) return []
    const [hours, minutes] = task.start_time.split(':').map(Number)
    const start = 60 * hours! + minutes!
    return { start, end: start + planRoundMinutes * task.estimated_pomodoros }
  })
  let next = earliest
  return lengths.map(length => {
    const nextInTheWay = () =>
      busy.find(({ start, end }) => start < next + length + breakMinutes && next < end + breakMinutes)
    for (let other = nextInTheWay(); other; other = nextInTheWay()) next = other.end + breakMinutes
    if (next + length > minutesOfDay) return null
    const start = `${twoDigits(Math.floor(next / 60))}:${twoDigits(next % 60)}`
    next += length + breakMinutes
    return start
  })
}

/** Returns the usual minute, or an earlier one if the day has no time for all of the work after it. */
export function startInTime(
  lengths: readonly number[],
  usual: number,
  earliest: number,
  agenda: readonly AgendaItem[],
) {
  let start = usual
  while (start > earliest && startTimes(lengths, start, agenda).includes(null)) start -= stepMinutes
  return start
}

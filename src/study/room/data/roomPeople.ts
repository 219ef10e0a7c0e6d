import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import type { BoardEntry, PresenceEntry } from '../../data/records/room'

// How the screens of the study room write a person's name, state and time.

type StudyingPerson = Pick<BoardEntry, 'here' | 'activity'>

/** Returns a person's study time of today, counted on since the server's answer while they are focusing. */
export function todaySecondsNow(person: StudyingPerson & { today_seconds: number }, serverTime: string, now: number) {
  if (!person.here || person.activity !== 'focus') return person.today_seconds
  const since = Math.floor((now - Date.parse(serverTime)) / 1000)
  return person.today_seconds + Math.max(0, since || 0)
}

export const studyDurationText = (seconds: number) => formatMinutesLong(Math.floor(seconds / 60))

export function presenceStateLabel({ here, activity, is_self }: StudyingPerson & { is_self: boolean }) {
  // The student is looking at this, and so can't have left.
  if (!here) return is_self ? 'صندلیت خالیه' : 'رفته'
  return activity === 'break' ? 'استراحت' : activity === 'paused' ? 'مکث' : 'سر تمرکز'
}

export function presenceStateColor({ here, activity }: StudyingPerson) {
  if (!here) return 'var(--vm-line-strong)'
  return activity === 'focus' ? 'var(--vm-brand-mark)' : activity === 'break' ? 'var(--vm-info)' : 'var(--vm-faint)'
}

/** Returns the minutes that make up for a gap. */
export const chaseMinutes = (seconds: number) => Math.max(1, Math.ceil(seconds / 60))

export const personName = ({ is_self, first_name }: { is_self: boolean; first_name: string }) =>
  is_self ? 'تو' : first_name

/** The first three places. */
export const placeNames = ['اول', 'دوم', 'سوم'] as const

/** From Sunday, as `Date` counts. */
export const peerWeekdayLetters = ['ی', 'د', 'س', 'چ', 'پ', 'ج', 'ش'] as const

/** Names two of the people and counts the others, leaving out the student. */
export function roomPeopleSummary(people: readonly Pick<PresenceEntry, 'is_self' | 'first_name'>[], total: number) {
  const names = people.filter(({ is_self }) => !is_self).slice(0, 2)
  const others = total - names.length - (people.some(({ is_self }) => is_self) ? 1 : 0)
  const listed = names.map(({ first_name }) => first_name)
  if (listed.length === 0) return ''
  return others > 0 ? `${listed.join('، ')} و ${toPersianDigits(others)} نفر دیگه` : listed.join(' و ')
}

import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { tehranDay } from '../core/clock'
import { createRandom } from '../core/random'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { catalog } from '../library/catalog'
import { sampleBooks } from '../library/sampleBooks'
import { gradeIdOf } from '../onboarding/catalog'
import { drawnTopic, drawQuestions } from '../questions/questionBank'
import { rankedPlayers } from './players'
import type { ChallengeDay } from './state'

export const questionCount = 5
export const prizes = [50, 30, 20]
/** Fewer correct answers win no prize. */
export const minCorrect = 3

const placeLabels = ['نفر اول چالش روز', 'نفر دوم چالش روز', 'نفر سوم چالش روز']
const writingMs = 6000

export const isWritten = (server: ApiServer, { asked_at }: ChallengeDay) => server.clock.now() >= asked_at + writingMs

/** Returns today's challenge of the student's grade, and has it written if nobody has asked for it yet. */
export function challengeOfToday(server: ApiServer, { profile, challenge }: Account): ChallengeDay | null {
  const midnight = startOfTehranDay(server.clock.now())
  // A student who played before changing the grade has had the day's challenge.
  const played = challenge.plays.find(play => play.midnight === midnight)
  const grade_id = played?.grade_id ?? profile.grade_id
  if (grade_id === null) return null
  const { days } = server.state.challenge
  const known = days.find(day => day.midnight === midnight && day.grade_id === grade_id)
  if (known) return known
  const day = writeChallenge(midnight, grade_id, server.clock.now())
  days.push(day)
  server.changed()
  return day
}

/**
 * All questions are from one chapter of one book, if it has enough of them. The book is a textbook that the whole grade
 * has, whatever the major. The chapters take turns, so that the questions of one day don't come again on the next.
 */
function writeChallenge(midnight: number, grade_id: number, asked_at: number): ChallengeDay {
  const seed = `challenge ${tehranDay(midnight)} ${grade_id}`
  const random = createRandom(seed)
  const grade = grade_id - gradeIdOf(0)
  const common = sampleBooks.filter(
    ({ grades, majors, volumes, subject }) =>
      grades.includes(grade) && !majors && volumes.length && subject !== 'reference',
  )
  const slug = common[random(0, common.length - 1)]?.slug
  const book = catalog.find(book => book.slug === slug)
  const chapters = book?.topics.filter(({ parent_id }) => parent_id === null) ?? []
  const chapter = chapters[Math.floor(midnight / dayMs) % chapters.length]
  const from = slug ? { book: slug, topicId: chapter?.id } : { grade }
  const wanted = { from, count: questionCount, types: ['mcq', 'true_false'] as const }
  return {
    midnight,
    grade_id,
    asked_at,
    book_label: book ? book.short_label || book.label : '',
    chapter_label: drawnTopic(wanted)?.label ?? null,
    questions: drawQuestions({ ...wanted, seed }),
    winners: null,
  }
}

/** Pays the best three of each day that is over, and forgets what is older than yesterday. Does nothing a second time. */
export function closeChallenges(server: ApiServer) {
  const { challenge } = server.state
  const today = startOfTehranDay(server.clock.now())
  for (const day of challenge.days.filter(({ midnight, winners }) => midnight < today && !winners)) {
    const best = rankedPlayers(server, day, day.midnight + dayMs).filter(({ correct }) => correct >= minCorrect)
    day.winners = best.slice(0, prizes.length).map(({ account, presence_id, correct, seconds }, place) => {
      const prize = prizes[place]!
      const label = placeLabels[place]
      if (account) server.ledger.grant(account, 'challenge', tehranDay(day.midnight), { amount: prize, label })
      return { presence_id, correct, seconds, prize }
    })
    server.changed()
  }
  const isRecent = ({ midnight }: { midnight: number }) => midnight >= today - dayMs
  if (challenge.days.every(isRecent)) return
  challenge.days = challenge.days.filter(isRecent)
  for (const account of server.accounts.all()) account.challenge.plays = account.challenge.plays.filter(isRecent)
}

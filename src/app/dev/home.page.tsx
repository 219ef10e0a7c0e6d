/*
 * Lays out the home screen's cards over made-up data, so that states a student meets on different
 * days stand side by side. Lists of day offsets go through buildStreakWeek into named weeks. While
 * drawing, an entry of days picks a week by name and overrides some challenge fields, and
 * buildTodayView turns the pair into the view of one card. The study cards take ready-made figures
 * instead, and presses do nothing.
 */
import type { ReactNode } from 'react'
import { ContinueCardSkeleton } from '@/shell/home/reading/ContinueCardSkeleton'
import { FirstBookHero } from '@/shell/home/reading/FirstBookHero'
import { TodayCardView } from '@/shell/home/today/TodayCard'
import { buildTodayView } from '@/shell/home/today/todayView'
import type { FocusSession } from '@/study/data/records/timer'
import type { ChallengeSummary } from '@/study/room/challenge/useDailyChallenge'
import { streakFlame } from '@/study/room/streak/streakFlame'
import { TodayStudyCard } from '@/study/room/streak/TodayStudyCard'
import { buildStreakWeek } from '@/study/room/streak/useStreakWeek'
import type { TodayStudyFigures } from '@/study/room/streak/useTodayStudyFigures'

const dayMs = 86_400_000
/**
 * Read once when the module loads, so the sample weeks count back from the same moment and a later
 * render does not shift them.
 */
const now = Date.now()

/** The week of a student who studied so many days ago. */
const weekOf = (...daysAgo: number[]) =>
  buildStreakWeek(
    now,
    daysAgo.map(
      days => ({ elapsedSeconds: 1500, completedAt: new Date(now - days * dayMs).toISOString() }) as FocusSession,
    ),
  )
/**
 * The numbers are days back from now: atRisk lacks today but has the three days before it, frozen
 * lacks today and the two days before it, and lost has a single session twelve days ago.
 */
const weeks = {
  new: weekOf(),
  lit: weekOf(0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11),
  first: weekOf(0),
  atRisk: weekOf(1, 2, 3),
  frozen: weekOf(3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13),
  lost: weekOf(12),
}

const off: ChallengeSummary = {
  load: 'ready',
  status: 'off',
  started: false,
  finished: false,
  count: 5,
  label: 'زیست یازدهم',
  prizes: [30, 20, 10],
  result: null,
}
const result = { correct: 4, total: 5, seconds: 80, rank: 12, players: 340 }
const days: [keyof typeof weeks, Partial<ChallengeSummary>][] = [
  ['new', { load: 'loading' }],
  ['first', {}],
  ['atRisk', {}],
  ['frozen', {}],
  ['lost', {}],
  ['lit', { status: 'preparing' }],
  ['atRisk', { status: 'ready' }],
  ['lit', { status: 'ready', started: true }],
  ['lit', { status: 'ready', finished: true, result }],
]

const flame = streakFlame({ load: 'ready', status: 'done', days: 12 })
/**
 * Covers no goal, a goal partly met (20 of 90 minutes) and a goal passed (125 of 120), besides the
 * loading and device states.
 */
const figures: TodayStudyFigures[] = [
  { state: 'loading', minutes: 0, goal: null, flame: streakFlame({ load: 'loading', status: 'new', days: 0 }) },
  { state: 'ready', minutes: 0, goal: null, flame: streakFlame({ load: 'ready', status: 'new', days: 0 }) },
  { state: 'ready', minutes: 20, goal: { minutes: 90, source: 'plan' }, flame },
  { state: 'ready', minutes: 125, goal: { minutes: 120, source: 'usual' }, flame },
  { state: 'device', minutes: 25, goal: null, flame: streakFlame({ load: 'offline', status: 'done', days: 1 }) },
]

const nothing = () => {}

/** The home screen's cards, each in its states. */
export default function HomePage() {
  return (
    <main className="grid grid-cols-[repeat(auto-fill,324px)] items-start justify-center gap-6 bg-bg p-6" dir="rtl">
      {days.map(([name, challenge], index) => {
        const { freeze, streak, run } = weeks[name]
        // The load override reaches both arguments: with 'loading' the streak and the challenge
        // load together, and without it the streak counts as ready.
        const view = buildTodayView(
          { load: challenge.load ?? 'ready', status: freeze.status, days: streak },
          { ...off, ...challenge },
        )
        // Names repeat in days ('lit' comes three times), so the index is the key; the list is
        // constant and positions do not move.
        return <TodayCardView key={index} view={view} run={run} onPress={nothing} />
      })}
      {figures.map((study, index) => (
        <TodayStudyCard key={index} study={study} />
      ))}
      <Hero loading />
      <Hero />
      <ContinueCardSkeleton />
    </main>
  )
}

const Hero = ({ loading = false }: { loading?: boolean }): ReactNode => (
  <FirstBookHero gradeBooks={[]} gradeLabel="یازدهم • تجربی" loading={loading} onPick={nothing} />
)

/*
 * Holds the rules of the intake form as pure functions over its questions and a record of picks
 * keyed by dimension. A click goes through toggleIntakePick, which returns a new record; the
 * groups, the completeness check and the final answers are then derived from that record. All
 * three derive through isShown, so a hidden question isn't grouped, doesn't block completion and
 * isn't answered, even if an old pick for it is still there.
 */
import type { CounselWidget } from '../counselWidgets'
import { type FormPicks, togglePick } from './formPicks'

export type IntakeQuestion = Extract<CounselWidget, { type: 'intake' }>['questions'][number]

/**
 * Sets the order of the groups. Inside a group the questions keep the order in which they came,
 * not the order of this list.
 */
const groupTitles: [title: string, dimensions: string[]][] = [
  ['هدفت', ['goal.focus', 'goal.deadline']],
  ['وقتت', ['habit.daily_hours', 'habit.study_days', 'habit.free_time']],
  ['درس‌هات', ['subject.weak', 'subject.strong']],
  ['شکل برنامه', ['habit.focus_span', 'habit.plan_style', 'habit.start_hour']],
]
const knownDimensions = groupTitles.flatMap(([, dimensions]) => dimensions)

/** A subject can't be both. */
const opposites: Partial<Record<string, string>> = {
  'subject.weak': 'subject.strong',
  'subject.strong': 'subject.weak',
}

/** The hour matters only to a plan by the hour. */
const isShown = ({ dimension }: IntakeQuestion, picks: FormPicks) =>
  dimension !== 'habit.start_hour' || Boolean(picks['habit.plan_style']?.includes('hourly'))

/**
 * A dimension that no group lists lands in the last group instead of being lost. Groups left
 * without a shown question are dropped.
 */
export function intakeGroups(questions: readonly IntakeQuestion[], picks: FormPicks) {
  const shown = questions.filter(question => isShown(question, picks))
  return [
    ...groupTitles.map(([title, dimensions]) => ({
      title,
      questions: shown.filter(({ dimension }) => dimensions.includes(dimension)),
    })),
    { title: 'بقیه', questions: shown.filter(({ dimension }) => !knownDimensions.includes(dimension)) },
  ].filter(group => group.questions.length > 0)
}

export function toggleIntakePick(picks: FormPicks, question: IntakeQuestion, option: string): FormPicks {
  const { dimension } = question
  const picked = togglePick(picks[dimension] ?? [], option, question)
  const opposite = opposites[dimension]
  // Only adding an option touches the opposite list. Taking one back, or picking in a dimension
  // that has no opposite, changes just its own entry.
  if (!opposite || !picked.includes(option)) return { ...picks, [dimension]: picked }
  return { ...picks, [dimension]: picked, [opposite]: (picks[opposite] ?? []).filter(id => id !== option) }
}

export const isIntakeComplete = (questions: readonly IntakeQuestion[], picks: FormPicks) =>
  questions.every(question => !question.need || !isShown(question, picks) || picks[question.dimension]?.length)

/** Returns the answers in the order of the questions, without the empty ones. */
export function intakeAnswers(questions: readonly IntakeQuestion[], picks: FormPicks): FormPicks {
  // This filter guarantees a non-empty pick for each dimension that is left, which is what the `!`
  // below relies on.
  const answered = questions.filter(question => isShown(question, picks) && picks[question.dimension]?.length)
  return Object.fromEntries(answered.map(({ dimension }) => [dimension, picks[dimension]!]))
}

/** True while the picks are those that came from the memory. */
export function isFromMemory({ values = [] }: IntakeQuestion, picked: readonly string[] = []) {
  // Equal lengths and every value being picked mean the same set in whatever order, provided that
  // neither list has repeats. With no remembered values the result is false, even when nothing is
  // picked.
  return values.length > 0 && values.length === picked.length && values.every(value => picked.includes(value))
}

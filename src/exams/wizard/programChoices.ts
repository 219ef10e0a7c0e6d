import type { ExamChoice, MyExam } from '../data/examRecords'

type Picks = MyExam['picks']

/** A choice that was never touched counts as its first option, but isn't sent. */
export const pickedOptions = (picks: Picks, { key, options }: ExamChoice) => picks[key] ?? options.slice(0, 1)

/** Returns the new options of this choice. At least one always stays chosen. */
export function toggleOption(picks: Picks, choice: ExamChoice, option: string): Picks {
  const current = pickedOptions(picks, choice)
  if (choice.rule === 'one') return { [choice.key]: [option] }
  const next = current.includes(option) ? current.filter(other => other !== option) : [...current, option]
  return { [choice.key]: next.length ? next : current }
}

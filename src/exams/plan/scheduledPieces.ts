import { type ExamPlannedTask, pageRangeText, roundsInMinutes } from './examPlan'
import { pieceDayLabel } from './planDays'

/** A planned piece with the section that it belongs to. */
export interface ScheduledPiece extends ExamPlannedTask {
  subject: string
  sectionId: string
}

/** Returns the pages of a piece as a text. A piece without pages stands for its whole section. */
export const plannedPagesText = ({ pageFrom, pageTo }: ExamPlannedTask) =>
  pageFrom === null || pageTo === null ? 'همهٔ بودجه' : pageRangeText({ from: pageFrom, to: pageTo })

/** Returns the pieces that a new plan replaces. */
export const replaceablePieces = (scheduled: readonly ScheduledPiece[]) =>
  scheduled.filter(({ done, isShared }) => !done && !isShared)

interface ScheduledDay {
  date: string | null
  label: string
  minutes: number
  pieces: ScheduledPiece[]
}

/** Returns the pieces by day. Those without a day come last. */
export function scheduledDays(scheduled: readonly ScheduledPiece[]): ScheduledDay[] {
  const dates = [...new Set(scheduled.map(({ date }) => date))]
  return dates
    .sort((a, b) => (a ?? '9999').localeCompare(b ?? '9999'))
    .map(date => {
      const pieces = scheduled.filter(piece => piece.date === date)
      return { date, label: pieceDayLabel(date), minutes: roundsInMinutes(pieces), pieces }
    })
}

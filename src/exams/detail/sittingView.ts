import { toPersianDigits } from '@/core/format/persian'
import type { ExamSection, ExamSitting, MyExam } from '../data/examRecords'
import { examSectionScopeLabel } from '../examLabels'
import { isSectionRead, isSittingAhead, isTrackable, nextExamSitting, skipTodaysSitting } from '../followedExams'
import { buildExamPlan, type ExamPlannedTask, minutesForPages } from '../plan/examPlan'
import type { ExamPlanCriteria } from '../plan/planCriteria'
import type { ScheduledPiece } from '../plan/scheduledPieces'

export type PlannedPieces = ReadonlyMap<string, readonly ExamPlannedTask[]>

export const upcomingSittings = (exam: MyExam) => exam.sittings.filter(isSittingAhead)

/** Returns the sitting to prepare for. On the day of a sitting that is the one after it. */
export const sittingToPrepare = (exam: MyExam) => nextExamSitting(skipTodaysSitting(exam))

/** Returns the chosen sitting, also if it has passed meanwhile. */
export const shownSitting = (exam: MyExam, chosenId: string | null): ExamSitting | null =>
  exam.sittings.find(({ id }) => id === chosenId) ?? sittingToPrepare(exam) ?? upcomingSittings(exam)[0] ?? null

const byQuestions = (a: ExamSection, b: ExamSection) => (b.questions ?? 0) - (a.questions ?? 0)

export function groupSections(sections: readonly ExamSection[]) {
  const sorted = sections.toSorted(byQuestions)
  return {
    left: sorted.filter(section => isTrackable(section) && !isSectionRead(section)),
    read: sorted.filter(isSectionRead),
    /** The student doesn't know yet which pages of the book they cover. */
    withoutPages: sorted.filter(section => section.book_ref && !isTrackable(section)),
    withoutBook: sorted.filter(({ book_ref }) => !book_ref),
  }
}

/** Returns the weightiest section that is neither read nor planned. */
export function nextStep(sections: readonly ExamSection[], planned: PlannedPieces): ExamSection | null {
  const free = groupSections(sections).left.filter(({ id }) => !planned.get(id)?.some(({ done }) => !done))
  return free.sort((a, b) => byQuestions(a, b) || a.percent - b.percent)[0] ?? null
}

/** Returns what is missing from the planner, what a new plan would hold, and what is planned. */
export function sittingPlans(sitting: ExamSitting, pieces: PlannedPieces) {
  // What is planned for a later exam may be read too late for this one.
  const isInTime = ({ isShared, done, date }: ExamPlannedTask) =>
    !isShared || done || !sitting.day || (date !== null && date < sitting.day)
  const planned = new Map([...pieces].map(([id, all]) => [id, all.filter(isInTime)]))
  const keptPieces = new Map(
    [...planned].map(([id, pieces]) => [id, pieces.filter(piece => piece.done || piece.isShared)]),
  )
  const scheduled = sitting.sections.flatMap(({ id, subject }) =>
    (planned.get(id) ?? []).map((piece): ScheduledPiece => ({ ...piece, subject, sectionId: id })),
  )
  return {
    plan: buildExamPlan(sitting.sections, planned, sitting),
    replan: buildExamPlan(sitting.sections, keptPieces, sitting),
    scheduled,
  }
}

export function planCriteria(
  exam: MyExam,
  sitting: ExamSitting,
  { replan }: ReturnType<typeof sittingPlans>,
  daily: number | null,
  exams: number,
): ExamPlanCriteria {
  return {
    pages: replan.pages,
    daysLeft: sitting.days_left,
    top: groupSections(sitting.sections).left[0]?.subject ?? null,
    daily,
    needed: minutesForPages(replan.perDay),
    target: exam.target_percent,
    exams,
  }
}

/** Asks the tutor for a plan of one section. */
export function sectionPlanRequest(section: ExamSection, sitting: ExamSitting) {
  const label = examSectionScopeLabel(section)
  const questions = section.questions === null ? '' : toPersianDigits(`، ${section.questions} سؤال`)
  const scope = label && ` (${label}${questions})`
  return `برای «${section.subject}» در «${sitting.title}»${scope} یه برنامهٔ دقیق بچین: با وقت واقعیم، روزهایی که تا آزمون دارم و کارهایی که از قبل تو برنامه‌مه؛ صفحه‌ها رو روز به روز پخش کن و یه مرور هم قبل آزمون بذار.`
}

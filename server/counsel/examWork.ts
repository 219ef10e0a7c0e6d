import type { PageRange } from '@/exams/data/examRecords'
import { buildExamPlan, planRoundMinutes } from '@/exams/plan/examPlan'
import type { CounselPlanItem } from '@/zerivu/counsel/counselPlan'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { hasPage, missingBeside, pageOf, placesOf, type TaskScope, type TrackedSection } from '../exams/budget'
import { type TrackedSitting, trackedExams } from '../exams/examAnswers'

/** An item of a plan that has no day yet. */
export type Work = Omit<CounselPlanItem, 'start' | 'replaces'>

/** Returns the sittings that the student can still prepare for, each with its exam's name. Those without a day come last. */
export function sittingsAhead(server: ApiServer, student: Account) {
  const daysTo = ({ days_left }: TrackedSitting) => days_left ?? Number.POSITIVE_INFINITY
  return trackedExams(server, student)
    .flatMap(({ program, sittings }) =>
      sittings.map(sitting => ({ ...sitting, exam: program.custom ? program.title : program.provider })),
    )
    .filter(sitting => daysTo(sitting) > 0)
    .sort((a, b) => (daysTo(a) < daysTo(b) ? -1 : 1))
}

/**
 * Returns the wanted places that the exam's page offers to plan besides the tasks, cut as the exam's own plan cuts them.
 * `all` are the sections of all coming exams.
 */
export function examWork(
  exam: TrackedSitting,
  all: readonly TrackedSection[],
  tasks: readonly TaskScope[],
  isWanted: (place: string) => boolean,
  dayMinutes: number,
  now: number,
): Work[] {
  const unfinished = exam.sections.filter(({ covered, pages }) => covered < pages)
  const sections = unfinished.map(section => {
    const onPage = missingOnPage(tasks, section)
    const places = onPage.places.filter(isWanted)
    const pages = section.ranges.length > 0 ? places.length : onPage.count
    return { ...section, ranges: toRanges(places, all), pages, covered: 0 }
  })
  return buildExamPlan(sections, new Map(), exam, now)
    .days.flatMap(({ drafts }) => drafts)
    .filter(({ sectionId }) => sectionId !== null)
    .map(({ title, rounds, sectionId, bookId, bookLabel, pageFrom, pageTo }) => ({
      ...{ title, bookId, bookLabel, pageFrom, pageTo, examSectionId: sectionId, examLinks: [] },
      minutes: Math.min(dayMinutes, planRoundMinutes * rounds),
    }))
}

/** Returns what the exam's page offers to plan. It counts the tasks of exams, but no reading. */
export function missingOnPage(tasks: readonly TaskScope[], section: TrackedSection) {
  const own = tasks.filter(
    task => task.exam_section_id && [task.exam_section_id, ...(task.exam_links ?? [])].includes(section.id),
  )
  return missingBeside(own, section, section.places)
}

/** Each range has pages of the same sections, because a task can only be linked to a section that has all of its pages. */
function toRanges(places: readonly string[], sections: readonly TrackedSection[]) {
  const ranges: PageRange[] = []
  let next = ''
  for (const place of places) {
    const page = pageOf(place)
    const sharers = sections.filter(section => section.places.includes(place)).map(({ id }) => id)
    if (`${place} ${sharers}` === next) ranges.at(-1)!.to = page
    else ranges.push({ from: page, to: page })
    next = `${place.replace(/\d+$/, String(page + 1))} ${sharers}`
  }
  return ranges
}

export const scopeOf = ({ title, examSectionId, examLinks, bookId, pageFrom, pageTo }: Work): TaskScope => ({
  ...{ title, topic_id: null, exam_section_id: examSectionId, exam_links: examLinks, book_id: bookId },
  ...{ page_from: pageFrom, page_to: pageTo },
})

/**
 * Returns the places that a task stands for. In a book of several volumes only the exam's section tells them, and so it does
 * for a task without pages. A section without pages is a place of its own.
 */
export function placesAmong(sections: readonly TrackedSection[], task: TaskScope) {
  const places = placesOf(task)
  const section = places.length > 0 ? undefined : sections.find(({ id }) => id === task.exam_section_id)
  if (!section) return places
  if (section.places.length === 0) return [section.id]
  return section.places.filter(place => task.page_from === null || hasPage(task, pageOf(place)))
}

export const isWithin = (places: readonly string[], all: readonly string[]) =>
  places.length > 0 && places.every(place => all.includes(place))

/** Returns the work with links to the other sections that have all of its pages, so that its task counts for them too. */
export function withLinks(work: Work, sections: readonly TrackedSection[]): Work {
  const places = placesAmong(sections, scopeOf(work))
  const others = sections.filter(({ id, places: all }) => id !== work.examSectionId && isWithin(places, all))
  return { ...work, examLinks: others.map(({ id }) => id) }
}

/**
 * Returns a function that tells whether the exam loses pages with a task. `others` are the other tasks before the exam, and
 * all that the new plan has before it. The exam's page counts no lessons, so they don't make up for a task of an exam.
 */
export function lossOf(
  { sections }: TrackedSitting,
  all: readonly TrackedSection[],
  done: readonly TaskScope[],
  others: readonly TaskScope[],
) {
  const placesLeft = (missingIn: (section: TrackedSection) => ReturnType<typeof missingBeside>) =>
    new Set(
      sections.flatMap(section => {
        const { count, places } = missingIn(section)
        return count > 0 && section.places.length === 0 ? [section.id] : places
      }),
    )
  const onPage = placesLeft(section => missingOnPage([...done, ...others], section))
  const unread = placesLeft(section => missingBeside(others, section))
  return (task: TaskScope) => placesAmong(all, task).some(place => (task.exam_section_id ? onPage : unread).has(place))
}

import type { ExamSection, MyExam } from '@/exams/data/examRecords'
import { isSittingAhead } from '@/exams/followedExams'
import { programLook } from '../../exams/examTags'

export interface ExamLinkCandidate extends ReturnType<typeof programLook> {
  /** The sitting's title. */
  sitting: string
  sections: ExamSection[]
}

/** Offers of each exam the first sitting after the task's day, with the sections of the task's book first. */
export function examLinkCandidates(exams: readonly MyExam[], bookId: number | null, day: string | null) {
  return exams.flatMap(({ program, sittings }): ExamLinkCandidate | [] => {
    const ahead = sittings.filter(isSittingAhead).sort((a, b) => (a.days_left ?? 999) - (b.days_left ?? 999))
    const sitting = ahead.find(other => day && other.day && other.day > day) ?? ahead[0]
    if (!sitting?.sections.length) return []
    const rank = (section: ExamSection) => (isOfBook(section, bookId) ? 0 : 1)
    const sections = sitting.sections.toSorted((a, b) => rank(a) - rank(b))
    return { ...programLook(program), sitting: sitting.title, sections }
  })
}

export const isOfBook = (section: ExamSection, bookId: number | null) => bookId !== null && section.book_id === bookId

const mostLinks = 6

/** When there are too many links, the oldest one is dropped. */
export const toggleExamLink = (links: readonly string[], id: string) =>
  links.includes(id) ? links.filter(other => other !== id) : [...links, id].slice(-mostLinks)

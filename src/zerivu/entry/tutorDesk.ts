import { create } from 'zustand'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { useNavStack } from '@/core/nav/navStack'
import { formatExamDay } from '@/exams/examDay'
import type { ChatFilePart } from '../chat/messages'
import type { ReaderQuote } from '../chat/questionContext'
import type { AskedExamSection, AskedExamSitting, ZerivuAsk } from './tutorProps'

interface TutorDesk {
  /** The composer's text. */
  draft: string
  files: ChatFilePart[]
  quote: ReaderQuote | null
  /** The printed page that the next question is about. */
  page: number | null
  /** The volume that the page is in, because each volume counts its own. */
  volumeId: string | null
  /** Changes each time the tutor is opened afresh. */
  newChatKey: number
  /** Changes each time the tutor is opened about a book, or with a question that another screen has prepared. */
  lessonKey: number
  ask: ZerivuAsk | null
  /** Counts the openings, so that one from the same book as before can be told from it. */
  openings: number
}

/** Holds what other screens prepare for the tutor, such as a quote or a picture. The tutor reads it when it opens. */
export const useTutorDesk = create<TutorDesk>()(() => ({
  draft: '',
  files: [],
  quote: null,
  page: null,
  volumeId: null,
  newChatKey: 0,
  lessonKey: 0,
  ask: null,
  openings: 0,
}))

const { getState: read, setState: change } = useTutorDesk

/**
 * Opens the tutor in the current conversation. The page is reset unless one is passed, because a page left over from
 * earlier isn't what this question is about.
 */
export function openTutorWith(bookId: string | null, things: Partial<TutorDesk>) {
  const { openings, lessonKey } = read()
  const isLesson = bookId !== null || Boolean(things.draft)
  change({
    page: null,
    volumeId: null,
    ...things,
    openings: openings + 1,
    lessonKey: isLesson ? lessonKey + 1 : lessonKey,
  })
  useNavStack.getState().openAi(bookId)
}

export function openTutorFresh(bookId: string | null, things: Partial<TutorDesk> = {}) {
  openTutorWith(bookId, { ...things, newChatKey: read().newChatKey + 1 })
}

const askTutor = (bookId: string | null, ask: ZerivuAsk) => openTutorWith(bookId, { ask })

export const askCounsel = (text: string, draft: boolean) => askTutor(null, { text, mode: 'counsel', draft })

export function askAboutExamSection(section: AskedExamSection, sitting: AskedExamSitting) {
  const day = formatExamDay(sitting.day)
  const label = joinParts([day ? `آزمون ${day}` : sitting.title, section.subject, rangeText(section)], ' • ')
  askTutor(section.book_ref, { text: '', mode: 'lesson', draft: true, exam: { id: section.id, label } })
}

function rangeText({ whole_book, ranges }: AskedExamSection) {
  if (whole_book) return 'کل کتاب'
  if (!ranges.length) return ''
  const [from, to] = [ranges[0]!.from, ranges.at(-1)!.to]
  return toPersianDigits(from === to ? `ص ${from}` : `ص ${from}–${to}`)
}

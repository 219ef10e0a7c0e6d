import { type FoundPassage, hasNumbers } from '../../library/bookSearch'
import { searchGeneral } from '../../library/generalSearch'
import { asksWhatIs, define, explainSide, wordMeant } from '../../library/glossary'
import { subjectOf } from '../../library/subject'
import { questionsIn } from '../chatRequest'
import type { Asked } from './meaning'
import { sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

/** The glossary also has words that no lesson explains. */
export function defineWord({ book, question }: Asked): TutorAnswer | null {
  const term = asksWhatIs(question) && wordMeant(book, question)
  return term ? { text: define(term), before: [sourcesPart([term])] } : null
}

/**
 * Answers without a book, and says so. What may miss the question costs nothing. A further question is about the lesson if the book
 * knows its words: after the eye, «عدسی چی؟» asks for no lens of glass.
 */
export function answerGenerally(
  { question, subject, last }: Asked,
  passages: readonly FoundPassage[],
): TutorAnswer | null {
  const found = searchGeneral(question)
  const isSure = subject.length > 1 || asksWhatIs(question)
  if (!found || (last && passages.length) || !hasNumbers(found.text, question)) return null
  const before = [{ kind: 'sources' as const, data: { items: [], grounding: 'general' } }]
  const text = `**${found.title}**\n\n${found.text}`
  return isSure ? { text, before } : { text: `شاید این کمکت کنه:\n\n${text}`, before, free: true }
}

/**
 * Tells the two sides of a difference, each from where it is explained. One of them alone would help nobody, and even both may
 * leave the difference to the student, so they cost nothing.
 */
export function tellDifference({ wish, question, book, request }: Asked): TutorAnswer | null {
  // «فرقش با کروموزوم» has its other side in the question before it.
  const sides = [question, questionsIn(request).slice(-2).join(' ')]
    .map(text => text.split(/(?<!\p{L})(?:و|با|از)(?!\p{L})/u).filter(side => subjectOf(side).length))
    .find(({ length }) => length === 2)
  if (wish !== 'difference' || !sides) return null
  const [one, other] = sides.map(side => explainSide(book, side, sides))
  if (!one || !other || one.text === other.text) return null
  return { text: `${one.text}\n\n${other.text}`, before: [sourcesPart([one, other])], free: true }
}

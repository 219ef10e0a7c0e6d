/*
 * Handles questions about the difference between two things, and short definitions. The glossary's
 * terms come from definitionsOf, which both defineBoth and defineWord build on, while the other
 * two functions work on passages of the book. The functions that build something return null when
 * they can't serve the question, so a caller can try them in turn.
 */
import { namesOf, type Passage, searchBook, sure } from '../../library/bookSearch'
import { blocksOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { searchTerms } from '../../library/searchTerms'
import { subjectOf } from '../../library/subject'
import type { Asked } from './conversation'
import { requestFor } from './findPassages'
import { suggest } from './offers'
import { partOf } from './quoteBook'
import { sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

const asksForDifference = /فرق|تفاوت/

/** Who asks for a difference is not helped by one of the two. */
export function tellsDifference(asked: Asked, from: SampleBook, found: readonly Passage[]) {
  const { question } = asked
  // Any other question passes, so callers needn't check the wish first.
  if (!asksForDifference.test(question)) return true
  const quoted = partOf(asked, from, found)
  const names = quoted.flatMap(passage => [
    ...[passage.heading, passage.place.topic],
    ...namesOf(passage).filter(name => asksForDifference.test(name)),
  ])
  const subject = subjectOf(question)
  // One single name must hold all the subject's words. A heading about one side and another about
  // the second don't add up.
  return names.some(name => {
    const terms = searchTerms(name)
    return subject.every(term => terms.includes(term))
  })
}

/** The two sides of a difference may stand in two lessons. */
export function passagesOfBoth({ book, question }: Asked): Passage[] | null {
  // Splits at «و», «با» and «از» only where they are whole words. The lookarounds are needed
  // because \b doesn't know Persian letters.
  const sides = question.split(/(?<!\p{L})(?:و|با|از)(?!\p{L})/u).filter(side => subjectOf(side).length)
  if (!asksForDifference.test(question) || sides.length !== 2) return null
  const [one, other] = sides.map(side => searchBook(book, side).find(({ score }) => score >= sure))
  if (!one || !other) return null
  // Both sides may lead to the same passage, which is then quoted once.
  return one.text === other.text ? [one] : [one, other]
}

/** The glossary has both sides of many differences. The lesson leads on. */
export function defineBoth({ book, question, told }: Asked, lesson: readonly Passage[]): TutorAnswer | null {
  const terms = asksForDifference.test(question) ? definitionsOf(book, question, told) : []
  if (terms.length < 2) return null
  // Up to two passages serve both as sources and as suggestions for going on.
  const more = lesson.slice(0, 2)
  const text = terms.map(({ title, text }) => `**${title}** یعنی ${text}`).join('\n\n')
  return {
    text,
    before: [sourcesPart([...more, ...terms])],
    after: [suggest(more.map(passage => requestFor(passage)))],
  }
}

/** The glossary also has words that no lesson explains. */
export function defineWord({ book, question, told }: Asked): TutorAnswer | null {
  const [term] = definitionsOf(book, question, told)
  // Besides the title's words, the question may only ask for the use («کاربرد»). Any further word
  // asks for more than a definition, and the result is null.
  const known = term ? subjectOf(`کاربرد ${term.title}`) : []
  if (!term || !subjectOf(question).every(word => known.includes(word))) return null
  return { text: `**${term.title}** یعنی ${term.text}`, before: [sourcesPart([term])] }
}

/** What the glossary says about the subject's words. */
export function definitionsOf(book: SampleBook, question: string, told: string) {
  const subject = subjectOf(question)
  // The length is checked because every is true for an empty list, and a title without subject
  // words would fit any question.
  const isMeant = (words: readonly string[]) => words.length > 0 && words.every(word => subject.includes(word))
  return blocksOf(book).flatMap(block =>
    block.kind === 'term' && !told.includes(block.text) && isMeant(subjectOf(block.title)) ? [block] : [],
  )
}

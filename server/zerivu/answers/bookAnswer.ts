import { createSearch, explains, type FoundPassage, searchBook, sure } from '../../library/bookSearch'
import type { SampleBook } from '../../library/sampleBooks'
import type { Asked } from './conversation'
import { defineBoth, defineWord, passagesOfBoth, tellsDifference } from './differences'
import { findPassages, isChosenPlace, isOffered, isTold } from './findPassages'
import { recall } from './generalAnswer'
import { explainPage, goOn } from './goOn'
import { findNothing, missFigure, offerBook, offerNextPage, offerPassages, pointBack } from './offers'
import { partOf, quoteBook } from './quoteBook'
import type { TutorAnswer } from './tutorAnswer'

/**
 * Answers with the words of the book and their pages. What it lacks is told from general knowledge or another book of the
 * student's. Where the tutor is unsure, it offers what it has found, and only an answer is paid.
 */
export function answerFromBook(asked: Asked): TutorAnswer {
  const { question, told } = asked
  if (asked.goesOn) return goOn(asked)
  const explained = missFigure(asked) ?? explainPage(asked)
  if (explained) return explained
  const { from, found } = searchBooks(asked)
  const [best] = found
  const tell = () =>
    isTold(best!, told) ? pointBack(asked, best!) : quoteBook(asked, from, partOf(asked, from, found))
  if (best && isOffered(question)) return tell()
  const both = from === asked.book && defineBoth(asked, found)
  if (both) return both
  if (best && isAnswer(asked, best) && tellsDifference(asked, from, found)) return tell()
  const general = defineWord(asked) ?? recall(question, told)
  if (general) return general
  const sides = passagesOfBoth(asked)
  if (sides) return quoteBook(asked, asked.book, sides)
  const likely = found.filter(({ score }) => score > 0.7 * best!.score)
  const reason = best && best.score < 0.4 ? 'دقیقاً همین رو پیدا نکردم.' : ''
  return (
    (asked.last ? null : offerBook(asked)) ??
    (best && (isTold(best, told) ? pointBack(asked, best) : offerPassages(asked.book, likely, { from, reason }))) ??
    remind(asked) ??
    offerNextPage(asked) ??
    findNothing(asked.book)
  )
}

function isAnswer({ question, context }: Asked, best: FoundPassage) {
  const isPlaced = context.page !== undefined || context.chapterId || context.goftarId
  return best.score >= sure && (isPlaced || explains(best, question))
}

/** Searches the book that the question names, or else all of the student's. The others must know clearly better. */
function searchBooks(asked: Asked): { from: SampleBook; found: readonly FoundPassage[] } {
  const { book, question, context, others, named } = asked
  if (named) return { from: named, found: findPassages(named, question, {}) }
  const own = { from: book, found: preferLast(asked, findPassages(book, question, context)) }
  const elsewhere = others.map(from => ({ from, found: searchBook(from, question) }))
  const bestOf = ({ found: [best] }: typeof own) => best?.score ?? 0
  return elsewhere
    .filter(other => bestOf(other) >= 0.4)
    .reduce((best, other) => (0.85 * bestOf(other) > bestOf(best) ? other : best), own)
}

/** A further question is mostly about the last lesson, even if its few words would fit others better. */
function preferLast({ last }: Asked, found: readonly FoundPassage[]): readonly FoundPassage[] {
  const { chapterId, goftarId } = last?.context ?? {}
  if (!chapterId && !goftarId) return found
  const isLast = isChosenPlace({ chapterId, goftarId })
  return found
    .map(passage => ({ ...passage, score: passage.score * (isLast(passage.place) ? 1.4 : 0.8) }))
    .toSorted((a, b) => b.score - a.score)
}

/** What a further question asks may have been told already, in other words, or stand on the page that was offered. */
function remind(asked: Asked): TutorAnswer | null {
  const { last, question, told } = asked
  if (!last) return null
  const heard = findPassages(last.book, '', last.context).filter(passage => isTold(passage, told))
  const [fitting] = createSearch(heard)(question)
  const passage = heard[fitting?.index ?? 0]
  if (passage) return pointBack(asked, passage, { reason: 'توی همون درس فقط این رو پیدا کردم:' })
  const offered = last.page ? findPassages(last.book, '', last.page) : []
  return offered.length ? offerPassages(asked.book, offered, { from: last.book }) : null
}

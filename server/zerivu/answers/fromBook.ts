import { answers, type FoundPassage, namesOf, simplyOf, sure } from '../../library/bookSearch'
import { asksWhatIs, wordMeant } from '../../library/glossary'
import { sentencesOf } from '../../library/pageTexts'
import { searchTerms } from '../../library/searchTerms'
import { firstAnswer } from '../firstAnswer'
import { answerGenerally, defineWord, tellDifference } from './definitions'
import { solveExercises } from './exercises'
import { explainPage, goOn } from './goOn'
import { listPoints } from './lessonAnswers'
import type { Asked } from './meaning'
import { askWhich, explainFigure, findNothing, offerClosest, offerFound, offerSum, pointBack, searchOn } from './offers'
import { findPassages, isChosenPlace, isOffered, isTold } from './places'
import { partOf, quoteBook } from './quoteBook'
import type { TutorAnswer } from './tutorAnswer'

/** Where an answer is looked for. The first that has one gives it. */
const sources = [
  // The place that the question is about
  ...[explainFigure, goOn, listPoints, solveExercises, explainPage, askWhich],
  // The chosen book with its glossary, and what no book needs to tell
  ...[tellDifference, quoteChosenBook, defineWord, offerNamed, answerGenerally],
  // What comes close, or stands in another book, is only offered
  ...[offerSum, offerClosest, searchOn, findNothing],
]

/** Answers with the words of the book and their pages. Where the tutor is unsure, it offers what it has found. */
export function answerFromBook(asked: Asked): TutorAnswer {
  const { book, question, context, last } = asked
  // A further question is mostly about the last lesson, even if its few words would fit others better. Who asks what a word of
  // the glossary means may have begun with something else.
  const isTerm = asksWhatIs(question) && wordMeant(book, question)
  const isNear = last?.book === book && last.context.chapterId && !isTerm ? isChosenPlace(last.context) : () => true
  const found = findPassages(book, question, context)
    .map(passage => ({ ...passage, score: passage.score * (isNear(passage.place) ? 1 : 0.6) }))
    .toSorted((a, b) => b.score - a.score)
  if (isOffered(question) && found.length) return tell(asked, found)
  return firstAnswer(sources, asked, found)!
}

/** What was paid for isn't sold again, nor is the book's text after the simple words that explained its page. */
function tell(asked: Asked, found: readonly FoundPassage[]): TutorAnswer {
  const [best] = found as [FoundPassage]
  const explained = `**${best.heading}**\n\n${sentencesOf(simplyOf(best))[0]}`
  const isPaid = isTold(best, asked.told) || asked.told.includes(explained)
  return isPaid ? pointBack(asked, best) : quoteBook(asked, partOf(asked, found))
}

/** The first passage that surely answers is quoted. */
function quoteChosenBook(asked: Asked, found: readonly FoundPassage[]): TutorAnswer | null {
  const { wish, question, subject, context } = asked
  const isMarked = context.quote || context.figureId
  const best = found.find(passage => passage.score >= sure && (isMarked || answers(passage, question)))
  // Who asks for a difference is not helped by one of the two.
  const hasBoth = (name: string) => subject.every(term => searchTerms(name).includes(term))
  return best && (wish !== 'difference' || namesOf(best).some(hasBoth)) ? tell(asked, [best, ...found]) : null
}

/** Who says just a name, such as «شیب خط», means what it names. */
function offerNamed(asked: Asked, found: readonly FoundPassage[]) {
  const said = searchTerms(asked.question).join()
  const isSaid = (found: FoundPassage) => namesOf(found).some(name => searchTerms(name).join() === said)
  return offerFound(asked, found.filter(isSaid))
}

import { type Passage, simplyOf } from '../../library/bookSearch'
import { type BookPlace, blocksOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { subjectOf } from '../../library/subject'
import { lastAnswer, textOf } from '../chatRequest'
import { giveWorkedExample } from './exercises'
import type { Asked } from './meaning'
import { isHeard, offerMore, offerPassages, pointBack, suggest } from './offers'
import { findPassages, isChosenPlace, isTold } from './places'
import { quoteBook } from './quoteBook'
import { heartOf, shorten, sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

const nothingMore = 'از این بیشتر چیزی ندارم که بگم.'
const wantsLess = /کوتاه|خلاص|طولانی|زیاد|نصف|جمع|اصل|جمله|خط|نکت/
const formulaLine = /^\$.*=/m

/**
 * Goes on with the last answer, for a question that names nothing, such as «چرا؟» or «مثال بزن». Only who wants more gets,
 * and pays for, something new. Everything else says what was told or offered in other words, beginning with those that help most.
 */
export function goOn(asked: Asked): TutorAnswer | null {
  const { goesOn, book, question, wish, context, told, topic, last, request } = asked
  if (!goesOn) return null
  // «چرا پسرا بیشتر» wants no further lesson.
  const wantsMore = wish === 'more' && !subjectOf(question).length
  const short = wantsMore || wish === 'example' ? '' : shorten(textOf(lastAnswer(request)!))
  const lesson = findPassages(book, '', context)
  const [first] = lesson
  if (!first) {
    // The last answer came from no book, but the book may touch on its subject.
    const found = findPassages(book, topic, {})
    return found.length ? offerPassages(book, found, nothingMore) : { text: short || nothingMore, free: true }
  }
  const heard = lesson.findLastIndex(passage => isHeard(passage, told))
  const more = [...lesson.slice(heard + 1), ...lesson].find(passage => !isTold(passage, told))
  const onTopic = subjectOf(topic).length ? findPassages(book, topic, context) : []
  if (wantsMore) {
    // «ادامه بده» reads on, and «بیشتر بگو» stays with the subject.
    const next = /ادام|بعد/.test(question) ? more : onTopic.find(passage => !isTold(passage, told))
    return next ? quoteBook(asked, [next]) : offerMore(nothingMore, more, first)
  }

  const isMeant = (passage: Passage) => passage.place.page === last?.page?.page && isHeard(passage, told)
  const meant = onTopic.find(passage => isHeard(passage, told)) ?? onTopic[0] ?? lesson.find(isMeant) ?? first
  if (wish === 'formula') {
    const known = [meant, ...lesson].find(({ text }) => formulaLine.test(text))
    const quote = known?.text.slice(known.text.search(formulaLine))
    if (known && quote) return pointBack(asked, known, { quote, reason: 'فرمولش اینه:' })
    return offerMore('فرمولی براش توی این درس پیدا نکردم.', more, first)
  }

  const isExample = wish === 'example'
  // What was said already is left out, unless it is said in fewer words.
  const ways = [
    wantsLess.test(question) ? short : '',
    simplyOf(meant),
    // Who was only offered a passage hasn't heard its own words.
    isExample || isTold(meant, told) ? '' : heartOf(meant.text, `${topic} ${question}`),
    short,
    ...[...onTopic, ...lesson].map(simplyOf),
  ]
  const text = ways.find(text => text && (text === short || !told.includes(text)))
  const from = [meant, ...lesson].find(passage => simplyOf(passage) === text) ?? meant
  if (text) return { ...offerMore(text, more, first), before: [sourcesPart([from])] }
  const worked = isExample && request.cards.includes('steps') && giveWorkedExample(asked)
  return worked || offerMore('چیز تازه‌ای ازش توی کتابت پیدا نکردم.', more, first)
}

/** The open page is before the student's eyes, so its own words would help nobody. */
export function explainPage({ book, subject, question, context, request }: Asked): TutorAnswer | null {
  const { page, resourceId } = request.context
  if (context.quote || context.figureId || subject.length) return null
  const here = findPassages(book, '', context)
  const isOpen = isChosenPlace({ page, resourceId })
  if (!here.some(({ place }) => isOpen(place))) return offerTerms(book, isOpen)
  // The example comes last.
  const inWords = (text: string) => (wantsLess.test(question) ? text.split(' مثلاً')[0] : text)
  const parts = here.map(passage => `**${passage.heading}**\n\n${inWords(simplyOf(passage) || passage.text)}`)
  return { text: [...new Set(parts)].join('\n\n'), before: [sourcesPart(here)] }
}

/** A page of the glossary is explained word by word. */
function offerTerms(book: SampleBook, isOpen: (place: BookPlace) => boolean): TutorAnswer | null {
  const terms = blocksOf(book).flatMap(block => (block.kind === 'term' && isOpen(block.place) ? [block.title] : []))
  if (!terms.length) return null
  const questions = terms.slice(0, 3).map(term => `«${term}» یعنی چی؟`)
  return { text: 'اینجا واژه‌نامهٔ کتابته. معنی کدوم واژه رو بگم؟', after: [suggest(questions)], free: true }
}

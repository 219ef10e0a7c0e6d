import { type Passage, simplyOf } from '../../library/bookSearch'
import { numberOf, subjectOf } from '../../library/subject'
import type { Asked } from './conversation'
import { definitionsOf } from './differences'
import { findPassages, isTold } from './findPassages'
import { offerMore, offerPassages, pointBack } from './offers'
import { quoteBook } from './quoteBook'
import { sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

const workedExample = /\d.*؟$/m

/** What a further question may want of the lesson, and how its text looks. */
const furtherWishes: [wish: RegExp, look: RegExp][] = [
  [/فرمول/, /^\$.*=/m],
  [/مثال|عددی/, /(^|\s)(مثل|مثلاً|مانند)\s|\d.*؟$/m],
]

/** Goes on with the last lesson, for a question that names nothing, such as «چرا؟» or «مثال بزن». */
export function goOn(asked: Asked): TutorAnswer {
  const { book, question, context, told, topic } = asked
  const nothingMore = 'از این بیشتر چیزی ندارم که بگم.'
  const lesson = findPassages(book, '', context)
  const [first] = lesson
  if (!first) {
    // The last answer came from no book, but the book may touch on its subject.
    const found = findPassages(book, topic, {})
    return found.length ? offerPassages(book, found, { reason: nothingMore }) : { text: nothingMore, free: true }
  }
  const next = lesson.findLastIndex(passage => isTold(passage, told)) + 1
  const left = [...lesson.slice(next), ...lesson.slice(0, next)].filter(passage => !isTold(passage, told))
  const onTopic = findPassages(book, topic, {})
  const meant = onTopic.find(passage => isTold(passage, told)) ?? onTopic[0] ?? first
  const isNewExample = /مثال(?!.*(عدد|حل))/.test(question) && !told.includes(simplyOf(meant))
  if (isNewExample || /ساد[هت]|نفهم|متوجه|گیج|خودمونی|سخت|یعنی/.test(question)) return simplify(asked, left[0], meant)
  // Anything but a wish for more asks for what the topic's other passages may have, but none surely has.
  const more = onTopic.find(passage => !isTold(passage, told)) ?? left[0]
  if (!/ادامه|بعد|بیشتر|دیگه|بازم|مثال|فرمول|خلاصه|توضیح|بگو|بده/.test(question)) return offerMore('', more, first)
  const look = furtherWishes.find(([wish]) => wish.test(question))?.[1]
  const fitting = left.find(({ text }) => !look || look.test(text))
  if (fitting) return quoteBook(asked, book, [fitting])
  const known = look && lesson.find(({ text }) => look.test(text))
  if (/مثال/.test(question) && !(known && workedExample.test(known.text))) {
    return offerMore('مثال دیگه‌ای ازش توی کتابت پیدا نکردم.', more, first)
  }
  if (!look || !known) return offerMore(nothingMore, left[0], first)
  const lines = known.text.split('\n')
  return pointBack(asked, known, { quote: lines.slice(lines.findIndex(line => look.test(line))).join('\n') })
}

/** Says the same in simple words, which cost nothing. The glossary may have others. */
function simplify({ book, topic, told }: Asked, more: Passage | undefined, meant: Passage): TutorAnswer {
  const simply = simplyOf(meant)
  if (simply && !told.includes(simply)) return { ...offerMore(simply, more, meant), before: [sourcesPart([meant])] }
  const [term] = definitionsOf(book, topic, told)
  if (!term) return offerMore('از این ساده‌تر بلد نیستم.', more, meant)
  return { ...offerMore(`**${term.title}** یعنی ${term.text}`, more, meant), before: [sourcesPart([meant, term])] }
}

/** The open page is before the student's eyes, so its own words would help nobody. */
export function explainPage({ book, question, context }: Asked): TutorAnswer | null {
  const { page, quote, figureId, chapterId, goftarId } = context
  const isOther = quote || figureId || chapterId || goftarId || numberOf('صفح[هۀ]ٔ?', question)
  const isWanted = /خلاصه|توضیح|نکته|نکات|مهم|فهم|ساد[هت]/.test(question) && !subjectOf(question).length
  const here = page === undefined || isOther || !isWanted ? [] : findPassages(book, '', context)
  if (!here.length) return null
  const parts = here.map(passage => `**${passage.heading}**\n\n${simplyOf(passage) || passage.text}`)
  const terms = definitionsOf(book, here.map(({ text }) => text).join(' '), '').slice(0, 3)
  const words = terms.map(({ title, text }) => `- **${title}** یعنی ${text}`)
  return { text: [...new Set(parts), words.join('\n')].join('\n\n').trim(), before: [sourcesPart([...here, ...terms])] }
}

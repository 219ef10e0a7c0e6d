import { explanationIn } from './bookSearch'
import { searchGeneral } from './generalSearch'
import { type BookPlace, blocksOf } from './pageTexts'
import { plainWords } from './plainWords'
import type { SampleBook } from './sampleBooks'
import { searchTerms } from './searchTerms'
import { subjectOf } from './subject'

/** Who asks what something is, or only names it, wants its definition. Who asks why, where or how much wants more than that. */
export const asksWhatIs = (question: string) =>
  /^(?!.*(چرا|چطور|چجور|چگونه|چند|چقد|کجا)).*((?<!\p{L})(یعنی|ینی|تعریف|معنی|توضیح|درباره|راجب|(چی|چین|کی)(ه|ست)?( (هست|بود|میشه|اص\p{L}+|دیگه))*$|بگو$)|^\S+( \S+)?$)/u.test(
    plainWords(question),
  )

/** Says what a word of the glossary means. */
export const define = ({ title, text }: { title: string; text: string }) => `**${title}** یعنی ${text}`

/** What the glossary says about the subject's words. */
export function definitionsOf(book: SampleBook, question: string) {
  const subject = subjectOf(question)
  const isMeant = (words: readonly string[]) => words.length > 0 && words.every(word => subject.includes(word))
  return blocksOf(book).flatMap(block => (block.kind === 'term' && isMeant(subjectOf(block.title)) ? [block] : []))
}

/** The glossary's word if the question is about that alone. */
export const wordMeant = (book: SampleBook, question: string) =>
  definitionsOf(book, question).find(({ title }) => {
    const known = subjectOf(`کاربرد ${title}`)
    return subjectOf(question).every(word => known.includes(word))
  })

/** The point at the end of a chapter about one side of a difference. It begins with that. */
const pointAbout = (book: SampleBook, side: string, sides: readonly string[]) =>
  blocksOf(book).find(({ kind, text }) => {
    const start = kind === 'point' ? searchTerms(text).slice(0, 2) : []
    return sides.flatMap(subjectOf).includes(start[0] ?? '') && subjectOf(side).every(word => start.includes(word))
  })

/** What is known about one side of a difference, beginning with the shortest. */
export function explainSide(
  book: SampleBook,
  side: string,
  sides: readonly string[],
): { text: string; place?: BookPlace } | undefined {
  const term = wordMeant(book, side)
  if (term) return { ...term, text: define(term) }
  // In «مقاومت سری با موازی» the first word belongs to both, and in «موازی و متوالی تو مدار» the last.
  const [before = '', after = ''] = sides.map((text, index) => text.trim().replace(index ? /^\S+/ : /\S+$/, ''))
  const whole = side === sides[0] ? side + after : before + side
  return pointAbout(book, side, sides) ?? explanationIn(book, whole) ?? explanationIn(book, side) ?? searchGeneral(side)
}

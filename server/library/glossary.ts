import { blocksOf } from './pageTexts'
import { plainWords } from './plainWords'
import type { SampleBook } from './sampleBooks'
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

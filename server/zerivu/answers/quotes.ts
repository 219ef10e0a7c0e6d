import { createSearch } from '../../library/bookSearch'
import { type BookPlace, sentencesOf } from '../../library/pageTexts'
import { isManner } from '../teachers'
import type { AnswerPart } from './tutorAnswer'

type Placed = { place?: BookPlace }

export function sourcesPart(passages: readonly Placed[], more: object = {}): AnswerPart {
  const items = pagesOf(passages).map(({ resourceId, title, page, filePage }) => ({
    id: `${resourceId}:${filePage}`,
    kind: 'book',
    title,
    page,
    filePage,
    resourceId,
  }))
  return { kind: 'sources', data: { items, ...more } }
}

export const pageKey = ({ resourceId, filePage }: BookPlace) => `${resourceId}:${filePage}`

export const pagesOf = (passages: readonly Placed[]) => [
  ...new Map(passages.flatMap(({ place }) => (place ? [[pageKey(place), place]] : []))).values(),
]

/** The sentence that fits the question best, with those beside it. */
export function heartOf(text: string, question: string) {
  const sentences = sentencesOf(text)
  const [fitting] = createSearch(sentences.map(text => ({ text })))(question)
  const start = Math.max(0, Math.min((fitting?.index ?? 0) - 1, sentences.length - 3))
  return sentences.slice(start, start + 3).join(' ')
}

/** The same in fewer words: how the first half of the paragraphs begin. Returns nothing if that is no shorter. */
export function shorten(answer: string): string {
  const paragraphs = answer.split('\n').filter(line => /^(> |- )?[\p{L}«].*[^:]$/u.test(line) && !isManner(line))
  const firsts = paragraphs.map(line => sentencesOf(line.replace(/^> /, ''))[0])
  const short = firsts.slice(0, Math.ceil(firsts.length / 2)).join('\n\n')
  return short.length < 0.7 * answer.length ? short : ''
}

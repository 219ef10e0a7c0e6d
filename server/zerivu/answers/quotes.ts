import { createSearch } from '../../library/bookSearch'
import { type BookPlace, sentencesOf } from '../../library/pageTexts'
import type { AnswerPart } from './tutorAnswer'

type Placed = { place: BookPlace }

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
  ...new Map(passages.map(({ place }) => [pageKey(place), place])).values(),
]

/** These words point to the sentence before. */
const pointsBack = /(^|\s)(این|آن|همین|پس|او) /

/** The sentence that fits the question best, with those beside it and with what they point to. */
export function heartOf(text: string, question: string) {
  const sentences = sentencesOf(text)
  const [fitting] = createSearch(sentences.map(text => ({ text })))(question)
  let start = Math.max(0, Math.min((fitting?.index ?? 0) - 1, sentences.length - 3))
  const end = start + 3
  while (start > 0 && pointsBack.test(sentences[start]!)) start -= 1
  return sentences.slice(start, end).join(' ')
}

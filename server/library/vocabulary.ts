import { generalKnowledge } from './generalKnowledge'
import { blocksOf, explanationOf } from './pageTexts'
import { sampleBooks } from './sampleBooks'
import { searchTerms } from './searchTerms'
import { subjectIndex } from './subjectIndex'

let uses: Map<string, number> | undefined
let texts: string[] = []

/** Counts in how many paragraphs of all books each term stands. */
function countUses() {
  const told = sampleBooks.flatMap(blocksOf).map(block => {
    const { topic } = block.place
    if (block.kind === 'term') return `${block.title} ${block.text}`
    return block.kind === 'heading' ? block.text : explanationOf(block) && `${topic} ${explanationOf(block)}`
  })
  texts = [
    ...told,
    ...[...subjectIndex.values()].flatMap(({ names }) => names),
    ...generalKnowledge.map(({ names, text }) => `${names} ${text}`),
  ].filter(Boolean)
  const result = new Map<string, number>()
  for (const term of texts.flatMap(text => [...new Set(searchTerms(text))]))
    result.set(term, (result.get(term) ?? 0) + 1)
  return result
}

const usesOf = (term: string) => (uses ??= countUses()).get(term)

export const isKnown = (term: string) => usesOf(term) !== undefined

/** Whether two words are the same but for one letter, which is wrong, missing or too much, or for two that have changed places. */
export function isNear(a: string, b: string) {
  const shorter = Math.min(a.length, b.length)
  let start = 0
  while (start < shorter && a[start] === b[start]) start++
  let end = 0
  while (end < shorter - start && a.at(-1 - end) === b.at(-1 - end)) end++
  const [one, other] = [a, b].map(word => word.slice(start, word.length - end)) as [string, string]
  return Math.max(one.length, other.length) <= 1 || (one.length === 2 && one === [...other].toReversed().join(''))
}

/** How much a term says about the subject: the rarer, the more. One that no text has may be a spoken word for anything. */
export const weightOf = (term: string) => Math.log(1 + texts.length / (usesOf(term) ?? texts.length / 420))

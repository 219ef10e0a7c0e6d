import { generalKnowledge } from './generalKnowledge'
import { blocksOf, explanationOf } from './pageTexts'
import { sampleBooks } from './sampleBooks'
import { compoundTerms, writtenForms } from './searchTerms'

let counts: Map<string, number> | undefined

/** In how many paragraphs each word stands. */
function countWords() {
  const blocks = sampleBooks.flatMap(blocksOf)
  const texts = blocks.map(block =>
    [block.place.topic, block.kind === 'term' ? `${block.title} ${block.text}` : explanationOf(block)].join(' '),
  )
  const result = new Map<string, number>()
  const general = generalKnowledge.map(({ title, text }) => `${title} ${text}`)
  for (const word of [...texts, ...general].flatMap(text => [...new Set(compoundTerms(text))])) {
    result.set(word, (result.get(word) ?? 0) + 1)
  }
  return result
}

const countOf = (word: string) => (counts ??= countWords()).get(word) ?? 0

export const isKnown = (word: string) => countOf(word) > 0
export const isCommon = (word: string) => countOf(word) > 10

/** How much a word says about the subject: the rarer, the more. One that no text has may be just a spoken one. */
export const weightOf = (word: string) => (isKnown(word) ? Math.log(2000 / countOf(word)) : 5.5)

/** Tells whether a letter of a longer word is wrong, missing or too many. */
function isMisspelt(word: string, other: string) {
  if (Math.max(word.length, other.length) < 6) return false
  let at = 0
  while (at < word.length && word[at] === other[at]) at += 1
  const [rest, otherRest] = [word.slice(at), other.slice(at)]
  return rest.slice(1) === otherRest.slice(1) || rest.slice(1) === otherRest || rest === otherRest.slice(1)
}

/** The word as the books write it. Without a likely one it stays as it is. */
export const spell = (word: string) =>
  writtenForms(word).find(isKnown) ??
  [...(counts ??= countWords()).keys()].find(known => isMisspelt(word, known)) ??
  word

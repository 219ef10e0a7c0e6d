import { generalKnowledge } from './generalKnowledge'
import { blocksOf, explanationOf } from './pageTexts'
import { sampleBooks } from './sampleBooks'
import { compoundTerms, writtenForms } from './searchTerms'

interface Use {
  /** In how many paragraphs of all books the word stands. */
  total: number
  /** True if some lesson is about it, because it has the word in its title or in several paragraphs. */
  isTaught: boolean
}

let uses: Map<string, Use> | undefined

function countUses() {
  const lessons = new Map<string, { title: string; texts: string[] }>()
  for (const block of sampleBooks.flatMap(blocksOf)) {
    const { topic, resourceId } = block.place
    const text = block.kind === 'term' ? `${block.title} ${block.text}` : explanationOf(block)
    const lesson = lessons.get(`${resourceId} ${topic}`) ?? { title: topic, texts: [] }
    if (text) lesson.texts.push(text)
    lessons.set(`${resourceId} ${topic}`, lesson)
  }
  const general = generalKnowledge.map(({ names, text }) => ({ title: names, texts: [text] }))
  const result = new Map<string, Use>()
  for (const { title, texts } of [...lessons.values(), ...general]) {
    const titleWords = compoundTerms(title)
    const words = [title, ...texts].flatMap(text => [...new Set(compoundTerms(text))])
    for (const word of new Set(words)) {
      const count = words.filter(other => other === word).length
      const { total, isTaught } = result.get(word) ?? { total: 0, isTaught: false }
      result.set(word, { total: total + count, isTaught: isTaught || count > 2 || titleWords.includes(word) })
    }
  }
  return result
}

const findUse = (word: string) => (uses ??= countUses()).get(word)

export const isKnown = (word: string) => findUse(word) !== undefined
export const isTaught = (word: string) => findUse(word)?.isTaught ?? false

/**
 * How much a word says about the subject: the rarer, the more. Words that no lesson is about, such as «همیشه», say little. One
 * that no text has may be a spoken one or the name of something else.
 */
export function weightOf(word: string) {
  const { total = 8, isTaught = true } = findUse(word) ?? {}
  return Math.log(2000 / total) / (isTaught ? 1 : 2)
}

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
  writtenForms(word).find(isKnown) ?? [...(uses ??= countUses()).keys()].find(known => isMisspelt(word, known)) ?? word

import { generalKnowledge } from './generalKnowledge'
import { searchTerms } from './searchTerms'
import { subjectOf } from './subject'

const entries = generalKnowledge.map(({ title, names, text }) => ({
  title,
  text,
  names: names
    .split(/،| و /)
    .map(subjectOf)
    .filter(({ length }) => length),
  words: new Set(searchTerms(`${names} ${text} ${/\$|تقسیم بر|ضربدر/.test(text) ? 'فرمول' : ''}`)),
}))

/** Finds what can be told without a book: the explanation whose name is in the subject and that has all other words too. */
export function searchGeneral(question: string) {
  const subject = subjectOf(question)
  if (!subject.length) return undefined
  const isNamed = (name: readonly string[]) => name.every(word => subject.includes(word))
  return entries.find(({ names, words }) => names.some(isNamed) && subject.every(word => words.has(word)))
}

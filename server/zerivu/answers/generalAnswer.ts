import { generalKnowledge } from '../../library/generalKnowledge'
import { searchTerms } from '../../library/searchTerms'
import { subjectOf } from '../../library/subject'
import type { TutorAnswer } from './tutorAnswer'

const entries = generalKnowledge.map(({ title, names, text }) => ({
  title,
  text,
  names: names
    .split(/،| و /)
    .map(subjectOf)
    .filter(({ length }) => length),
  words: new Set(searchTerms(`${names} ${text}`)),
}))

/** Answers without a book, and says so. An explanation must have the whole subject, and the subject one of its names. */
export function recall(question: string, told = ''): TutorAnswer | null {
  const subject = subjectOf(question)
  if (!subject.length) return null
  const found = entries.find(
    ({ text, names, words }) =>
      !told.includes(text) &&
      subject.every(word => words.has(word)) &&
      names.some(name => name.every(word => subject.includes(word))),
  )
  if (!found) return null
  return {
    text: `**${found.title}**\n\n${found.text}`,
    before: [{ kind: 'sources', data: { items: [], grounding: 'general' } }],
  }
}

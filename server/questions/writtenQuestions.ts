// The questions of a book stand in bank/<slug>.txt, one on each line:
//
//     * choice | right | wrong | wrong | wrong      + true statement      - false statement
//     _ text with [blanks] | spare word | spare word
//     = matching | left : right | left : right      > ordering | first | second | third
//     ? essay | point of the rubric | point         $ problem | answer | step | step
//
// Each line ends in `@` and a few words of the book. They find the question's page, however the book is laid out, and the
// sentence that holds them is its explanation, unless `// an explanation` follows. Lines with `#` are comments.
//
// A line `: term | term | term | term` asks for each of these terms by its meaning in the book. The others are the wrong
// answers, so they should be of one subject.

import { existsSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { type BookBlock, blocksOf, findQuote, sentencesOf } from '../library/pageTexts'
import type { SampleBook } from '../library/sampleBooks'
import { choiceQuestion, mixed, problemQuestion, type Question, type QuestionBody } from './question'

/** Mixes the items, but never leaves them as they are, which would give the answer away. */
function disordered(items: string[], prompt: string) {
  const result = mixed(items, prompt)
  return result.every((item, index) => item === items[index]) ? result.reverse() : result
}

function bodyOf(sign: string, prompt: string, parts: string[]): QuestionBody {
  const [first = '', ...rest] = parts
  switch (sign) {
    case '*':
      return choiceQuestion(prompt, first, rest)
    case '+':
    case '-':
      return { type: 'true_false', prompt, payload: {}, correctAnswer: { value: sign === '+' } }
    case '_': {
      const pieces = prompt.split(/[[\]]/)
      const blanks = pieces.filter((_, index) => index % 2)
      const segments = pieces.map((piece, index) => (index % 2 ? null : piece)).filter(piece => piece !== '')
      const payload = { segments, bank: mixed([...blanks, ...parts], prompt) }
      return { type: 'fill_blank', prompt: 'جاهای خالی را پر کن.', payload, correctAnswer: { blanks } }
    }
    case '=': {
      const sideOf = (side: number) => parts.map(pair => pair.split(' : ')[side] ?? '')
      const right = disordered(sideOf(1), prompt)
      const pairs = sideOf(1).map((partner, index): [number, number] => [index, right.indexOf(partner)])
      return { type: 'matching', prompt, payload: { left: sideOf(0), right }, correctAnswer: { pairs } }
    }
    case '>': {
      const items = disordered(parts, prompt)
      const order = parts.map(item => items.indexOf(item))
      return { type: 'ordering', prompt, payload: { items }, correctAnswer: { order } }
    }
    case '?':
      return { type: 'essay', prompt, payload: {}, correctAnswer: { rubric: parts } }
    case '$':
      return problemQuestion(prompt, first, rest)
    default:
      throw new Error(`No question begins with ${sign}: ${prompt}`)
  }
}

/** A sentence that begins so leans on the one before it. */
const leansBack = /^(این|آن|همین|همهٔ این|برای همین|به این|پس|با این|یا|اگر آن) /

/** The book's own words on the matter. A question with several parts gets the whole paragraph. */
function explain({ text }: BookBlock, quote: string, { type }: QuestionBody) {
  if (type === 'matching' || type === 'ordering' || type === 'essay') return text
  const sentences = sentencesOf(text)
  const at = sentences.findIndex(sentence => sentence.includes(quote))
  return sentences.slice(at > 0 && leansBack.test(sentences[at]!) ? at - 1 : at, at + 1).join(' ')
}

function termQuestions(book: SampleBook, titles: string[]): Question[] {
  const terms = blocksOf(book).filter(block => block.kind === 'term')
  return terms
    .filter(({ title }) => titles.includes(title))
    .map(({ title, text, place }) => {
      const wrong = mixed(titles, title).filter(other => other !== title)
      return {
        ...choiceQuestion(`این معنی کدام واژه است؟\n${text}`, title, wrong.slice(0, 3)),
        explanation: `${title}: ${text}`,
        place,
      }
    })
}

export function writtenQuestions(book: SampleBook): Question[] {
  const file = path.join(import.meta.dirname, 'bank', `${book.slug}.txt`)
  if (!existsSync(file)) return []
  const lines = readFileSync(file, 'utf8').split('\n')
  return lines
    .filter(line => line && !line.startsWith('#'))
    .flatMap(line => {
      if (line.startsWith(':')) return termQuestions(book, line.slice(2).split(' | '))
      const [question = '', quote = '', explanation] = line.slice(2).split(/ @ | \/\/ /)
      const [prompt = '', ...parts] = question.split(' | ')
      const body = bodyOf(line.charAt(0), prompt, parts)
      const block = findQuote(book, quote)
      return { ...body, explanation: explanation ?? explain(block, quote, body), place: block.place }
    })
}

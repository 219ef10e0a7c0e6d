import { type BookBlock, blocksOf, sentencesOf } from '../library/pageTexts'
import type { SampleBook } from '../library/sampleBooks'
import { searchTerms } from '../library/searchTerms'
import { choiceQuestion, mixed, problemQuestion, type Question } from './question'

/** Three of the candidates that differ from each other and from the right answer, or fewer when there are not enough. */
const wrongAnswers = (candidates: string[], right: string) =>
  mixed([...new Set(candidates)], right)
    .filter(candidate => candidate !== right)
    .slice(0, 3)

/** Most drills become choices among the answers of their lesson. Every third one is answered by typing. */
function fromDrills(blocks: BookBlock[]): Question[] {
  const drills = blocks.filter(block => block.kind === 'drill')
  return drills.map(({ text, answer, working, place }, index) => {
    const answers = drills.filter(other => other.place.lessonId === place.lessonId).map(other => other.answer)
    const wrong = wrongAnswers(answers, answer)
    const isTyped = index % 3 === 2 || wrong.length < 3
    const body = isTyped ? problemQuestion(text, answer, [working]) : choiceQuestion(text, answer, wrong)
    return { ...body, explanation: working, place }
  })
}

function fromTerms(blocks: BookBlock[]): Question[] {
  const terms = blocks.filter(block => block.kind === 'term')
  const titles = terms.map(({ title }) => title)
  return terms.map(({ title, text, place }) => ({
    ...choiceQuestion(`این معنی کدام واژه است؟\n${text}`, title, wrongAnswers(titles, title)),
    explanation: `${title}: ${text}`,
    place,
  }))
}

/** Knowing where these stand says nothing about the lesson. */
const fillers = /^(دوباره|دیگر|همین|همان|جایی|تقریباً|معمولاً|بسیاری|بیشتر|همیشه)/

const wordsOf = (sentence: string): string[] => sentence.match(/[\p{L}\p{M}\u200c]+/gu) ?? []

/** The longest word that stands once in the sentence. Verbs end clauses and are easy to guess, so they are passed over. */
function keyWordOf(sentence: string) {
  const fits = (word: string) =>
    word.length > 3 &&
    !fillers.test(word) &&
    searchTerms(word).length > 0 &&
    sentence.split(word).length === 2 &&
    sentence.includes(`${word} `) &&
    !/^(بر|در|باز)?ن?می\u200c|(\u200cاند|ند)$/.test(word) &&
    !/^ (و|تا) /.test(sentence.split(word)[1] ?? '')
  return wordsOf(sentence)
    .filter(fits)
    .sort((a, b) => b.length - a.length)[0]
}

/** A sentence loses its key word, which is offered among those of other paragraphs. */
function fromSentences(blocks: BookBlock[]): Question[] {
  const sentences = blocks
    .filter(({ kind }) => kind === 'text')
    .flatMap(block => sentencesOf(block.text).map(sentence => ({ block, sentence, word: keyWordOf(sentence) ?? '' })))
    .filter(({ sentence, word }) => word && wordsOf(sentence).length >= 6 && !sentence.includes('$'))
  return sentences.map(({ block, sentence, word }) => {
    const others = sentences.map(other => other.word).filter(other => !block.text.includes(other))
    const prompt = `در درس «${block.place.topic}» کدام واژه در جای خالی آمده است؟\n${sentence.replace(word, '……')}`
    return { ...choiceQuestion(prompt, word, wrongAnswers(others, word)), explanation: block.text, place: block.place }
  })
}

/** Questions for a book that has none written, made of its own drills, terms and sentences. */
export function madeQuestions(book: SampleBook): Question[] {
  const blocks = blocksOf(book)
  return [...fromDrills(blocks), ...fromTerms(blocks), ...fromSentences(blocks)]
}

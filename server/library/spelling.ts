import { namesOf, passagesOf, simplyOf } from './bookSearch'
import type { SampleBook } from './sampleBooks'
import { termOf, wordsOf } from './searchTerms'
import { isForeign } from './subject'
import { isNear } from './vocabulary'

/** Letters that sound alike, or share a key, are the first to be taken for each other. */
const alike = ['سصث', 'زذضظژ', 'تط', 'قغ', 'هح', 'کگ'].map(letters => new RegExp(`[${letters}]`, 'g'))
const soundOf = (word: string) => alike.reduce((sound, letters, index) => sound.replace(letters, `${index}`), word)

const asking = wordsOf('چیه چیست چرا کجا یعنی چیکار چجوری چطوری کدوم')

const vocabularies = new Map<SampleBook, readonly string[]>()

/** The words of a book and their terms, beginning with the shortest. */
function vocabularyOf(book: SampleBook) {
  const texts = () => passagesOf(book).flatMap(passage => [...namesOf(passage), simplyOf(passage), passage.text])
  const words = vocabularies.get(book) ?? [...new Set(texts().flatMap(wordsOf))].toSorted((a, b) => a.length - b.length)
  vocabularies.set(book, words)
  return words
}

/** Few begin a word with a wrong letter, and short words are too much alike. */
function isMeant(known: string, typed: string) {
  const [one, other] = [known, typed].map(soundOf) as [string, string]
  return one === other || (other.length > 4 && one[0] === other[0] && isNear(one, other))
}

/** The word that was most likely meant by one that no text has. */
function wordMeant(book: SampleBook, typed: string) {
  const [word = ''] = wordsOf(typed)
  if (word.length < 3 || !isForeign(word)) return typed
  const words = vocabularyOf(book)
  return (
    asking.find(known => isNear(known, word)) ??
    words.find(known => isMeant(known, word)) ??
    words.find(known => isMeant(termOf(known), termOf(word))) ??
    typed
  )
}

/** A question with the words spelt as its book spells them. A guess that led to another book would mostly be wrong. */
export const speltAs = (book: SampleBook, question: string) =>
  question.replace(/[\p{L}\p{M}]+/gu, word => wordMeant(book, word))

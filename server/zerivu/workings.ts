import { writeInDigits } from '@/zerivu/cards/checker/numberWords'
import { latexToPlain } from '@/zerivu/cards/checker/plainMath'
import { unitTable } from '@/zerivu/cards/checker/units'
import { bringsNumbers, createSearch, namesOf, passagesOf, simplyOf } from '../library/bookSearch'
import { type BookBlock, type BookPlace, blocksOf, explanationOf, sentencesOf } from '../library/pageTexts'
import { plainWords } from '../library/plainWords'
import type { SampleBook } from '../library/sampleBooks'
import { searchTerms } from '../library/searchTerms'
import { solutionOf } from '../library/solutions'
import { isAspect, subjectOf } from '../library/subject'
import { weightOf } from '../library/vocabulary'
import { questionsOf } from '../questions/questionBank'
import { isSame } from './exerciseMeant'

/** The Persian name of a unit, since students write V and cm in words. Times have several. */
function unitName(written: string) {
  const { dim } = unitTable.get(written) ?? unitTable.get(written.toLowerCase()) ?? {}
  if (dim === 'T1') return written
  return [...unitTable].find(([name, unit]) => /^[آ-ی]/.test(name) && unit.dim === dim)?.[0] ?? written
}

const inWords = (text: string) =>
  latexToPlain(text)
    .replace(/(?<=\d ?)[a-zμΩآ-ی]+(?![\w(^])/gi, unit =>
      unitName(unit) === unit ? unit : ` ${unit} ${unitName(unit)} `,
    )
    .replaceAll('f^-1', ' وارون ')
    .replaceAll('log', 'لگاریتم مبنای')

/** The formulas of a text without their numbers: 3x^2 + 1 and 5x^2 + 4 are alike. */
function shapesIn(text: string) {
  const plain = latexToPlain(writeInDigits(text)).replace(/ ?([-+*/^]) ?|(?<=\d) (?=x)/g, '$1')
  const formulas = plain.match(/[\w^+*/-]*(\d[a-z]|[a-z]\^)[\w^+*/-]*/gi) ?? []
  return formulas.map(formula => formula.replace(/\d+/g, '1'))
}

/** Numbers that are hardly met by chance. */
const numbersIn = (text: string) => latexToPlain(text).match(/\d[\d.]+\d/g) ?? []

/** The solved exercise or example that is most like a question. Only on the open page it may be one that calculates nothing. */
function findLike(book: SampleBook, question: string, isHere: (place: BookPlace) => boolean) {
  const subject = subjectOf(inWords(question)).filter(term => !isAspect(term))
  const named = [...subject, ...shapesIn(question)]
  const asked = named.length ? named : numbersIn(question)
  const found = blocksOf(book).flatMap(block => {
    const solution = solutionOf(block) ?? (block.kind === 'experiment' ? block.text : '')
    const here = isHere(block.place)
    if (!solution || !(here || /\$[^$]*\d/.test(solution))) return []
    const words = searchTerms(inWords(`${block.text} ${solution} ${block.place.topic}`)).filter(
      term => !/\d/.test(term),
    )
    const terms = [...new Set([...words, ...shapesIn(block.text), ...(here ? numbersIn(solution) : [])])]
    const common = asked.filter(term => terms.some(isSame(term)))
    // A formula alone is enough only where nothing else is named.
    const isNamed = !subject.length || subject.includes(common[0]!)
    const isLike = isNamed && common.length >= Math.min(2, subject.length || 1)
    const weight = common.reduce((total, term) => total + weightOf(term), 0) / Math.sqrt(terms.length)
    return isLike ? [{ block, solution, here, score: weight * (here ? 1.5 : 1) }] : []
  })
  return found.toSorted((a, b) => b.score - a.score)[0]
}

/** The formula of its lesson that a sum needs, or else the rule by which a drill is worked. */
export function ruleFor(book: SampleBook, { place, kind, text }: BookBlock, question = text): string {
  const lesson = passagesOf(book).filter(passage => passage.place.lessonId === place.lessonId)
  const formulas = blocksOf(book)
    .filter(block => block.kind === 'formula' && block.place.lessonId === place.lessonId)
    .map(explanationOf)
  if (formulas.length) {
    const namesFor = (formula: string) => lesson.filter(({ text }) => text.includes(formula)).flatMap(namesOf)
    const [best] = createSearch(formulas.map(text => ({ text, names: namesFor(text) })))(inWords(question))
    return formulas[best?.index ?? 0]!
  }
  const [passage] = lesson
  if (kind !== 'drill' || !passage) return ''
  const written = sentencesOf(passage.text).filter(sentence => sentence.includes('$'))
  return written.join(' ') || simplyOf(passage).split(' مثلاً')[0]!
}

const asksHow = /چجور|چطور|چگونه|چرا|راه|مرحله|قدم|از کجا|توضیح/

/** An exercise with its solution. Most drills have only the result, so who asks how gets the rule too. */
export function solve(book: SampleBook, block: BookBlock, question: string) {
  const { kind, text } = block
  const solution = solutionOf(block) ?? questionsOf(book).find(({ prompt }) => prompt === text)?.explanation
  const rule = kind === 'drill' && asksHow.test(plainWords(question)) ? ruleFor(book, block) : ''
  return [`**${text}**`, rule, `> ${solution}`].filter(Boolean).join('\n\n')
}

/** What the formula of an example says in simple words. */
export function simplyFor(book: SampleBook, example: BookBlock) {
  const rule = ruleFor(book, example)
  const passage = passagesOf(book).find(({ text }) => rule && text.includes(rule))
  return passage ? simplyOf(passage) : ''
}

/**
 * Who asks about the example of the open page has read it. What helps is where the number comes from that she means, and why it is
 * calculated so.
 */
export function explainStep(book: SampleBook, example: BookBlock & { kind: 'example' }, question: string) {
  const numbersOf = (text: string): string[] => latexToPlain(text).match(/\d+(\.\d+)?/g) ?? []
  const lines = [...sentencesOf(example.text), ...example.steps]
  const meant = lines.filter(line => numbersOf(line).some(number => numbersOf(question).includes(number)))
  const quote = (meant.length ? meant : example.steps).map(line => `> ${line}`).join('\n>\n')
  return [quote, ruleFor(book, example), simplyFor(book, example)].filter(Boolean).join('\n\n')
}

/** What is said where the book works out nothing like it. */
export const noWay = (book: SampleBook) =>
  `عددهای خودت رو اینجا نمی‌تونم حساب کنم، و راهش رو هم توی «${book.label}» پیدا نکردم.`

/** How the book works out what is like a sum of the student's own. */
export function wayToWork(book: SampleBook, question: string, isHere: (place: BookPlace) => boolean) {
  const like = findLike(book, question, isHere)
  if (!like) return null
  const { block, solution, here } = like
  const rule = ruleFor(book, block, question)
  const title = block.kind === 'experiment' ? block.title : block.text
  // The example for another formula of the lesson would mislead.
  const example = rule === ruleFor(book, block) ? `**${title}**\n\n> ${solution}` : ''
  const hasOther = block.kind !== 'question' || bringsNumbers(question, `${block.text} ${solution}`)
  const isAsked = here && !(solution.includes('$') && hasOther)
  const begin = isAsked ? 'شاید این سؤال همین صفحه رو می‌گی:' : 'عددهای خودت رو اینجا نمی‌تونم حساب کنم، ولی راهش اینه:'
  return { text: [begin, isAsked ? '' : rule, example].filter(Boolean).join('\n\n'), place: block.place }
}

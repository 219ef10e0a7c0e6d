/*
 * Turns a sample book and its text into flows of HTML blocks, and lists beside them what each
 * marked block says. The chapters are built first, because building them fills `contents` and the
 * answer keys as a side effect; the terms and the page of keys follow, and the front matter is put
 * before them all. Drills and tests draw from one random source made from the book's id, so the
 * order in which blocks are built matters. The ids of the flows tie the table of contents to the
 * pages.
 */
import { toPersianDigits } from '@/core/format/persian'
import { createRandom } from '../../server/core/random'
import type { BlockContent, PageBlock } from '../../server/library/pageTexts'
import type { SampleBook } from '../../server/library/sampleBooks'
import type { Block, BookText, Chapter, Lesson } from './bookText'
import { coverArt, coverPage } from './covers'
import { drawExercises } from './exercises'
import { drawFigure } from './figures'
import { setFormulas } from './formulas'

/** What follows one another on as many pages as it takes, beginning on a new one. */
export interface Flow {
  /**
   * For the third chapter: `3.0` is the opener, `3.2` the second lesson and `3.review` the review.
   * The table of contents refers to these ids, so both have to be changed together.
   */
  id: string
  blocks: string[]
  /** A drawn page without margins. */
  bare?: boolean
  /** Stands at the head of its pages. */
  head?: string
  layout?: Lesson['layout']
}

const signs = ['الف', 'ب', 'ج', 'د']

/** The flow that a chapter begins with. */
export const chapterStart = ({ opening, lessons }: Chapter, index: number) =>
  `${index + 1}.${opening ? 0 : lessons.length ? 1 : 'review'}`

/**
 * The lesson is null in a chapter's review and for a term; the chapter is null for a term that
 * belongs to none.
 */
type Place = Pick<PageBlock, 'chapter' | 'lesson'>

/**
 * Tests and exercises are built in `bookPages` instead, since they need its random source and add
 * to its answer keys. Texts go in as they are, so they may hold markup, and formulas between
 * dollar signs are set by the caller.
 */
export function blockHtml(block: Exclude<Block, { kind: 'test' | 'exercises' }>, questionNumber: number): string {
  switch (block.kind) {
    case 'text':
      return `<p>${block.text}</p>`
    case 'heading':
      return `<h3>${block.text}</h3>`
    case 'point':
      return `<div class="point"><span>${block.text}</span></div>`
    case 'question':
      // The outer div makes the question and its lines one element. `mark` numbers only the first
      // tag of a block, so each block needs a single root.
      return `<div><div class="question"><b>${toPersianDigits(questionNumber)}</b><span>${block.text}</span></div><div class="lines"></div></div>`
    case 'note':
      return `<div class="note"><b>${block.name}</b>${block.text}</div>`
    case 'figure':
      return `<figure>${drawFigure(block.name)}<figcaption>${block.text}</figcaption></figure>`
    case 'formula':
      return `<div class="formula"><div class="equation">$${block.name}$</div>${block.text}</div>`
    case 'example': {
      const steps = block.steps.map(step => `<li>${step}</li>`).join('')
      return `<div class="note example"><b>با هم حل کنیم</b>${block.text}<ol>${steps}</ol></div>`
    }
    case 'experiment': {
      const head = block.columns.map(column => `<th>${column}</th>`).join('')
      const row = `<tr>${block.columns.map(() => '<td></td>').join('')}</tr>`
      return `<div class="experiment"><b>امتحان کن: ${block.name}</b><br>${block.text}<table><tr>${head}</tr>${row.repeat(4)}</table></div>`
    }
  }
}

/** What the server is told about a block. */
function contentOf(block: Exclude<Block, { kind: 'exercises' }>): BlockContent {
  // A test ends at the last line like a plain text, so its answers are not passed on.
  const { kind, text } = block
  if (kind === 'figure') return { kind, text, figure: block.name }
  if (kind === 'formula') return { kind, text, latex: block.name }
  if (kind === 'example') return { kind, text, steps: block.steps }
  if (kind === 'note' || kind === 'experiment') return { kind, title: block.name, text }
  return { kind, text }
}

/**
 * The pages of a book as blocks of HTML. Printed page 1 is where `firstFlow` begins. An element's `data-block` is its
 * index in `contents`, by which the press learns on which page each text came to stand.
 */
export function bookPages(book: SampleBook, text: BookText) {
  const random = createRandom(book.id)
  const keys: string[] = []
  const contents: (BlockContent & Place)[] = []
  // The HTML must begin with a tag. `push` returns the new length, so one less is the index of the
  // entry just added: the first `<p>` becomes `<p data-block="0">`.
  const mark = (html: string, content: BlockContent, place: Place) =>
    html.replace(/^<\w+/, `$& data-block="${contents.push({ ...content, ...place }) - 1}"`)

  function drillsHtml(kind: string, count: number, title: string, place: Place): string[] {
    const drills = drawExercises(kind, count, random)
    const numberOf = (index: number) => `${toPersianDigits(index + 1)})`
    // The science books write Latin digits in their formulas, and so do their drills.
    const set = (text: string) =>
      ['phys', 'science'].includes(book.subject) ? setFormulas(text) : toPersianDigits(setFormulas(text))
    // The answers go to the keys at the end of the book, numbered like the tasks.
    const answers = drills.map(({ answer }, index) => `<span class="answer">${numberOf(index)} ${set(answer)}</span>`)
    keys.push(`<b>${title}:</b> ${answers.join(' ')}`)
    const cells = drills.map(({ task, answer, working }, index) =>
      mark(
        `<div><b>${numberOf(index)}</b>${set(task.replace('= ?', '='))}</div>`,
        { kind: 'drill', text: task, answer, working },
        place,
      ),
    )
    // Two drills share a row only if every task is a single formula from end to end. One task with
    // words around its formula gives all of them full width.
    const perRow = drills.every(({ task }) => /^\$[^$]*\$$/.test(task)) ? 2 : 1
    // Only the first index of each row yields HTML. Five drills at two per row begin rows at 0, 2
    // and 4, and the last row holds one.
    const rows = cells.flatMap((_, at) =>
      at % perRow
        ? []
        : `<div class="sums${perRow === 1 ? ' wide' : ''}">${cells.slice(at, at + perRow).join('')}</div>`,
    )
    return ['<h3>تمرین</h3>', ...rows]
  }

  function blocksOf(blocks: Block[], title: string, place: Place): string[] {
    // Both counts belong to one call, so questions and tests are numbered from 1 again in each
    // lesson and each review.
    let questions = 0
    const tests: string[] = []
    const htmlOf = (block: Exclude<Block, { kind: 'exercises' }>): string => {
      if (block.kind === 'question') questions++
      if (block.kind !== 'test') return blockHtml(block, questions)
      // The source lists the right answer first. It is taken out and put back at a random place
      // among the others.
      const [right = '', ...answers] = block.answers
      answers.splice(random(0, answers.length), 0, right)
      // The sign is found by the answer's text, so the answers of a test must differ, and there
      // are signs for four. The push comes before the number is printed, so the first test is 1 in
      // the key and on the page.
      tests.push(`${toPersianDigits(tests.length + 1)} ${signs[answers.indexOf(right)]}`)
      const list = answers.map((answer, index) => `<li data-sign="${signs[index]}">${answer}</li>`).join('')
      return `<div class="test"><b>${toPersianDigits(tests.length)}.</b> ${block.text}<ol>${list}</ol></div>`
    }
    const html = blocks.flatMap(block =>
      block.kind === 'exercises'
        ? drillsHtml(block.name, block.count, title, place)
        : mark(setFormulas(htmlOf(block)), contentOf(block), place),
    )
    if (tests.length) keys.push(`<b>${title}:</b> ${tests.join('، ')}`)
    return html
  }

  const chapterFlows = (chapter: Chapter, index: number): Flow[] => {
    const id = `${index + 1}`
    const number = toPersianDigits(index + 1)
    const head = `فصل ${number}: ${chapter.title}`
    const lessons = chapter.lessons.flatMap(({ title, layout, blocks }, at): Flow[] => {
      // An empty lesson gets no pages but keeps its number: if the second is empty, the next is
      // still `3` in its id and its heading. `contentsOf` leaves out the same lessons.
      if (!blocks.length) return []
      // A chapter without an opener is announced by a band above its first lesson. The band is
      // joined to the heading below, so the two form one block.
      const band = at || chapter.opening ? '' : `<div class="band"><small>فصل ${number}</small>${chapter.title}</div>`
      const heading = `<h2 class="${layout ?? ''}"><small>گفتار ${toPersianDigits(at + 1)}</small>${title}</h2>`
      const body = blocksOf(blocks, title, { chapter: index + 1, lesson: at + 1 })
      return [{ id: `${id}.${at + 1}`, head, layout, blocks: [band + heading, ...body] }]
    })
    // Without any lesson pages, the review is all there is of the chapter and bears its title.
    const reviewTitle = `<h2>${lessons.length ? 'مرور فصل' : chapter.title}</h2>`
    const reviewBody = blocksOf(chapter.review, chapter.title, { chapter: index + 1, lesson: null })
    const review = reviewBody.length ? [{ id: `${id}.review`, head, blocks: [reviewTitle, ...reviewBody] }] : []
    const opener = `<div class="opener">${coverArt(book)}<div><small>فصل ${number}</small><h2>${chapter.title}</h2><p>${chapter.opening}</p></div></div>`
    return [...(chapter.opening ? [{ id: `${id}.0`, bare: true, blocks: [opener] }] : []), ...lessons, ...review]
  }

  // This has to run before `keys` is looked at below, since the keys are gathered while the
  // chapters are built.
  const body = text.chapters.flatMap(chapterFlows)
  // Sorts a copy, as `sort` would otherwise reorder the book's own list.
  const terms = [...text.terms]
    .sort((a, b) => a.term.localeCompare(b.term, 'fa'))
    .map(({ term, meaning, chapter }) => {
      const html = `<p class="term"><b>${term}:</b> ${meaning}</p>`
      return mark(html, { kind: 'term', title: term, text: meaning }, { chapter: chapter || null, lesson: null })
    })
  if (terms.length) body.push({ id: 'terms', head: 'واژه‌ها', blocks: ['<h2>واژه‌ها</h2>', ...terms] })
  if (keys.length) {
    body.push({
      id: 'keys',
      head: 'پاسخ‌ها',
      blocks: ['<h2>پاسخ‌ها</h2>', ...keys.map(key => `<p class="key">${key}</p>`)],
    })
  }

  const front: Flow[] = [{ id: 'cover', bare: true, blocks: [coverPage(book, text.subtitle)] }]
  if (text.foreword.length) {
    const paragraphs = text.foreword.map(paragraph => `<p>${paragraph}</p>`)
    front.push({
      id: 'title',
      blocks: [`<h2 style="margin-top:190px">${book.label}</h2>`, `<p>${book.description}</p>`],
    })
    front.push({ id: 'foreword', blocks: ['<h2>پیش از شروع</h2>', ...paragraphs] })
  }
  if (text.chapters.length) front.push({ id: 'contents', blocks: [`<h2>فهرست</h2>${contentsOf(text)}`] })
  // A book without chapters, terms or keys has no body, so its count begins at the cover.
  return { flows: [...front, ...body], firstFlow: body[0]?.id ?? 'cover', contents }
}

function contentsOf({ chapters }: BookText) {
  // The page number is left empty, because it isn't known before the flows are laid out; the id
  // says which flow's page belongs there.
  const line = (id: string, title: string, kind = '') =>
    `<div class="${kind}"><span>${title}</span><i></i><span data-page-of="${id}"></span></div>`
  return `<div class="contents">${chapters
    .map((chapter, index) => {
      const lessons = chapter.lessons.map(({ title, blocks }, at) =>
        blocks.length ? line(`${index + 1}.${at + 1}`, title) : '',
      )
      return (
        line(chapterStart(chapter, index), `فصل ${toPersianDigits(index + 1)}: ${chapter.title}`, 'chapter') +
        lessons.join('')
      )
    })
    .join('')}</div>`
}

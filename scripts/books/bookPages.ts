import type { SampleBook } from '../../server/library/sampleBooks'
import type { Block, BookText, Chapter } from './bookText'
import { coverArt, coverPage } from './covers'
import { createRandom, drawExercises } from './exercises'
import { drawFigure } from './figures'

/** What follows one another on as many pages as it takes, beginning on a new one. */
export interface Flow {
  id: string
  blocks: string[]
  /** A drawn page without margins. */
  bare?: boolean
  /** Stands at the head of its pages. */
  head?: string
}

export const toPersian = (value: string | number) =>
  String(value).replace(/\d/g, digit => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)] ?? digit)

const signs = ['الف', 'ب', 'ج', 'د']

/** The flow that a chapter begins with. */
export const chapterStart = ({ opening, lessons }: Chapter, index: number) =>
  `${index + 1}.${opening ? 0 : lessons.length ? 1 : 'review'}`

/** The pages of a book as blocks of HTML. Printed page 1 is where `firstFlow` begins. */
export function bookPages(book: SampleBook, text: BookText): { flows: Flow[]; firstFlow: string } {
  const random = createRandom(book.id)
  const keys: string[] = []

  function blocksOf(blocks: Block[], place: string): string[] {
    let questions = 0
    const tests: string[] = []
    const htmlOf = (block: Block): string | string[] => {
      switch (block.kind) {
        case 'text':
          return `<p>${block.text}</p>`
        case 'heading':
          return `<h3>${block.text}</h3>`
        case 'point':
          return `<div class="point"><span>${block.text}</span></div>`
        case 'note':
          return `<div class="note"><b>${block.name}</b>${block.text}</div>`
        case 'figure':
          return `<figure>${drawFigure(block.name)}<figcaption>${block.text}</figcaption></figure>`
        case 'experiment': {
          const head = block.columns.map(column => `<th>${column}</th>`).join('')
          const row = `<tr>${block.columns.map(() => '<td></td>').join('')}</tr>`
          return `<div class="experiment"><b>امتحان کن: ${block.name}</b><br>${block.text}<table><tr>${head}</tr>${row.repeat(4)}</table></div>`
        }
        case 'question':
          questions++
          return `<div><div class="question"><b>${toPersian(questions)}</b><span>${block.text}</span></div><div class="lines"></div></div>`
        case 'test': {
          const [right, ...wrong] = block.answers
          const answers = [...wrong]
          answers.splice(random(0, wrong.length), 0, right ?? '')
          tests.push(`${toPersian(tests.length + 1)} ${signs[answers.indexOf(right ?? '')]}`)
          const list = answers.map((answer, index) => `<li data-sign="${signs[index]}">${answer}</li>`).join('')
          return `<div class="test"><b>${toPersian(tests.length)}.</b> ${block.text}<ol>${list}</ol></div>`
        }
        case 'exercises': {
          const exercises = drawExercises(block.name, block.count, random)
          keys.push(
            `<b>${place}:</b> ${exercises.map(({ answer }) => `<bdi dir="ltr">${toPersian(answer)}</bdi>`).join('، ')}`,
          )
          const rows = exercises.map(({ task }) => `<div dir="auto">${toPersian(task)}</div>`)
          return [
            '<h3>تمرین</h3>',
            ...rows.flatMap((row, index) =>
              index % 2 ? [] : `<div class="sums">${row}${rows[index + 1] ?? ''}</div>`,
            ),
          ]
        }
      }
    }
    const html = blocks.flatMap(htmlOf)
    if (tests.length) keys.push(`<b>${place}:</b> ${tests.join('، ')}`)
    return html
  }

  const chapterFlows = (chapter: Chapter, index: number): Flow[] => {
    const id = `${index + 1}`
    const number = toPersian(index + 1)
    const head = `فصل ${number}: ${chapter.title}`
    const lessons = chapter.lessons.map((lesson, at): Flow => {
      const band = at || chapter.opening ? '' : `<div class="band"><small>فصل ${number}</small>${chapter.title}</div>`
      const title = `<h2><small>گفتار ${toPersian(at + 1)}</small>${lesson.title}</h2>`
      return { id: `${id}.${at + 1}`, head, blocks: [band + title, ...blocksOf(lesson.blocks, lesson.title)] }
    })
    const reviewTitle = `<h2>${lessons.length ? 'مرور فصل' : chapter.title}</h2>`
    const review = chapter.review.length
      ? [{ id: `${id}.review`, head, blocks: [reviewTitle, ...blocksOf(chapter.review, chapter.title)] }]
      : []
    const opener = `<div class="opener">${coverArt(book)}<div><small>فصل ${number}</small><h2>${chapter.title}</h2><p>${chapter.opening}</p></div></div>`
    return [...(chapter.opening ? [{ id: `${id}.0`, bare: true, blocks: [opener] }] : []), ...lessons, ...review]
  }

  const body = text.chapters.flatMap(chapterFlows)
  const terms = [...text.terms]
    .sort((a, b) => a.term.localeCompare(b.term, 'fa'))
    .map(({ term, meaning }) => `<p class="term"><b>${term}:</b> ${meaning}</p>`)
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
  return { flows: [...front, ...body], firstFlow: body[0]?.id ?? 'cover' }
}

function contentsOf({ chapters }: BookText) {
  const line = (id: string, title: string, kind = '') =>
    `<div class="${kind}"><span>${title}</span><i></i><span data-page-of="${id}"></span></div>`
  return `<div class="contents">${chapters
    .map((chapter, index) => {
      const lessons = chapter.lessons.map((lesson, at) => line(`${index + 1}.${at + 1}`, lesson.title))
      return (
        line(chapterStart(chapter, index), `فصل ${toPersian(index + 1)}: ${chapter.title}`, 'chapter') +
        lessons.join('')
      )
    })
    .join('')}</div>`
}

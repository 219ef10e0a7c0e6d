/*
 * Builds one chapter of a book as a single HTML page for the screen, with its styles and script
 * inside it, together with a summary record of that page. The chapter's lessons become headings
 * and blocks, its review tests become radio questions, and the book's terms for that chapter
 * become cards that open. The text parts are joined first and then go through setFormulas, which
 * replaces what stands between dollar signs. Marking an answer is left to the style sheet alone,
 * while the script only restores and stores the choices. The page and the record are made from the
 * same lists, so their numbering and counts agree.
 */
import { toPersianDigits } from '@/core/format/persian'
import { subjectName } from '@/library/data/bookRecords'
import type { PrintedFiles } from '../../server/library/printedFiles'
import { type SampleBook, subjects } from '../../server/library/sampleBooks'
import { blockHtml } from './bookPages'
import type { Block, BookText } from './bookText'
import { setFormulas } from './formulas'
import { coloursOf, fontFaces } from './press'

/**
 * The radio buttons are invisible but still take focus, so the label after each one acts as the
 * button. A checked answer turns red, and the rule for `input.right` outweighs that one and turns
 * it green. Once something in a fieldset is checked, the `:has` rule also gives the right answer a
 * green border. These rules need each label to follow its input directly.
 */
const style = `
  * { box-sizing: border-box } body { font: 17px/1.95 Vazirmatn, sans-serif; margin: 0 auto; padding: 24px 20px 64px; max-width: 640px; color: #1c1917; background: #fffdf8 }
  h1 { font-size: 28px; line-height: 1.5; color: var(--shade); margin: 0 0 8px } h2 { font-size: 21px; color: var(--color); margin: 40px 0 8px } h2 small { display: block; font-size: 13px; opacity: .7 }
  .lead { font-size: 18px; color: #57534e } figure { margin: 20px 0 } figcaption { font-size: 13px; text-align: center; color: #57534e }
  svg { width: 100%; background: var(--soft); border-radius: 20px; padding: 12px } text { font: 13px Vazirmatn, sans-serif; text-anchor: middle } .small { font-size: 11px } .name { font-weight: 700; fill: var(--color) }
  .fill { fill: var(--color) } .hole { fill: var(--soft) } .tint { fill: color-mix(in srgb, var(--color), #fff 62%) } .light { fill: var(--light) } .ill { fill: #dc2626 } text.pale { fill: #fff }
  .line, .thin { fill: none; stroke: #57534e } .curve { fill: none; stroke: var(--color); stroke-width: 3.4 } .soft { stroke: #f59e0b; stroke-dasharray: 7 5 }
  .branch { fill: none; stroke: var(--color); stroke-width: 6; stroke-linecap: round } .arrow { fill: none; stroke: #57534e; stroke-width: 2 } .receptor { fill: none; stroke: var(--shade); stroke-width: 4 }
  .ball { fill: #fff; stroke: var(--shade); stroke-width: 5 } .iris { stroke: var(--color); stroke-width: 8 } .rope { fill: none; stroke-width: 6 } .fillrope { stroke: var(--color) } .nerve { fill: none; stroke: #f59e0b; stroke-width: 13 } .ray { fill: none; stroke: #f59e0b; stroke-dasharray: 5 4 }
  .note { background: var(--soft); border-radius: 20px; padding: 14px 20px } .note b { display: block; color: var(--color) }
  .math { white-space: nowrap } .math sup, .math sub { font-size: .7em; line-height: 0 } .fraction { display: inline-grid; vertical-align: middle; text-align: center; line-height: 1.5 } .fraction > :first-child { border-bottom: 1px solid } .radicand { text-decoration: overline }
  .note + .note { margin-top: 16px } .formula { margin: 20px 0; font-size: 14px; text-align: center } .equation { font-size: 20px; color: var(--shade) } .example ol { margin: 8px 0 0; padding-inline-start: 22px; list-style: persian }
  fieldset { border: 0; padding: 0; margin: 28px 0 } legend { font-weight: 700; padding: 0 } input { position: absolute; opacity: 0 }
  label { display: block; border: 2px solid #e7e5e4; border-radius: 16px; padding: 8px 16px; margin-top: 8px; cursor: pointer; background: #fff }
  input:focus-visible + label { outline: 3px solid var(--color) } input:checked + label { border-color: #dc2626; background: #fef2f2 } input.right:checked + label { border-color: #16a34a; background: #f0fdf4 }
  fieldset:has(input:checked) input.right + label { border-color: #16a34a }
  details { background: var(--color); color: #fff; border-radius: 20px; padding: 18px 20px; margin-top: 10px } summary { font-weight: 700; cursor: pointer; list-style: none }`

// Answers stay where the page keeps its things, so that the student finds them again.
const script = `
  const kept = JSON.parse(localStorage.getItem('answers') || '{}')
  for (const input of document.querySelectorAll('input')) {
    input.checked = kept[input.name] === input.value
    input.onchange = () => localStorage.setItem('answers', JSON.stringify(Object.assign(kept, { [input.name]: input.value })))
  }`

/**
 * Kinds not named here give an empty string, so a block of a new kind stays out of the handout
 * until it gets a case.
 */
function partOf(block: Block): string {
  switch (block.kind) {
    case 'text':
    case 'note':
    case 'figure':
    case 'formula':
    case 'example':
      return blockHtml(block, 0)
    default:
      return ''
  }
}

/** One chapter to read on the screen: its text, questions that answer at once, and cards to turn. */
export function handoutPage(book: SampleBook, text: BookText, number: number) {
  // Chapters count from 1 and the array from 0. A number of 0 or one past the last chapter finds
  // nothing and ends in the error below.
  const chapter = text.chapters[number - 1]
  if (!chapter) throw new Error(`${book.label} has no chapter ${number}`)
  const tests = chapter.review.filter(block => block.kind === 'test')
  const cards = text.terms.filter(term => term.chapter === number)
  const lessons = chapter.lessons.map(
    ({ title, blocks }, index) =>
      `<h2><small>گفتار ${toPersianDigits(index + 1)}</small>${title}</h2>${blocks.map(partOf).join('')}`,
  )
  // Inside this callback `text` is the wording of the question and hides the book text of the
  // outer function.
  const questions = tests.map(({ text, answers }, index) => {
    // The right answer comes first in the source, so the answers are moved by a fixed rule that
    // gives the same order at each build. With four answers, question 0 gets places 0, 3, 2, 1 and
    // shows answers 0, 3, 2, 1, while question 1 gets places 1, 0, 3, 2 and shows 1, 0, 3, 2. The
    // right one thus stands at `index % answers.length`.
    const options = answers.map((answer, at) => ({ answer, at, place: (at * 3 + index) % answers.length }))
    const list = options
      .sort((a, b) => a.place - b.place)
      .map(({ answer, at }) => {
        const id = `q${index}-${at}`
        // The value is the place in the source, not on the screen, so a stored choice still points
        // to the same answer if only the shuffling changes. The shared name makes the answers one
        // group and is also the key under which the script keeps the choice. Adding or moving a
        // question shifts these names, and kept choices then land on other questions.
        return `<input type="radio" name="q${index}" id="${id}" value="${at}" class="${at ? '' : 'right'}"><label for="${id}">${answer}</label>`
      })
    return `<fieldset><legend>${toPersianDigits(index + 1)}. ${text}</legend>${list.join('')}</fieldset>`
  })
  // Formulas are set in the lessons, the questions and the meanings of the cards. The titles, the
  // opening and the terms go in as they are, so a dollar sign there stays a dollar sign. The style
  // and script also stay outside setFormulas.
  const html = `<!doctype html><html lang="fa" dir="rtl"><head><meta charset="utf-8"><title>${chapter.title}</title><style>${fontFaces}${style}</style></head>
<body style="${coloursOf(book)}"><h1>${chapter.title}</h1><p class="lead">${chapter.opening}</p>${setFormulas(lessons.join(''))}
<h2>حالا تو بگو</h2>${setFormulas(questions.join(''))}<h2>کارت‌های مرور</h2>${cards.map(({ term, meaning }) => `<details><summary>${term}</summary>${setFormulas(meaning)}</details>`).join('')}
<script>${script}</script></body></html>`

  // The sections follow the order of the page: one for each lesson, numbered like its heading,
  // then one for the questions and cards together.
  const info: PrintedFiles['handouts'][string] = {
    subject: subjectName(subjects[book.subject].subject),
    chapter_label: `فصل ${toPersianDigits(number)}`,
    sections: [
      ...chapter.lessons.map(({ title }, index) => ({
        title,
        eyebrow: `گفتار ${toPersianDigits(index + 1)}`,
        review: false,
      })),
      { title: 'سؤال‌ها و کارت‌ها', eyebrow: 'مرور', review: true },
    ],
    question_count: tests.length,
    card_count: cards.length,
    minutes: 20,
  }
  return { html, info }
}

// Makes the files of the sample catalogue: npx tsx scripts/books/print.ts [slug...]
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { chromium } from 'playwright-core'
import { extras } from '../../server/library/extras'
import type { PrintedFiles } from '../../server/library/printedFiles'
import { type SampleBook, sampleBooks } from '../../server/library/sampleBooks'
import { findChromium, root } from '../prepare.mjs'
import { type Block, type BookText, type Chapter, readBookText } from './bookText'
import { coverPage } from './covers'
import { handoutPage } from './handoutPage'
import { drawPicture, filmPulse, playTones } from './media'
import { openSheet, printBook, takePicture } from './press'

const folder = path.join(root, 'server/library/files')
const indexFile = path.join(folder, 'printed.json')
const index: PrintedFiles = existsSync(indexFile)
  ? JSON.parse(readFileSync(indexFile, 'utf8'))
  : { books: {}, handouts: {} }
const write = (name: string, content: string | Buffer) => writeFileSync(path.join(folder, name), content)
const textOf = (name: string) => readBookText(readFileSync(path.join(import.meta.dirname, `texts/${name}.txt`), 'utf8'))

async function print(name: string, book: SampleBook, text: BookText) {
  const { pdf, outline, blocks } = await printBook(browser, book, text)
  write(`${name}.pdf`, pdf)
  index.books[`${name}.pdf`] = outline
  console.log(`${name}.pdf: ${outline.pages} pages, ${Math.round(pdf.length / 1024)} kB`)
  return blocks
}

/** The server reads a volume's text from this file, which has one line for each block. */
async function printVolume(name: string, book: SampleBook) {
  const blocks = await print(name, book, textOf(name))
  write(`${name}.jsonl`, blocks.map(block => `${JSON.stringify(block)}\n`).join(''))
}

async function drawCover(book: SampleBook) {
  const [volume, ...more] = book.volumes
  const subtitle = volume && !more.length ? textOf(volume.text).subtitle : book.description
  const style = '<style>.cover { width: 540px; height: 756px }</style>'
  const page = await openSheet(browser, book, style + coverPage(book, subtitle))
  for (const width of [360, 720]) write(`${book.slug}-${width}.webp`, await takePicture(page, '.cover', width))
  await page.close()
}

function makeHandouts(book: SampleBook) {
  for (const { book: slug, volume, chapter, file, price } of extras) {
    if (slug !== book.slug || !volume || !chapter || price === undefined) continue
    const { html, info } = handoutPage(book, textOf(volume), chapter)
    write(file, html)
    index.handouts[file] = info
  }
}

/** What stands beside the main book, made of its own text. */
async function makeExtras(book: SampleBook) {
  const text = textOf(book.slug)
  const partsOf = (subtitle: string, blocksOf: (chapter: Chapter, number: number) => Block[]): BookText => ({
    subtitle,
    foreword: [],
    terms: [],
    chapters: text.chapters.map((chapter, index) => ({
      title: chapter.title,
      opening: '',
      lessons: [],
      review: blocksOf(chapter, index + 1),
    })),
  })
  const tests = partsOf('پرسش‌های چهارگزینه‌ای', ({ review }) => review.filter(({ kind }) => kind === 'test'))
  const points = partsOf('نکته‌ها و واژه‌ها', ({ review }, number) => [
    ...review.filter(({ kind }) => kind === 'point'),
    { kind: 'heading', text: 'واژه‌ها' },
    ...text.terms
      .filter(({ chapter }) => chapter === number)
      .map(({ term, meaning }): Block => ({ kind: 'point', text: `<b>${term}:</b> ${meaning}` })),
  ])
  await print(`${book.slug}-exam`, { ...book, label: 'آزمون جامع زیست' }, tests)
  await print(`${book.slug}-summary`, { ...book, label: 'خلاصهٔ زیست' }, points)
  write(`${book.slug}-eye.webp`, await drawPicture(browser, book, 'eye'))
  write(`${book.slug}-impulse.mp4`, await filmPulse(browser, book))
  write(`${book.slug}-tones.wav`, playTones())
  const days = ['شنبه', 'یکشنبه', 'دوشنبه', 'سه‌شنبه', 'چهارشنبه', 'پنجشنبه', 'جمعه'].map(day => `${day},,,`)
  write(`${book.slug}-sleep.csv`, `\uFEFF${['روز,خوابیدن,بیدار شدن,نمرهٔ روز', ...days].join('\r\n')}\r\n`)
}

const wanted = process.argv.slice(2)
const browser = await chromium.launch({ executablePath: findChromium() ?? undefined })
for (const book of sampleBooks.filter(({ slug }) => !wanted.length || wanted.includes(slug))) {
  for (const { text, member } of book.volumes) {
    if (!member) await printVolume(text, book)
  }
  if (book.cover !== false) await drawCover(book)
  makeHandouts(book)
  if (book.slug === 'bio-11') await makeExtras(book)
  if (book.slug === 'sky-9') await print('sky-9-guide', { ...book, label: 'راهنمای آسمان شب' }, textOf('sky-9-guide'))
  write('printed.json', `${JSON.stringify(index, null, 2)}\n`)
}
await browser.close()

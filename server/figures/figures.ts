import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { FigureRef } from '@/zerivu/figures/figureRecords'
import type { ApiServer } from '../core/server'
import { linksEnd, signLink } from '../core/signedLinks'
import { type BookBlock, blocksOf } from '../library/pageTexts'
import { readStoredFile } from '../library/printedFiles'
import { type SampleBook, sampleBooks } from '../library/sampleBooks'

type BookFigure = Extract<BookBlock, { kind: 'figure' }>

const folder = path.join(import.meta.dirname, 'pictures')
const aspects = new Map<string, number>(
  Object.entries(JSON.parse(readFileSync(path.join(folder, 'aspects.json'), 'utf8'))),
)

const figureId = ({ place, figure }: BookFigure) => `${place.resourceId}:${figure}`

export const figuresOf = (book: SampleBook) =>
  blocksOf(book).flatMap((block): BookFigure[] => (block.kind === 'figure' ? [block] : []))

export function findFigure(id: string): BookFigure | undefined {
  for (const book of sampleBooks) {
    const found = figuresOf(book).find(figure => figureId(figure) === id)
    if (found) return found
  }
}

export const pictureOf = ({ figure }: BookFigure) =>
  readStoredFile(`figure:${figure}`, path.join(folder, `${figure}.webp`)).content

/** An address that gives the picture to whoever has it, for an hour. */
export const linkToPicture = (server: ApiServer, id: string) => ({
  url: signLink(server, `/api/v1/library/figures/${encodeURIComponent(id)}/picture`),
  expiresAt: linksEnd(server),
})

/** What the book says between the last heading and a figure explains it. */
function descriptionOf(book: SampleBook, figure: BookFigure) {
  const blocks = blocksOf(book)
  const isOfLesson = ({ place }: BookBlock) => place.lessonId === figure.place.lessonId
  const before = blocks.slice(0, blocks.indexOf(figure)).filter(isOfLesson)
  const part = before.slice(before.findLastIndex(({ kind }) => kind === 'heading') + 1)
  return part.flatMap(({ kind, text }) => (kind === 'text' ? [text] : [])).join('\n\n')
}

/** A figure as it comes with an answer. `n` is the number of its page among the answer's sources. */
export function figureItem(
  server: ApiServer,
  book: SampleBook,
  figure: BookFigure,
  n: number | null = null,
): FigureRef {
  const { text, place } = figure
  const id = figureId(figure)
  return {
    id,
    n,
    caption: text,
    description: descriptionOf(book, figure),
    title: place.title,
    resourceId: place.resourceId,
    page: place.page,
    filePage: place.filePage,
    ...linkToPicture(server, id),
    aspect: aspects.get(figure.figure) ?? null,
    key: createHash('sha256').update(id).digest('hex').slice(0, 12),
  }
}

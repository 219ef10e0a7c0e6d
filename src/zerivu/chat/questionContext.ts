import { z } from 'zod'
import type { AnswerSpeed } from './tutorTables'

// What a question is about: its place in the book, a quoted passage, a part of an exam or a figure.

const place = z.object({ id: z.string(), label: z.string() })

export const questionScopeSchema = z.object({
  exam: place.nullish(),
  chapter: place.extend({ number: z.number().nullish() }).nullish(),
  /** A lesson of the chapter. */
  goftar: place.nullish(),
  /** The printed page number. */
  page: z.number().nullish(),
  /** The volume that the page belongs to. */
  resourceId: z.string().nullish(),
})
export type QuestionScope = z.infer<typeof questionScopeSchema>

/** A passage that the student selected in the reader. */
export const readerQuoteSchema = z.object({
  text: z.string(),
  /** The printed page number, not the page of the file. */
  page: z.number().nullable(),
  resourceId: z.string().nullish(),
})
export type ReaderQuote = z.infer<typeof readerQuoteSchema>

/** "simple" asks for a plain explanation, "konkur" for what the entrance exam asks about it. */
export type FigureMode = 'simple' | 'konkur'

export interface AskedFigure {
  id: string
  caption: string
  page: number | null
  resourceId: string | null
}

/** What the server is told about the question's subject. Fields that don't apply are absent. */
export interface ChatContext {
  book?: string
  chapter?: string
  chapterNumber?: number
  chapterId?: string
  goftar?: string
  goftarId?: string
  page?: number
  examSectionId?: string
  quote?: string
  quotePage?: number
  resourceId?: string
  figureId?: string
  figureCaption?: string
  figureMode?: FigureMode
}

/** What a question was about, kept with its message: it is shown above the question, and used when it is asked again. */
export interface ChatMessageMetadata {
  chapter?: string
  chapterId?: string
  goftar?: string
  goftarId?: string
  page?: number
  examSectionId?: string
  quote?: string
  quotePage?: number | null
  resourceId?: string
  requestId?: string
  /** The questions of a photo that the student ticked. */
  pick?: string[]
  /** Absent on a plain question. */
  action?: 'quiz'
  speed?: AnswerSpeed
  figure?: { id: string; caption: string; mode: FigureMode }
  /** Photos are not saved with a conversation. This tells how many the question had. */
  droppedPhotos?: number
  /**
   * True until the question's answer has fully arrived. The server may have charged for it already, so it is asked again
   * under the same request id.
   */
  unanswered?: boolean
  /** An answer keeps whatever else the server said of it. */
  [field: string]: unknown
}

const longestQuote = 1200

export function buildChatContext(
  bookLabel: string | null,
  scope: QuestionScope,
  quote?: ReaderQuote | null,
): ChatContext | undefined {
  const { exam, chapter, goftar, page } = scope
  const quoted = quote?.text.trim().slice(0, longestQuote)
  const quotePage = quoted ? quote?.page : null
  return withoutGaps({
    book: bookLabel || undefined,
    chapter: chapter?.label,
    chapterNumber: chapter?.number || undefined,
    chapterId: chapter?.id || undefined,
    goftar: goftar?.label,
    goftarId: goftar?.id || undefined,
    page: page ?? undefined,
    examSectionId: exam?.id || undefined,
    quote: quoted || undefined,
    quotePage: quotePage ?? undefined,
    resourceId: volumeOf(scope, quote, page != null || quotePage != null),
  })
}

/** The context of a question about a figure. The figure's page takes the place of the composer's page and quote. */
export function figureChatContext(
  context: ChatContext | undefined,
  figure: AskedFigure,
  figureMode: FigureMode,
): ChatContext {
  const { page: _page, resourceId: _resource, quote: _quote, quotePage: _quotePage, ...place } = context ?? {}
  return {
    ...place,
    figureId: figure.id,
    figureCaption: figure.caption,
    figureMode,
    ...(figure.page !== null && { page: figure.page }),
    ...(figure.resourceId && { resourceId: figure.resourceId }),
  }
}

export function questionMetadata(scope: QuestionScope, quote?: ReaderQuote | null): ChatMessageMetadata | undefined {
  const { exam, chapter, goftar, page } = scope
  const quotePage = quote?.text ? quote.page : undefined
  return withoutGaps({
    ...(chapter?.label && { chapter: chapter.label, chapterId: chapter.id }),
    ...(goftar?.label && { goftar: goftar.label, goftarId: goftar.id }),
    page: page ?? undefined,
    examSectionId: exam?.id || undefined,
    ...(quote?.text && { quote: quote.text, quotePage }),
    resourceId: volumeOf(scope, quote, page != null || quotePage != null),
  })
}

/** The context of a question that is asked again. */
export function contextFromMetadata(
  bookLabel: string | null,
  { chapter, chapterId, goftar, goftarId, page, examSectionId, quote, quotePage, resourceId }: ChatMessageMetadata,
): ChatContext | undefined {
  const quoted = quote?.trim().slice(0, longestQuote)
  const pageOfQuote = quoted ? quotePage : null
  return withoutGaps({
    book: bookLabel || undefined,
    chapter: chapter || undefined,
    chapterId: chapterId || undefined,
    goftar: goftar || undefined,
    goftarId: goftarId || undefined,
    page: page ?? undefined,
    examSectionId: examSectionId || undefined,
    quote: quoted || undefined,
    quotePage: pageOfQuote ?? undefined,
    resourceId: page != null || pageOfQuote != null ? resourceId || undefined : undefined,
  })
}

/** A volume without a page says nothing, so it is left out. */
function volumeOf(scope: QuestionScope, quote: ReaderQuote | null | undefined, hasPage: boolean) {
  if (!hasPage) return undefined
  const ofScope = scope.resourceId || undefined
  const ofQuote = quote?.resourceId || undefined
  return scope.page == null && quote?.page != null ? (ofQuote ?? ofScope) : (ofScope ?? ofQuote)
}

/** Drops the fields without a value, and gives nothing if none is left. */
function withoutGaps<Fields extends object>(fields: Fields) {
  const filled = Object.entries(fields).filter(([, value]) => value !== undefined)
  return filled.length ? (Object.fromEntries(filled) as Fields) : undefined
}

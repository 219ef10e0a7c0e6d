/*
 * Builds the crumbs of the top bar from the widest to the narrowest: volume, chapter, goftar.
 * Parts that are missing are skipped, so the list may be empty.
 */
import type { BookVolume } from '@/core/nav/bookRecord'
import { type OutlineSpan, spanPercent } from '../state/readerOutline'

/** One step of the reading path in the top bar. */
export interface ReaderCrumb {
  kind: 'volume' | 'chapter' | 'goftar'
  label: string
  value: string
  name: string
  /** How far the current page lies through the volume, chapter or lesson. */
  percent: number
}

interface ReadingPlace {
  page: number
  pageLabel: string
  totalPages: number
  volume: BookVolume | null
  chapter?: OutlineSpan
  goftar?: OutlineSpan
}

/**
 * The label is cut from the start of the short title so that it isn't shown twice: «فصل ۳» gives
 * «۳». A title that is nothing but the label would end up empty and is kept whole. The label goes
 * into the pattern unescaped, so it must hold no regex characters.
 */
export function readingPath({ page, pageLabel, totalPages, volume, chapter, goftar }: ReadingPlace): ReaderCrumb[] {
  const crumbOf = (kind: ReaderCrumb['kind'], label: string, span: OutlineSpan): ReaderCrumb => ({
    kind,
    label,
    value: span.shortTitle.replace(new RegExp(`^${label}\\s*`), '') || span.shortTitle,
    name: span.name,
    percent: spanPercent(page, span.page, span.endPage),
  })
  const crumbs: ReaderCrumb[] = []
  if (volume) {
    const percent = spanPercent(page, 1, totalPages)
    crumbs.push({ kind: 'volume', label: '', value: volume.label, name: `— ص ${pageLabel}`, percent })
  }
  if (chapter) crumbs.push(crumbOf('chapter', 'فصل', chapter))
  if (goftar) crumbs.push(crumbOf('goftar', 'گفتار', goftar))
  return crumbs
}

import { createContext, type ReactNode, useContext } from 'react'
import { findVolume, firstVolumeId, toPdfPage, toPrintedPage, volumeLabel } from '@/books/store/volumes'
import { toPersianDigits } from '@/core/format/persian'
import type { BookVolume } from '@/core/nav/bookRecord'

/** The page numbering of a volume. The student sees printed numbers, while every callback takes a page of the file. */
export interface PrintedPageLabels {
  /** Returns null for a page before printed page 1. */
  printed: (pdfPage: number) => number | null
  pdf: (printedPage: number) => number
  label: (pdfPage: number, fallback?: string) => string
  /** The printed number in ASCII digits, for a page field. */
  input: (pdfPage: number) => string
  /** The label with the word for page and, in a book of several volumes, the volume. */
  named: (pdfPage: number, fallback?: string) => string
  /** The numbering of another volume of the same book. Without an id, it is that of the first volume. */
  of: (volumeId: string | null | undefined) => PrintedPageLabels
}

export function printedPageLabels(openStart: number | null, volumes: BookVolume[], openId: string | null) {
  const book = { volumes }
  const others = new Map<string, PrintedPageLabels>()

  function labelsFor(start: number | null, volumeId: string | null): PrintedPageLabels {
    const printed = (page: number) => toPrintedPage(page, start)
    const label = (page: number, fallback = '—') => toPersianDigits(printed(page) ?? fallback)
    const volume = volumeLabel(book, volumeId)
    return {
      printed,
      label,
      pdf: page => toPdfPage(page, start),
      input: page => String(printed(page) ?? ''),
      named: (page, fallback) => `${volume ? `${volume} — ` : ''}ص ${label(page, fallback)}`,
      of,
    }
  }

  function of(volumeId: string | null | undefined): PrintedPageLabels {
    const volume = findVolume(book, volumeId ?? firstVolumeId(book))
    if (!volume || volume.resourceId === openId) return open
    const labels = others.get(volume.resourceId) ?? labelsFor(volume.printedPageStart, volume.resourceId)
    others.set(volume.resourceId, labels)
    return labels
  }

  const open = labelsFor(openStart, openId)
  return open
}

const noVolumes: BookVolume[] = []
const PrintedPages = createContext(printedPageLabels(null, noVolumes, null))

interface PrintedPageScopeProps {
  printedPageStart: number | null | undefined
  volumes?: BookVolume[]
  resourceId: string | null
  children: ReactNode
}

export function PrintedPageScope({ printedPageStart, volumes, resourceId, children }: PrintedPageScopeProps) {
  const labels = printedPageLabels(printedPageStart ?? null, volumes ?? noVolumes, resourceId)
  return <PrintedPages value={labels}>{children}</PrintedPages>
}

export const usePrintedPages = () => useContext(PrintedPages)

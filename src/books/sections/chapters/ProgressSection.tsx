/*
 * Shows how much of a book has been read and lets the student log more. The units and their read
 * counts come from `progress`; the summary, the rows and the log sheet all draw on them, so a
 * logged reading has one source to change. The sheet is shared by the rows and the main button,
 * and the `log` state tells it whether to be open and for which chapter.
 */
import { useState } from 'react'
import { formatMinutesShort } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useBookStudySummary } from '@/study/data/days/bookSummary'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ReadingLogSheet } from '../../log/ReadingLogSheet'
import { progressFoot } from '../../page/bookPageView'
import type { BookChapter } from '../../progress/bookChapters'
import { ReadCountStrip } from '../../progress/ReadCountStrip'
import { chapterPages, readingSummary, readLevels } from '../../progress/readingSummary'
import type { BookStudyProgress } from '../../progress/useBookStudyProgress'
import { VolumeGroups } from './VolumeGroups'

export function ProgressSection({ book, progress }: { book: BookRecord; progress: BookStudyProgress }) {
  const { units, countOf, logReading } = progress
  // A row opens the sheet with its chapter's id. The main button replaces the whole state, which
  // drops an id left from an earlier row. Closing changes `open` alone, so the sheet keeps its
  // chapter while it goes away.
  const [log, setLog] = useState<{ open: boolean; chapterId?: string }>({ open: false })
  if (!units.length) return <ListNote>فهرست این کتاب هنوز آماده نیست.</ListNote>
  // Each row gets a `count` bound to its chapter's volume, so the row can ask by page alone. The
  // footer's negative side margins cancel the column's padding and let its fade reach both edges;
  // `mt-auto` pushes it to the bottom when the list is short.
  return (
    <>
      <ProgressSummary bookId={book.id} units={units} />
      <VolumeGroups
        book={book}
        chapters={units}
        renderRow={chapter => (
          <ChapterReadRow
            key={chapter.id}
            chapter={chapter}
            count={page => countOf(page, chapter.resourceId)}
            onOpen={() => setLog({ open: true, chapterId: chapter.id })}
          />
        )}
      />
      <ReadCountLegend />
      <div className="sticky bottom-0 -mx-4.5 mt-auto bg-linear-to-t from-60% from-bg to-transparent px-4.5 pt-5 pb-[calc(16px+var(--study-safe-area-bottom))]">
        <Button block size="lg" icon={<Icon name="check" strokeWidth={2.8} />} onClick={() => setLog({ open: true })}>
          ثبت خواندن
        </Button>
      </div>
      <ReadingLogSheet
        {...log}
        onClose={() => setLog({ ...log, open: false })}
        chapters={units}
        countOf={countOf}
        numbering={book}
        onLog={logReading}
      />
    </>
  )
}

function ProgressSummary({ bookId, units }: { bookId: string; units: readonly BookChapter[] }) {
  const { readPages, totalPages, percent, chaptersDone } = readingSummary(units)
  // Counts as 0 until the study summary has arrived. Seconds are rounded to whole minutes, so 100
  // seconds give 2, and 29 seconds give 0, which hides the time altogether.
  const minutes = Math.round((useBookStudySummary(bookId).data?.focus_seconds ?? 0) / 60)
  // Used when the first unit has an index other than 0. A list that starts with index 0 takes its
  // line from `progressFoot` instead.
  const doneText = chaptersDone > 0 ? `${toPersianDigits(chaptersDone)} فصل کامل دوره شده` : 'هنوز فصلی کامل نشده'
  // `percent` runs to 100 for the text, while the bar takes a fraction: 45 is written as 45 and
  // passed as 0.45.
  return (
    <Card tone="brand" pad="lg">
      <div className="mb-2 flex items-baseline justify-between gap-3">
        <p className="text-[13px] text-mut">
          <b className="font-black text-[32px] text-ink">{toPersianDigits(readPages)}</b> از{' '}
          {toPersianDigits(totalPages)} صفحه
        </p>
        <p className="font-black text-[18px] text-brand-text">٪{toPersianDigits(percent)}</p>
      </div>
      <ProgressBar value={percent / 100} height={8} label={`٪${toPersianDigits(percent)} خوانده شده`} />
      <div className="mt-3 flex gap-4 text-[12px] text-mut *:flex *:items-center *:gap-1.5">
        <p>
          <Icon name="repeat" size={14} />
          {units[0]?.idx === 0 ? progressFoot(units).text : doneText}
        </p>
        {minutes > 0 && (
          <p>
            <Icon name="clock" size={14} />
            {formatMinutesShort(minutes)}
          </p>
        )}
      </div>
    </Card>
  )
}

interface ChapterReadRowProps {
  chapter: BookChapter
  count: (page: number) => number
  onOpen: () => void
}

function ChapterReadRow({ chapter, count, onOpen }: ChapterReadRowProps) {
  const pages = chapterPages(chapter)
  // Counts pages read at least once, not the number of readings. Counts of 2, 0 and 1 give 2 of 3
  // pages.
  const read = pages.filter(page => count(page) > 0).length
  // The total turns to the brand colour once all pages are read; `read > 0` keeps a chapter
  // without pages, at 0 of 0, from looking finished. The fraction is set left to right, so that
  // the pages read stay before the total on a right-to-left screen. A unit with index 0 gets no
  // number box.
  return (
    <button type="button" onClick={onOpen} className="press-98 rounded-vm-lg bg-surf p-3 text-start shadow-vm-card">
      <span className="mb-2.5 flex items-center gap-2">
        {chapter.idx > 0 && (
          <span className="grid size-6.5 shrink-0 place-items-center rounded-vm-xs bg-hover font-black text-[12px] text-mut">
            <span className="label-middle">{toPersianDigits(chapter.idx)}</span>
          </span>
        )}
        <span className="min-w-0 flex-1 truncate font-extrabold text-[13px] text-ink">{chapter.title}</span>
        {chapter.passes > 0 && (
          <Badge tone="ember" icon={<Icon name="repeat" size={11} />}>
            {toPersianDigits(chapter.passes)} دور
          </Badge>
        )}
        <span
          dir="ltr"
          className={mergeClassNames(
            'font-extrabold text-[12px]',
            read > 0 && read === pages.length ? 'text-brand-text' : 'text-faint',
          )}
        >
          {toPersianDigits(`${read}/${pages.length}`)}
        </span>
      </span>
      <ReadCountStrip
        cells
        height={8}
        chapters={[{ id: chapter.id, pages: pages.length, levels: readLevels(pages, count, 32) }]}
      />
    </button>
  )
}

/**
 * Pairs of a label and the classes of its swatch. The last stands for three readings or more. The
 * labels also serve as React keys, so they must differ.
 */
const legend = [
  ['نخوانده', 'bg-sunk inset-ring inset-ring-line'],
  ['۱ بار', 'bg-strip-1'],
  ['۲ بار', 'bg-strip-2'],
  ['۳ بار+', 'bg-strip-3'],
]

function ReadCountLegend() {
  return (
    <ul className="flex justify-center gap-4 pt-1 text-[11px] text-faint">
      {legend.map(([label, swatch]) => (
        <li key={label} className="flex items-center gap-1.5">
          <span className={`size-2.5 rounded-[3px] ${swatch}`} />
          {label}
        </li>
      ))}
    </ul>
  )
}

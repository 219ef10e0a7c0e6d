/*
 * Collects what was read in a draft and records it only when the save button is pressed. The outer
 * sheet finds the chapter to start on and mounts the body; the body owns the draft and the mode,
 * and passes both panels the same props. Panels send back partial changes, which are merged into
 * the draft, and the summary in the footer is worked out again from it on each render. Another
 * chapter starts a new draft, while another round keeps the chapter and its page selection.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { BookChapter } from '../progress/bookChapters'
import type { PageNumbering } from '../progress/pageNumbering'
import type { BookStudyProgress } from '../progress/useBookStudyProgress'
import { GoftarPanel } from './GoftarPanel'
import { PageRangePanel } from './PageRangePanel'
import {
  completeGoftarIds,
  goftarEdits,
  goftarSummary,
  type LogDraft,
  type LogMode,
  rangeSummary,
  startChapter,
  startDraft,
} from './readingLog'

interface ReadingLogSheetProps {
  open: boolean
  onClose: () => void
  chapters: readonly BookChapter[]
  /** The chapter to start on. Without one, it is the first that has not been read through. */
  chapterId?: string | null
  /**
   * Takes a page and the resource it belongs to, since the same page number can occur in several
   * volumes.
   */
  countOf: BookStudyProgress['countOf']
  /** The book's volumes and printed page numbers. A `BookRecord` will do. */
  numbering: PageNumbering
  onLog: BookStudyProgress['logReading']
  /**
   * Ignored when the starting chapter has the index 0, which opens with the page range.
   */
  initialMode?: LogMode
  subtitle?: string
}

const title = 'چی خوندی؟'
const modes = [
  { value: 'goftar', label: 'گفتار یا فصل' },
  { value: 'range', label: 'بازهٔ صفحه' },
] as const

/** Lets the student record by hand what they read of a chapter, or take it back. */
export function ReadingLogSheet(props: ReadingLogSheetProps) {
  const { open, onClose, chapters, chapterId = null, subtitle } = props
  // Used as the body's key: when it changes, the body is mounted afresh and an unsaved draft is
  // gone.
  const opening = useOpeningKey(open)
  // May find no chapter, and then the drawer shows only its header.
  const start = startChapter(chapters, chapterId)
  return (
    <StudyDrawer
      open={open}
      onOpenChange={next => !next && onClose()}
      title={title}
      maxHeight="92%"
      virtualKeyboardAware
    >
      <SheetHeader title={title} subtitle={subtitle} onClose={onClose} />
      {start && <ReadingLogBody key={opening} {...props} start={start} />}
    </StudyDrawer>
  )
}

function ReadingLogBody(props: ReadingLogSheetProps & { start: BookChapter }) {
  const { open, onClose, chapters, start, countOf, numbering, onLog, initialMode = 'goftar' } = props
  // Binds the chapter's resource, so that the panels and summaries can ask for a count by page
  // alone.
  const counterOf = (chapter: BookChapter) => (page: number) => countOf(page, chapter.resourceId)
  // Decided by the starting chapter and not by the one chosen later. Without sections the tabs are
  // hidden too, so the mode can't leave the page range.
  const hasGoftars = start.idx > 0
  const [mode, setMode] = useState(hasGoftars ? initialMode : 'range')
  // The function form builds the draft only on mount, so progress that arrives later doesn't
  // overwrite what the student has chosen.
  const [draft, setDraft] = useState(() => startDraft(start, counterOf(start)))
  // The draft holds just an id, so the chapter's progress comes fresh from the props. If the id is
  // no longer in the list, the starting chapter is used.
  const chapter = chapters.find(({ id }) => id === draft.chapterId) ?? start
  const count = counterOf(chapter)
  // Builds on the draft of this render, so of two calls in one event the second would undo the
  // first. Fields that belong together must come in one object.
  const change = (changes: Partial<LogDraft>) => setDraft({ ...draft, ...changes })
  // Chosen by mode just as in save, so that the footer describes what the button will record.
  const summary = mode === 'goftar' ? goftarSummary(chapter, draft, count) : rangeSummary(chapter, draft, numbering)

  function save() {
    // Once the parent has closed the sheet, a second tap while it is still on screen must not
    // record the reading again.
    if (!open) return
    // Sections can be both added and taken back, by comparing the ticks with what is already
    // counted. The page range only adds: its selected pages are all sent as read.
    const { read, unread } =
      mode === 'goftar' ? goftarEdits(chapters, chapter, draft, count) : { read: draft.selected, unread: [] }
    // An empty list is not sent. Both calls use the draft's round and the chapter's resource, and
    // the sheet closes after them without waiting for a result.
    if (read.length) onLog(read, draft.round, true, chapter.resourceId)
    if (unread.length) onLog(unread, draft.round, false, chapter.resourceId)
    onClose()
  }

  // Both panels work on the same draft, so changing tabs loses neither ticks nor pages, but only
  // the visible mode is saved. A new round sets the ticks again to the sections complete in it,
  // because the old ones described another round.
  const Panel = mode === 'goftar' ? GoftarPanel : PageRangePanel
  return (
    <>
      {hasGoftars && <UnderlineTabs tabs={modes} value={mode} onChange={setMode} className="mx-4.5 shrink-0" />}
      <ScrollColumn className="gap-3.5 px-4.5 pt-3.5 pb-4">
        <RoundPicker
          passes={chapter.passes}
          round={draft.round}
          onChange={round => change({ round, ticked: completeGoftarIds(chapter, round, count) })}
        />
        <Panel
          chapters={chapters}
          chapter={chapter}
          numbering={numbering}
          count={count}
          draft={draft}
          onChange={change}
          onChapter={next => setDraft(startDraft(next, counterOf(next)))}
        />
      </ScrollColumn>
      <footer className="flex shrink-0 items-center gap-3 border-line border-t px-4.5 py-3">
        <div aria-live="polite" className="min-w-0 flex-1">
          <p className="font-black text-[14px] text-ink">{summary.first}</p>
          <p className="text-[11.5px] text-faint">{summary.second}</p>
        </div>
        <Button
          isFinal
          pill
          size="lg"
          icon={<Icon name="check" strokeWidth={2.8} />}
          disabled={!summary.canSave}
          onClick={save}
        >
          {summary.button}
        </Button>
      </footer>
    </>
  )
}

/** Offers the finished rounds, the next one, and one more. */
function RoundPicker({
  passes,
  round,
  onChange,
}: {
  passes: number
  round: number
  onChange: (round: number) => void
}) {
  // With 2 finished rounds the options are 1 to 4: rounds 1 and 2 have a check, 3 has no icon, and
  // 4 has a plus and a dashed edge until it is selected.
  const extra = passes + 2
  return (
    <ChipRow className="items-center">
      <span className="shrink-0 font-extrabold text-[12.5px] text-mut">دور</span>
      {Array.from({ length: extra }, (_, index) => index + 1).map(option => (
        <FilterChip
          key={option}
          tone="brand"
          selected={option === round}
          icon={option !== passes + 1 && <Icon name={option === extra ? 'plus' : 'check'} size={13} strokeWidth={3} />}
          className={
            option === extra && option !== round
              ? 'inset-ring-0 outline-dashed outline-1 outline-line-strong -outline-offset-1'
              : undefined
          }
          onClick={() => onChange(option)}
        >
          دور {toPersianDigits(option)}
        </FilterChip>
      ))}
    </ChipRow>
  )
}

/*
 * Lets the student choose the pages they read, by typing the two ends, dragging a slider or
 * tapping single pages. The draft holds both a range and a list of selected pages: moving an end
 * rebuilds the list from the range, while tapping a page changes the list alone. Pages are kept as
 * numbers in the PDF and turned into printed ones only for showing, so typed numbers have to be
 * turned back.
 */
import { Fragment, useState } from 'react'
import { clamp } from '@/core/clamp'
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { FilterChip } from '@/ui/controls/FilterChip'
import { selectOnFocus } from '@/ui/controls/selectOnFocus'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { ChapterChipRow } from '../controls/ChapterChipRow'
import { wholeBookLabel } from '../progress/bookChapters'
import { pdfPageFromPrinted, printedPageText } from '../progress/pageNumbering'
import { chapterPages } from '../progress/readingSummary'
import { groupChaptersByVolume } from '../store/bookLookup'
import type { LogPanelProps } from './logPanelProps'
import { PageRangeSlider, rangeEndLabels } from './PageRangeSlider'
import { type PageRange, pagesInRange, toggled, withRangeEnd } from './readingLog'

export function PageRangePanel({ chapters, chapter, numbering, count, draft, onChange, onChapter }: LogPanelProps) {
  const { range, selected, round } = draft
  const pages = chapterPages(chapter)
  // These ends bound both the inputs and the slider. A chapter without pages falls back to 1 for
  // both, and the slider is left out unless there are at least two pages.
  const [first, last] = [pages[0] ?? 1, pages.at(-1) ?? 1]
  const printed = (page: number) => printedPageText(numbering, chapter.resourceId, page)
  // Range and selection must change in one call, since the parent merges each change into the
  // draft of the current render. Pages tapped on or off before are overwritten by the new range.
  const setRange = (next: PageRange) => onChange({ range: next, selected: pagesInRange(chapter, next) })
  // Called as a function and not used as a component. A component defined in here would be a new
  // type on every render, and the input would lose its focus and typed text.
  const inputFor = (end: 0 | 1) => (
    <PageNumberInput
      label={rangeEndLabels[end]}
      value={printed(range[end])}
      onCommit={typed => {
        const page = pdfPageFromPrinted(numbering, chapter.resourceId, typed)
        // The clamp comes after the conversion, because the chapter's ends are PDF pages. In a
        // chapter of pages 20 to 35, a number that leads to page 50 sets the end to 35.
        setRange(withRangeEnd(range, end, clamp(page, first, last)))
      }}
    />
  )
  const lookOf = (page: number) => {
    if (selected.includes(page)) return 'bg-brand text-on-brand'
    // A selected page has already returned above, so this colours the others. In round 2, a page
    // counted twice is pale green as already read, and one counted once is still open.
    return count(page) >= round ? 'bg-strip-1 text-brand-text' : 'text-mut inset-ring inset-ring-line-strong'
  }

  return (
    <>
      <ChapterChipRow>
        {groupChaptersByVolume(chapters, numbering.volumes).map(({ volume, items }) => (
          <Fragment key={volume?.resourceId ?? ''}>
            {volume && <span className="shrink-0 font-extrabold text-[11.5px] text-faint">{volume.label}</span>}
            {items.map(item => (
              <FilterChip key={item.id} selected={item.id === chapter.id} onClick={() => onChapter(item)}>
                {item.idx > 0 ? `فصل ${toPersianDigits(item.idx)}` : wholeBookLabel}
              </FilterChip>
            ))}
          </Fragment>
        ))}
      </ChapterChipRow>
      <div className="flex items-end gap-3">
        {inputFor(0)}
        <Icon name="fwd" size={18} className="mb-4 shrink-0 text-faint" />
        {inputFor(1)}
      </div>
      {pages.length > 1 && (
        <PageRangeSlider min={first} max={last} range={range} textOf={printed} onChange={setRange} />
      )}
      <div className="grid grid-cols-8 gap-1.5">
        {pages.map(page => (
          <button
            key={page}
            type="button"
            aria-label={`صفحهٔ ${printed(page)}`}
            aria-pressed={selected.includes(page)}
            onClick={() => onChange({ selected: toggled(selected, page).sort((a, b) => a - b) })}
            className={mergeClassNames('press-92 h-9.5 rounded-vm-sm font-extrabold text-[12.5px]', lookOf(page))}
          >
            <span className="label-middle">{printed(page)}</span>
          </button>
        ))}
      </div>
      <p className="px-1 text-[11.5px] text-faint leading-6">
        سبز کم‌رنگ یعنی قبلاً در این دور خوانده‌ای. روی صفحه‌ها هم می‌توانی بزنی.
      </p>
    </>
  )
}

function PageNumberInput({
  label,
  value,
  onCommit,
}: {
  label: string
  value: string
  onCommit: (page: number) => void
}) {
  // Null means that nobody is typing, and the field follows the value from outside, for example
  // while the slider moves. An empty string is kept as it is, so the field can be cleared before a
  // new number is typed.
  const [typed, setTyped] = useState<string | null>(null)
  function commit() {
    // The field shows Persian digits, which Number can't read, so they are folded first. Untouched
    // or empty text becomes 0 and letters become NaN; neither passes the test below, so leaving
    // the field that way changes nothing.
    const page = Math.round(Number(foldDigits(typed ?? '')))
    if (Number.isFinite(page) && page > 0) onCommit(page)
    // Cleared after a refused number too, so the field returns to the last valid page.
    setTyped(null)
  }
  // Enter only takes the focus away, which leaves blur as the single way to commit and keeps one
  // entry from being committed twice.
  return (
    <label className="min-w-0 flex-1 font-bold text-[11.5px] text-faint">
      {label}
      <input
        ref={selectOnFocus}
        inputMode="numeric"
        enterKeyHint="done"
        value={toPersianDigits(typed ?? value)}
        onChange={event => setTyped(event.target.value)}
        onKeyDown={event => event.key === 'Enter' && event.currentTarget.blur()}
        onBlur={commit}
        className="mt-1 block h-12 w-full rounded-vm-lg bg-field text-center font-black text-[19px] text-ink inset-ring inset-ring-line-strong outline-none focus:inset-ring-2 focus:inset-ring-brand-mark"
      />
    </label>
  )
}

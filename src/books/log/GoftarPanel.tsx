/*
 * Lets the student tick the sections of one chapter as read in the chosen round. Ticks live in the
 * draft that comes in with the props, and each change goes back through onChange as a partial
 * draft, so nothing is recorded until the sheet saves. The box at the top ticks or clears the
 * whole chapter, the rows toggle one section each, and the chooser beside the title moves to
 * another chapter.
 */
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import { type BookChapter, cleanChapterTitle, type Goftar } from '../progress/bookChapters'
import { chapterPlaceLabel, pageSpanText } from '../progress/pageNumbering'
import { groupChaptersByVolume } from '../store/bookLookup'
import type { LogPanelProps } from './logPanelProps'
import { pagesReadInRound, toggled } from './readingLog'

/**
 * Used where a title lacks its own chapter number. The heading above tests for a title that
 * already starts with the word for chapter, so that the word doesn't appear twice.
 */
const numberedTitle = ({ idx, title }: BookChapter) => `فصل ${toPersianDigits(idx)}، ${cleanChapterTitle(title)}`

export function GoftarPanel(props: LogPanelProps) {
  const { chapter, numbering, count, draft, onChange } = props
  // The top box is derived from these ids and has no state of its own: clearing one row unticks
  // it, and ticking the last open row ticks it again. Pressing it replaces the whole list of
  // ticks, with all ids or with none.
  const ids = chapter.goftars.map(goftar => goftar.id)
  return (
    <>
      <Card tone="raised" pad="none" className="overflow-clip border border-line-strong inset-ring-0">
        <div className="flex items-center gap-3 px-3.5 py-2">
          <Checkbox
            size={26}
            label={`کل ${chapterPlaceLabel(numbering, chapter)}`}
            checked={ids.every(id => draft.ticked.includes(id))}
            onChange={checked => onChange({ ticked: checked ? ids : [] })}
          />
          <p className="min-w-0 flex-1 font-black text-[13.5px] text-ink">
            کل {chapter.title.startsWith('فصل') ? chapter.title : numberedTitle(chapter)}
          </p>
          <ChapterSelect {...props} />
        </div>
        {chapter.goftars.map(goftar => (
          <GoftarRow
            key={goftar.id}
            goftar={goftar}
            line={joinParts([
              pageSpanText(numbering, goftar.resourceId ?? chapter.resourceId, goftar.start, goftar.end),
              readText(pagesReadInRound(goftar, draft.round, count), goftar.total),
            ])}
            isTicked={draft.ticked.includes(goftar.id)}
            onToggle={() => onChange({ ticked: toggled(draft.ticked, goftar.id) })}
          />
        ))}
      </Card>
      <p className="px-1 text-[11.5px] text-faint leading-6">
        {`هر نقطهٔ سبز یعنی یک دور که آن گفتار را خوانده‌ای. هر وقت همهٔ گفتارهای فصل در دور ${toPersianDigits(draft.round)} تیک بخورند، این دور تمام می‌شود و دور بعد باز می‌شود.`}
      </p>
    </>
  )
}

function readText(read: number, total: number) {
  // Nothing read gives null, so the row shows only its page span. Otherwise 3 of 8 pages gives a
  // count, and 8 of 8 the text that the section is read in this round.
  if (!read) return null
  return read === total
    ? 'در این دور خوانده شد'
    : `${toPersianDigits(read)} از ${toPersianDigits(total)} صفحه در این دور`
}

/** The platform's own list lies invisibly over the text, so that a phone opens its own chooser. */
function ChapterSelect({ chapters, chapter, numbering, onChapter }: LogPanelProps) {
  // Shared by chapters inside a volume and those without one, which go straight into the list with
  // no group around them.
  const optionsOf = (items: BookChapter[]) =>
    items.map(item => (
      <option key={item.id} value={item.id}>
        {numberedTitle(item)}
      </option>
    ))
  // The select is transparent but covers the text, so it takes the taps, and the visible words are
  // hidden from screen readers because the select has the same label. It hands back an id as a
  // string; if no chapter has that id, the current one is passed on.
  return (
    <span className="relative flex h-10 shrink-0 items-center gap-1 rounded-vm-sm font-extrabold text-[12px] text-brand-text holds-focus:outline-2">
      <span aria-hidden>تغییر فصل</span>
      <Icon name="chev" size={14} />
      <select
        aria-label="تغییر فصل"
        value={chapter.id}
        onChange={({ target }) => onChapter(chapters.find(({ id }) => id === target.value) ?? chapter)}
        className="absolute inset-0 w-full cursor-pointer bg-raised text-[16px] text-ink opacity-0"
      >
        {groupChaptersByVolume(chapters, numbering.volumes).map(({ volume, items }) =>
          volume ? (
            <optgroup key={volume.resourceId} label={volume.label}>
              {optionsOf(items)}
            </optgroup>
          ) : (
            optionsOf(items)
          ),
        )}
      </select>
    </span>
  )
}

interface GoftarRowProps {
  goftar: Goftar
  /**
   * The page span and what is read of it in the draft's round, already joined to one text by the
   * panel.
   */
  line: string
  isTicked: boolean
  onToggle: () => void
}

/**
 * The whole row is the button, and the checkbox inside gets no handler because it only mirrors the
 * tick. The dots stand for finished rounds and stop at five so that the row keeps its width: seven
 * rounds draw five dots, while the spoken label still says seven.
 */
function GoftarRow({ goftar: { title, passes }, line, isTicked, onToggle }: GoftarRowProps) {
  return (
    <button
      type="button"
      aria-pressed={isTicked}
      onClick={onToggle}
      className={mergeClassNames(
        'flex w-full items-center gap-3 border-line-strong border-t px-3.5 py-2.5 text-start -outline-offset-2 transition-colors duration-200',
        isTicked && 'bg-brand-pick',
      )}
    >
      <Checkbox checked={isTicked} />
      <span className="min-w-0 flex-1">
        <span className="block font-bold text-[13px] text-ink">{title}</span>
        <span className="block text-[11px] text-faint">{line}</span>
      </span>
      {passes > 0 && (
        <span role="img" aria-label={`${toPersianDigits(passes)} دور خوانده شده`} className="flex shrink-0 gap-1">
          {Array.from({ length: Math.min(5, passes) }, (_, index) => (
            <span key={index} className="size-1.5 rounded-full bg-brand-mark" />
          ))}
        </span>
      )}
    </button>
  )
}

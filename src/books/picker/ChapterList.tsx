/*
 * Lists a book's chapters as rows that can be picked, each able to unfold its goftars below it.
 * The list keeps the id of the one expanded chapter, while the active id, the progress values and
 * the pick callback come from the caller and pass down to the rows. A chapter and a goftar share
 * one row component, so a pick reports a bare id at either level. The order at mount matters: the
 * chapter with the active row is expanded in the first render, and then that row is brought into
 * view.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookVolume } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { CompletionMark } from '@/ui/indicators/CompletionMark'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { centreInFrame } from '@/ui/surfaces/centreInFrame'
import { ListNote } from '@/ui/surfaces/ListNote'
import { groupChaptersByVolume, outlineLabel } from '../store/bookLookup'
import { pickerRowLook } from './pickerLook'

interface OutlineEntry {
  id: string
  title: string
  /** A secondary line. */
  meta?: string | null
  /** From 0 to 1. */
  progress?: number
}

export interface ChapterEntry extends OutlineEntry {
  /** The volume that holds the chapter. */
  resourceId?: string | null
  goftars: readonly OutlineEntry[]
}

interface RowOptions {
  /** The id of a chapter or of a goftar. */
  activeId?: string | null
  /** Added to the secondary line of the active row. */
  activeNote?: string | null
  /**
   * Puts a check mark on the active row, in the place of its percentage or small ring.
   */
  checkActive?: boolean
  /**
   * Also takes the written goftar count off the button that unfolds a chapter; the button's label
   * still gives it while the chapter is closed.
   */
  showProgress?: boolean
  onPick: (id: string) => void
}

interface ChapterListProps extends RowOptions {
  chapters: readonly ChapterEntry[]
  emptyText?: string
  volumes?: readonly BookVolume[]
}

/**
 * The stateful part is mounted only when there are chapters, so a list that starts empty and fills
 * later still finds its expanded chapter from the real entries.
 */
export function ChapterList({ emptyText = 'فهرستی برای این کتاب ثبت نشده.', ...props }: ChapterListProps) {
  return props.chapters.length ? <Chapters {...props} /> : <ListNote>{emptyText}</ListNote>
}

function Chapters({ chapters, volumes, ...options }: ChapterListProps) {
  // Worked out once per mount: a later change of activeId marks another row but expands nothing.
  // The chapter's own id counts as well as its goftars', and an id found nowhere leaves the
  // chapters closed.
  const [expandedId, setExpandedId] = useState(
    () => chapters.find(chapter => [chapter, ...chapter.goftars].some(({ id }) => id === options.activeId))?.id,
  )
  const root = useRef<HTMLDivElement>(null)
  // A collapsed goftar isn't in the DOM, so this query relies on the initial expansion above. The
  // empty dependency list keeps later clicks and renders from moving the list again.
  useLayoutEffect(() => centreInFrame(root.current?.querySelector('[aria-current]') ?? null), [])

  const groups = groupChaptersByVolume(chapters, volumes)
  return (
    <div ref={root} className="flex flex-col gap-3">
      {groups.map(({ volume, items }) => {
        // A heading serves to tell volumes apart, so a single group goes without one.
        const label = groups.length > 1 ? volume?.label : undefined
        return (
          <section key={volume?.resourceId ?? ''} aria-label={label} className="flex flex-col gap-1">
            {label && <h3 className="px-3 py-1 font-extrabold text-[12px] text-mut">{label}</h3>}
            {items.map(chapter => (
              <Chapter
                key={chapter.id}
                chapter={chapter}
                expanded={chapter.id === expandedId}
                onToggle={() => setExpandedId(chapter.id === expandedId ? undefined : chapter.id)}
                options={options}
              />
            ))}
          </section>
        )
      })}
    </div>
  )
}

interface ChapterProps {
  chapter: ChapterEntry
  expanded: boolean
  onToggle: () => void
  options: RowOptions
}

/**
 * The parent decides on the expansion with one id for the whole list, so opening a chapter closes
 * the one open before.
 */
function Chapter({ chapter, expanded, onToggle, options }: ChapterProps) {
  const { goftars } = chapter
  const count = toPersianDigits(goftars.length)
  return (
    <div>
      <div className="flex items-center gap-1">
        <OutlineRow entry={chapter} isChapter {...options} />
        {goftars.length > 0 && (
          <button
            type="button"
            aria-expanded={expanded}
            aria-label={expanded ? 'بستن گفتارها' : `نمایش ${count} گفتار`}
            onClick={onToggle}
            className="press-96 flex h-11 min-w-11 shrink-0 items-center justify-center gap-1 rounded-vm-md px-2.5 font-bold text-[11.5px] text-mut hover:bg-hover"
          >
            {!options.showProgress && `${count} گفتار`}
            <Icon
              name="chev"
              size={15}
              className={mergeClassNames('transition-transform duration-200', expanded && 'rotate-180')}
            />
          </button>
        )}
      </div>
      {expanded && goftars.length > 0 && (
        <div className="ms-5 mt-1 flex flex-col gap-0.5 border-line-strong border-s ps-2">
          {goftars.map(goftar => (
            <OutlineRow key={goftar.id} entry={goftar} {...options} />
          ))}
        </div>
      )}
    </div>
  )
}

interface OutlineRowProps extends RowOptions {
  entry: OutlineEntry
  isChapter?: boolean
}

function OutlineRow({ entry, isChapter, activeId, activeNote, checkActive, showProgress, onPick }: OutlineRowProps) {
  const { id, title, meta, progress = 0 } = entry
  // A false becomes undefined for aria-current below, because React would write the false out as
  // an attribute, and the list's [aria-current] query would then match inactive rows.
  const active = id === activeId
  const line = joinParts([meta, active && activeNote], ' • ')
  return (
    <button
      type="button"
      aria-current={active || undefined}
      onClick={() => onPick(id)}
      className={mergeClassNames(
        'press-98 flex w-full min-w-0 items-center gap-2.5 rounded-vm-md px-3 py-2 text-start',
        isChapter ? 'min-h-12' : 'min-h-11',
        pickerRowLook(active),
      )}
    >
      {isChapter && showProgress && <CompletionMark progress={progress} size={26} />}
      <span className="min-w-0 flex-1">
        <span
          className={mergeClassNames(
            'block truncate',
            isChapter ? 'font-extrabold text-[13.5px]' : 'font-medium text-[13px]',
            active ? 'text-brand-text' : 'text-ink',
          )}
        >
          {outlineLabel(title)}
        </span>
        {line && <span className="block truncate text-[11px] text-faint">{line}</span>}
      </span>
      {checkActive && active ? (
        <ChosenMark />
      ) : (
        showProgress && <ProgressMark progress={progress} hasRing={!isChapter} />
      )}
    </button>
  )
}

export const ChosenMark = () => <Icon name="check" size={16} strokeWidth={2.8} className="shrink-0 text-brand-text" />

function ProgressMark({ progress, hasRing }: { progress: number; hasRing: boolean }) {
  // A chapter row already has its large ring at the start, so hasRing is false there and zero
  // progress draws nothing. Above zero the fraction becomes a rounded percentage: 0.426 gives 43.
  if (progress <= 0) return hasRing && <CompletionMark progress={0} size={14} />
  return (
    <span className="shrink-0 font-black text-[12px] text-brand-text">{`٪${toPersianDigits(Math.round(100 * progress))}`}</span>
  )
}

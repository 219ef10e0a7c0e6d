/*
 * Lists the hits of a book search, a part at a time, and keeps the active one in view. The active
 * index drives three things together: how far the list must be rendered, which row is marked, and
 * where the list scrolls. While the search runs, a last row tells how far the hits reach.
 */
import { useEffect } from 'react'
import { pickerRowLook } from '@/books/picker/pickerLook'
import { Spinner } from '@/ui/indicators/Spinner'
import { centreInFrame } from '@/ui/surfaces/centreInFrame'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { useGrowingList } from '@/ui/surfaces/useGrowingList'
import type { SearchHit } from '../kit/usePdfSearch'
import { usePrintedPages } from '../state/printedPages'

/**
 * Shared with the status line of the search sheet, so both use the same words.
 */
export const searchingText = 'در حال گشتن در کتاب…'

interface SearchHitsProps {
  hits: SearchHit[]
  activeIndex: number
  isSearching: boolean
  placeOf: (page: number) => string | undefined
  onPick: (index: number) => void
}

export function SearchHits({ hits, activeIndex, isSearching, placeOf, onPick }: SearchHitsProps) {
  const { label } = usePrintedPages()
  // The hit's page index starts at 0, while labels take a page of the file counted from 1. Pages
  // before printed page 1 have no number and get the fallback word.
  const pageLabel = (hit: SearchHit) => label(hit.pageIndex + 1, 'آغازین')
  // The active index is passed as needed because the chip can step to a hit far beyond the first
  // 20, and the effect below can only centre a row that has been rendered.
  const [shown, list] = useGrowingList<SearchHit, HTMLUListElement>(hits, { step: 20, neededIndex: activeIndex })
  // Centring waits for the next animation frame. The cleanup cancels a frame that is still
  // pending, so quick steps don't scroll to a row that is no longer active.
  useEffect(() => {
    const frame = requestAnimationFrame(() => centreInFrame(list.current?.querySelector('[aria-current]') ?? null))
    return () => cancelAnimationFrame(frame)
  }, [activeIndex, list])

  // It is undefined while there are no hits yet, and the searching row then leaves out the page.
  const last = hits.at(-1)
  return (
    <ScrollColumn className="px-3">
      <ul ref={list} aria-label="نتیجه‌های جست‌وجو" className="flex flex-col gap-1">
        {shown.map((hit, index) => (
          <li key={`${hit.pageIndex}:${hit.charIndex}`}>
            <HitRow
              context={hit.context}
              pageLabel={pageLabel(hit)}
              place={placeOf(hit.pageIndex + 1)}
              isActive={index === activeIndex}
              onPress={() => onPick(index)}
            />
          </li>
        ))}
        {isSearching && (
          <li className="flex items-center justify-center gap-2 py-4 text-[12px] text-mut">
            <Spinner size={14} />
            {searchingText}
            {last && ` تا صفحهٔ ${pageLabel(last)}`}
          </li>
        )}
      </ul>
    </ScrollColumn>
  )
}

interface HitRowProps {
  context: SearchHit['context']
  pageLabel: string
  place?: string
  isActive: boolean
  onPress: () => void
}

/**
 * An inactive row must have no aria-current at all, hence undefined and not false. React would
 * write false out as an attribute, and the selector that looks for the active row would then match
 * the first row in the list.
 */
function HitRow({ context, pageLabel, place, isActive, onPress }: HitRowProps) {
  return (
    <button
      type="button"
      aria-current={isActive || undefined}
      onClick={onPress}
      className={`w-full rounded-vm-md px-3 py-2 text-start ${pickerRowLook(isActive)}`}
    >
      <span className="flex justify-between gap-3 text-[11.5px] text-mut">
        <b className={`shrink-0 font-extrabold ${isActive ? 'text-brand-text' : 'text-ink'}`}>صفحهٔ {pageLabel}</b>
        <span className="truncate">{place}</span>
      </span>
      <span className="line-clamp-2 text-[13px] text-mut leading-[1.9]">
        {context.truncatedLeft && '… '}
        {context.before}
        <mark className="rounded-[4px] bg-gold/30 text-ink">{context.match}</mark>
        {context.after}
        {context.truncatedRight && ' …'}
      </span>
    </button>
  )
}

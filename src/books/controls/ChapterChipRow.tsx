import type { ReactNode } from 'react'
import { ChipRow } from '@/ui/controls/FilterChip'

/** A row of chips that starts on the chosen one, which in a long book would lie beyond the screen's edge. */
export function ChapterChipRow({ children }: { children: ReactNode }) {
  return (
    <div ref={centreChosenChip} className="contents">
      <ChipRow className="shrink-0 items-center">{children}</ChipRow>
    </div>
  )
}

// `scrollIntoView` would also move the page or sheet around the row, which is still sliding in.
function centreChosenChip(wrapper: HTMLElement | null) {
  const row = wrapper?.firstElementChild
  const chip = row?.querySelector('[aria-pressed="true"]')
  if (!row || !chip) return
  const middleOf = (element: Element) => element.getBoundingClientRect().left + element.clientWidth / 2
  row.scrollLeft += middleOf(chip) - middleOf(row)
}

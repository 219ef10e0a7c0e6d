/*
 * Shows a section's pages as two number fields for the first range and a removable line for each
 * further one. It holds no state: an edit or a removal builds a new array from `ranges` and hands
 * it to `onChange`, so the parent has to pass that array back before the screen changes.
 */
import { takingRow } from '@/ui/activity/strayTaps'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { PageRange } from '../data/examRecords'
import { pageRangeText } from '../plan/examPlan'
import { PageNumberInput } from './PageNumberInput'
import { changeFirstRange } from './sectionScope'

interface SectionPagesProps {
  ranges: PageRange[]
  onChange: (ranges: PageRange[]) => void
}

/** The fields are for the first range. Further ones, which the tutor may have proposed, can only be removed. */
export function SectionPages({ ranges, onChange }: SectionPagesProps) {
  const [first, ...others] = ranges
  // An emptied field comes as null and is passed on as 0, so clearing the end of 10–20 gives 10–0.
  const change = (edit: Partial<PageRange>) => onChange(changeFirstRange(ranges, edit))
  return (
    <>
      <div className="flex items-center gap-2 text-[13px] text-mut">
        از صفحهٔ
        <PageNumberInput label="از صفحه" value={first?.from ?? null} onChange={from => change({ from: from ?? 0 })} />
        تا
        <PageNumberInput label="تا صفحه" value={first?.to ?? null} onChange={to => change({ to: to ?? 0 })} />
      </div>
      {others.map((range, index) => {
        // `index` counts from the second range, hence the `index + 1` below: the line with index 0
        // removes `ranges[1]`.
        const pages = pageRangeText(range)
        return (
          <p key={index} className="flex items-center gap-1 font-bold text-[13px] text-ink">
            {pages}
            <IconButton
              label={`برداشتن ${pages}`}
              tone="plain"
              size={32}
              className="text-faint"
              data-final
              onClick={takingRow(() => onChange(ranges.toSpliced(index + 1, 1)), 'final')}
            >
              <Icon name="x" size={14} />
            </IconButton>
          </p>
        )
      })}
    </>
  )
}

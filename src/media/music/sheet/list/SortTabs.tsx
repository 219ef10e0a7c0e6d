import { SlidingIndicator } from '@/ui/controls/SlidingIndicator'
import { moveTabFocus } from '@/ui/controls/tabKeys'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type MusicSort, musicSorts, sortTabs } from '../trackView'

export interface SortTabsProps {
  sort: MusicSort
  onSort: (sort: MusicSort) => void
}

export function SortTabs({ sort, onSort }: SortTabsProps) {
  return (
    <div
      role="tablist"
      aria-label="ترتیب آهنگ‌ها"
      onKeyDown={moveTabFocus}
      className="relative flex border-line border-b"
    >
      {musicSorts.map(value => {
        const { label, icon } = sortTabs[value]
        const selected = value === sort
        return (
          <button
            key={value}
            type="button"
            role="tab"
            aria-selected={selected}
            onClick={() => onSort(value)}
            className={mergeClassNames(
              'flex min-h-11 min-w-0 flex-1 items-center justify-center gap-1 px-0.5 font-extrabold text-[12px] transition-colors duration-200',
              selected ? 'text-ink' : 'text-faint hover:text-mut',
            )}
          >
            <Icon name={icon} size={14} className={mergeClassNames('shrink-0', selected && 'text-brand-text')} />
            <span className="truncate">{label}</span>
          </button>
        )
      })}
      <SlidingIndicator
        index={musicSorts.indexOf(sort)}
        count={musicSorts.length}
        className="pointer-events-none border-brand-mark border-b-[2.5px]"
      />
    </div>
  )
}

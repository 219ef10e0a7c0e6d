/*
 * Renders the tabs that choose the order of the tracks. It holds no state: the caller passes the
 * chosen sort and is told of a new one, which lets the loading view and the loaded list share it.
 */
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type MusicSort, musicSorts, sortTabs } from '../trackView'

export interface SortTabsProps {
  sort: MusicSort
  onSort: (sort: MusicSort) => void
}

export const SortTabs = ({ sort, onSort }: SortTabsProps) => (
  <UnderlineTabs
    aria-label="ترتیب آهنگ‌ها"
    value={sort}
    onChange={onSort}
    className="*:px-0.5 *:text-[12px]"
    tabs={musicSorts.map(value => ({ value, label: <SortLabel value={value} isChosen={value === sort} /> }))}
  />
)

/**
 * Declared below its user, which works because it is first read at render, after the module has
 * loaded.
 */
const SortLabel = ({ value, isChosen }: { value: MusicSort; isChosen: boolean }) => (
  <span className="flex items-center gap-1">
    <Icon
      name={sortTabs[value].icon}
      size={14}
      className={mergeClassNames('shrink-0', isChosen && 'text-brand-text')}
    />
    <span className="truncate">{sortTabs[value].label}</span>
  </span>
)

/*
 * Switches between today's race and the student's own groups, and lets the student pick one group
 * or add another. The tab and the chosen group belong to the parent; the only state kept here is
 * whether the drawer with the two ways to add a group is open. Choosing one of them closes that
 * drawer and passes the mode up, so the form itself is opened elsewhere.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { FilterChip } from '@/ui/controls/FilterChip'
import { IconButton } from '@/ui/controls/IconButton'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ListRow } from '@/ui/surfaces/ListRow'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { CrowdTab } from '../data/crowdTab'
import type { StudyGroup } from '../data/groups'
import { BrandIconTile } from '../shared/BrandIconTile'

/** A new group of the student's own, or a friend's by its code. */
export type GroupAddMode = 'create' | 'code'

interface GroupTabsProps {
  tab: CrowdTab['tab']
  groups: readonly StudyGroup[]
  /**
   * An id that matches none of `groups`, like null, simply leaves every chip unselected.
   */
  groupId: string | null
  /** False when the student is in as many groups as allowed. */
  canAdd: boolean
  onTab: (tab: CrowdTab['tab']) => void
  onGroup: (id: string) => void
  onAdd: (mode: GroupAddMode) => void
}

export function GroupTabs({ tab, groups, groupId, canAdd, onTab, onGroup, onAdd }: GroupTabsProps) {
  const [isAdding, setAdding] = useState(false)
  // Both calls happen in one click, so React renders them together: this drawer starts to close in
  // the same render in which the parent acts on the mode.
  const add = (mode: GroupAddMode) => {
    setAdding(false)
    onAdd(mode)
  }
  // The chips and the plus button need both the group tab and at least one group. With an empty
  // list the tab shows no count either, and `GroupsEmptyState` offers the same two modes instead.
  // `canAdd` hides just the plus button; the chips stay, so a student at the limit can still move
  // between groups.
  return (
    <>
      <UnderlineTabs
        value={tab}
        onChange={onTab}
        tabs={[
          { value: 'all', label: 'جدول امروز' },
          { value: 'group', label: 'گروه‌های من', count: groups.length ? toPersianDigits(groups.length) : undefined },
        ]}
      />
      {tab === 'group' && groups.length > 0 && (
        <div className="flex items-center gap-2">
          <div className="swipe-row -my-1 min-w-0 flex-1 gap-2 py-1 pe-7 [mask-image:linear-gradient(to_right,transparent,#000_28px)]">
            {groups.map(({ id, emoji, name }) => (
              <FilterChip key={id} tone="brand" selected={id === groupId} onClick={() => onGroup(id)}>
                <span className="flex items-center gap-1.5">
                  {emoji}
                  <span className="max-w-32 truncate">{name}</span>
                </span>
              </FilterChip>
            ))}
          </div>
          {canAdd && (
            <IconButton label="گروه تازه یا ورود با کد" size={36} round onClick={() => setAdding(true)}>
              <Icon name="plus" size={17} strokeWidth={2.5} />
            </IconButton>
          )}
        </div>
      )}
      <StudyDrawer open={isAdding} onOpenChange={setAdding} title="گروه تازه">
        <SheetHeader
          title="گروه تازه"
          subtitle="خودت بساز، یا با کد دوستت برو تو گروهش"
          onClose={() => setAdding(false)}
        />
        <div className="px-4.5 pb-[max(16px,var(--study-safe-area-bottom))]">
          <ListRow
            leading={<BrandIconTile icon="plus" />}
            title="ساختن گروه تازه"
            subtitle="یه اسم و شکلک، بعد دوستات رو دعوت کن"
            onClick={() => add('create')}
          />
          <ListRow
            leading={<BrandIconTile icon="key" />}
            title="ورود با کد گروه"
            subtitle="کدی که دوستت برات فرستاده"
            onClick={() => add('code')}
          />
        </div>
      </StudyDrawer>
    </>
  )
}

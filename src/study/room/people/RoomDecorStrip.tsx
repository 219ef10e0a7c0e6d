import type { ReactNode } from 'react'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { avatarItems, itemName } from '@/avatar/data/lookItems'
import { placedWidgets } from '@/avatar/data/roomWidgets'
import { RoomWidgetArt } from '@/avatar/widgets/RoomWidgetArt'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

/** What the student has bought for the room, and the way to buy or arrange more. */
export function RoomDecorStrip({ avatar, onDecorate }: { avatar: AvatarConfig; onDecorate: () => void }) {
  const widgets = placedWidgets(avatar.widgets)
  const items = avatarItems(avatar).filter(item => !widgets.some(widget => widget === item))
  const isEmpty = widgets.length === 0 && items.length === 0
  return (
    <div className="flex items-center gap-2.5 px-3 py-2.5">
      {isEmpty ? (
        <p className="min-w-0 flex-1 truncate text-[12px] text-mut">هنوز چیزی برای اتاقت نخریدی</p>
      ) : (
        <ul
          aria-label="چیزهای اتاقت"
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
          tabIndex={0}
          className="swipe-row min-w-0 flex-1 gap-1.5 rounded-full pe-6 pointer-fine:rounded-none focus-visible:outline-offset-[-2px] [mask-image:linear-gradient(to_left,#000_calc(100%-28px),transparent)]"
        >
          {widgets.map(id => (
            <DecorChip
              key={id}
              label={itemName(id)}
              picture={
                <span className="size-4.5 overflow-hidden rounded-full">
                  <RoomWidgetArt id={id} config={{ ...avatar, motion: 'off' }} className="size-full" />
                </span>
              }
            />
          ))}
          {items.map(id => (
            <DecorChip
              key={id}
              label={itemName(id)}
              picture={<span className="mx-0.5 size-1.5 rounded-full bg-brand-mark" />}
            />
          ))}
        </ul>
      )}
      <Button
        variant="tonal"
        size="sm"
        pill
        icon={<Icon name={isEmpty ? 'plus' : 'palette'} size={15} />}
        onClick={onDecorate}
      >
        {isEmpty ? 'بخر' : 'بچین'}
      </Button>
    </div>
  )
}

const DecorChip = ({ label, picture }: { label: string; picture: ReactNode }) => (
  <li className="flex h-7.5 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-full bg-ink/5 px-2.5 font-bold text-[11.5px] text-mut">
    {picture}
    {label}
  </li>
)

/*
 * Draws the heading row of a shelf section: an icon, a title, a count in Persian digits and, if
 * asked for, a button pushed to the row's end.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon, type IconProps } from '@/ui/icons/Icon'

interface ShelfSectionHeadProps {
  icon: IconProps['name']
  title: string
  /** Left out when it is 0. */
  count: number
  /**
   * The button's label, which also decides whether there is a button.
   */
  action?: string
  /**
   * Has no effect without `action`, as only the button calls it.
   */
  onAction?: () => void
}

export function ShelfSectionHead({ icon, title, count, action, onAction }: ShelfSectionHeadProps) {
  return (
    <div className="flex h-9 items-center gap-2">
      <Icon name={icon} size={18} className="shrink-0 text-brand-text" />
      <h2 className="truncate font-black text-[16px] text-ink">{title}</h2>
      {count > 0 && <span className="font-bold text-[12.5px] text-faint">{toPersianDigits(count)}</span>}
      {action && (
        <Button
          variant="tonal"
          size="sm"
          pill
          icon={<Icon name="plus" size={14} strokeWidth={2.8} />}
          onClick={onAction}
          className="ms-auto text-[12.5px]"
        >
          {action}
        </Button>
      )}
    </div>
  )
}

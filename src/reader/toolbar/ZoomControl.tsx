/*
 * Shows the zoom level between a minus and a plus button. It does no arithmetic: a tap reports -1
 * or 1, and the new `percent` comes back from the parent. `disabled` blocks both buttons at once,
 * so the control itself knows no smallest or largest zoom.
 */
import { toPersianDigits } from '@/core/format/persian'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'

interface ZoomControlProps {
  percent: number
  disabled: boolean
  onZoom: (direction: 1 | -1) => void
}

export function ZoomControl({ percent, disabled, onZoom }: ZoomControlProps) {
  return (
    <div role="group" aria-label="بزرگ‌نمایی" className="flex shrink-0 items-center rounded-vm-md bg-raised">
      <IconButton tone="plain" label="کوچک‌نمایی" disabled={disabled} onClick={() => onZoom(-1)}>
        <Icon name="minus" size={18} />
      </IconButton>
      <span className="label-middle min-w-10 text-center font-extrabold text-[12.5px] text-ink">
        {toPersianDigits(percent)}٪
      </span>
      <IconButton tone="plain" label="بزرگ‌نمایی" disabled={disabled} onClick={() => onZoom(1)}>
        <Icon name="plus" size={18} />
      </IconButton>
    </div>
  )
}

import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { ListRow } from '@/ui/surfaces/ListRow'

interface WidgetRowProps {
  leading: ReactNode
  /** Null until the launcher has answered. */
  installed: boolean | null
  /** The gift for adding the widget, or 0. */
  offer: number
  onClick: () => void
}

export const WidgetRow = ({ leading, installed, offer, onClick }: WidgetRowProps) => (
  <ListRow
    anchor="profile.widget"
    leading={leading}
    title="ویجت صفحهٔ اصلی"
    subtitle={installed ? 'رو صفحهٔ اصلی گوشیته' : 'شعله، تایمر و تشویق رو صفحهٔ گوشی'}
    trailing={installed === null ? undefined : <RowBadge installed={installed} offer={offer} />}
    onClick={onClick}
  />
)

function RowBadge({ installed, offer }: { installed: boolean; offer: number }) {
  if (installed) {
    return (
      <Badge tone="brand" icon={<Icon name="check" size={12} strokeWidth={3} />}>
        اضافه شده
      </Badge>
    )
  }
  if (offer > 0) {
    return (
      <Badge tone="gold">
        <bdi dir="ltr">+{toPersianDigits(offer)}</bdi> آفرین
      </Badge>
    )
  }
  return <Badge>اضافه کن</Badge>
}

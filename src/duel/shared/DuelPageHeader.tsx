import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'

interface DuelPageHeaderProps {
  title: string
  subtitle?: string
  onBack: () => void
}

export function DuelPageHeader({ title, subtitle, onBack }: DuelPageHeaderProps) {
  return (
    <header className="flex items-center gap-2.5 pt-[calc(var(--study-safe-area-top)+8px)] pb-1">
      <IconButton label="بازگشت" onClick={onBack}>
        <Icon name="back" />
      </IconButton>
      <div className="min-w-0 flex-1">
        <h1 className="truncate font-black text-[18px] text-ink">{title}</h1>
        {subtitle && <p className="truncate text-[12px] text-mut">{subtitle}</p>}
      </div>
    </header>
  )
}

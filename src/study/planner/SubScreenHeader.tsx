/*
 * Renders the top row of a sub-screen: a back button, a title above one line of detail, and an
 * optional control at the end.
 */
import type { ReactNode } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'

interface SubScreenHeaderProps {
  title: string
  /**
   * Kept to a single row: text that is too long is cut off with an ellipsis.
   */
  line: string
  onBack: () => void
  action?: ReactNode
}

export function SubScreenHeader({ title, line, onBack, action }: SubScreenHeaderProps) {
  return (
    <header className="flex items-center gap-3">
      <IconButton label="برگشت به برنامهٔ روز" onClick={onBack}>
        <Icon name="back" size={18} />
      </IconButton>
      <div className="min-w-0 flex-1">
        <h2 className="font-black text-[17px] text-ink">{title}</h2>
        <p className="truncate text-[12px] text-mut">{line}</p>
      </div>
      {action}
    </header>
  )
}

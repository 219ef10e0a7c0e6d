import type { ReactNode, Ref } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface StickyPageBarProps {
  ref: Ref<HTMLElement>
  /** True while content lies under the bar, which then needs a background of its own. */
  isStuck: boolean
  onBack: () => void
  /** Limits the row to the width of the page's content. */
  widthClass: string
  children: ReactNode
}

export function StickyPageBar({ ref, isStuck, onBack, widthClass, children }: StickyPageBarProps) {
  return (
    <header
      ref={ref}
      className={mergeClassNames(
        'sticky top-0 z-10 border-b pt-[calc(var(--study-safe-area-top)+6px)] pb-2 transition-colors duration-200',
        isStuck ? 'border-line bg-bg/87 backdrop-blur-lg' : 'border-transparent',
      )}
    >
      <div className={mergeClassNames('mx-auto flex items-center gap-2.5 px-4.5', widthClass)}>
        <IconButton label="برگشت" onClick={onBack}>
          <Icon name="back" />
        </IconButton>
        {children}
      </div>
    </header>
  )
}

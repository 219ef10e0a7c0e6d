import { useEffect, useRef } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { useScreenActive } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'

interface DuelPageHeaderProps {
  title: string
  subtitle?: string
  onBack: () => void
}

/** A sheet that closes under the new page has gone by then. */
const settledMs = 400

export function DuelPageHeader({ title, subtitle, onBack }: DuelPageHeaderProps) {
  const heading = useRef<HTMLHeadingElement>(null)
  const isActive = useScreenActive()
  useEffect(() => {
    if (!isActive) return
    // The focus is lost with the page or the sheet that led here. Here, screen readers begin with the title.
    const clock = setTimeout(() => {
      if (document.activeElement === document.body) heading.current?.focus({ preventScroll: true })
    }, settledMs)
    return () => clearTimeout(clock)
  }, [isActive])

  return (
    <header className="flex items-center gap-2.5 pt-[calc(var(--study-safe-area-top)+8px)] pb-1">
      <IconButton label="بازگشت" onClick={onBack}>
        <Icon name="back" />
      </IconButton>
      <div className="min-w-0 flex-1">
        <h1 ref={heading} tabIndex={-1} className="truncate font-black text-[18px] text-ink outline-none">
          {title}
        </h1>
        {subtitle && <p className="truncate text-[12px] text-mut">{subtitle}</p>}
      </div>
    </header>
  )
}

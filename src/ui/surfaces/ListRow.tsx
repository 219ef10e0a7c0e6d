import type { MouseEvent, ReactNode } from 'react'
import { openInApp } from '@/core/history/openInApp'
import { coachAttr } from '../activity/coachTarget'
import { mergeClassNames } from '../mergeClassNames'

interface ListRowProps {
  leading?: ReactNode
  title: ReactNode
  subtitle?: ReactNode
  trailing?: ReactNode
  onClick?: () => void
  href?: string
  /** The target name that guided tours look for. */
  anchor?: string
  className?: string
}

export function ListRow({ leading, title, subtitle, trailing, onClick, href, anchor, className }: ListRowProps) {
  const row = {
    ...(anchor && coachAttr(anchor)),
    dir: 'rtl',
    className: mergeClassNames(
      'flex min-h-14 w-full items-center gap-3 border-line border-b py-2.5 text-right last:border-b-0',
      (href || onClick) && '-outline-offset-2 active:bg-raised/60',
      className,
    ),
    children: (
      <>
        {leading}
        <span className="min-w-0 flex-1">
          <span className="block truncate font-bold text-[14px] text-ink">{title}</span>
          {subtitle && <span className="block truncate text-[11.5px] text-faint">{subtitle}</span>}
        </span>
        {trailing}
      </>
    ),
  }
  if (href && /^https?:/.test(href))
    return <a {...row} href={href} target="_blank" rel="noreferrer" onClick={onClick} />
  if (href) {
    const follow = (event: MouseEvent<HTMLAnchorElement>) => {
      onClick?.()
      openInApp(event)
    }
    // A screen's route belongs to the root page, wherever the row stands.
    return <a {...row} href={href.startsWith('#') ? `/${href}` : href} onClick={follow} />
  }
  return onClick ? <button {...row} type="button" onClick={onClick} /> : <div {...row} />
}

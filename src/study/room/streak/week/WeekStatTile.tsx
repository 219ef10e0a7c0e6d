import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface WeekStatTileProps {
  icon: ReactNode
  /** Classes that colour the icon's box. */
  iconTone: string
  label: string
  trailing?: ReactNode
  /** Makes the tile a button. */
  onClick?: () => void
  children: ReactNode
}

export function WeekStatTile({ icon, iconTone, label, trailing, onClick, children }: WeekStatTileProps) {
  const tile = {
    className: mergeClassNames(
      'flex min-w-0 flex-col justify-between gap-1.5 rounded-vm-lg bg-sunk p-3 text-start inset-ring inset-ring-line',
      onClick && 'press-98',
    ),
    children: (
      <>
        <span className="flex w-full items-center gap-2">
          <span className={mergeClassNames('grid size-7 shrink-0 place-items-center rounded-[9px]', iconTone)}>
            {icon}
          </span>
          <span className="min-w-0 flex-1 truncate font-extrabold text-[11.5px] text-mut">{label}</span>
          {trailing}
        </span>
        {children}
      </>
    ),
  }
  return onClick ? <button type="button" onClick={onClick} {...tile} /> : <div {...tile} />
}

interface StatFigureProps {
  /** In Persian digits. */
  n: string
  unit: string
  /** Shown in place of the figure. */
  empty?: string
  /** A text colour class. */
  tone?: string
}

export function StatFigure({ n, unit, empty, tone = 'text-ink' }: StatFigureProps) {
  if (empty) return <span className="flex min-h-8 items-center font-extrabold text-[15px] text-faint">{empty}</span>
  return (
    <span className="flex h-8 items-baseline gap-1.5">
      <span className={mergeClassNames('font-black text-[24px] leading-8', tone)}>{n}</span>
      <span className="font-bold text-[11.5px] text-faint">{unit}</span>
    </span>
  )
}

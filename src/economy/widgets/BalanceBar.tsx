import type { CSSProperties, ReactNode } from 'react'
import { gradients } from '@/ui/theme/tokens'

const between = ([from, , to]: readonly string[]) => `linear-gradient(${from}, ${to})`

/** How each part of a velmor balance is painted. */
export const barFills = {
  free: { background: between(gradients.free) },
  reserve: { background: between(gradients.reserve) },
  gift: {
    background: 'repeating-linear-gradient(135deg, var(--vm-gift-hatch) 0 2.5px, transparent 2.5px 5px)',
    boxShadow: 'inset 0 0 0 1px var(--vm-gift-hatch)',
  },
} satisfies Record<string, CSSProperties>
type BarFill = keyof typeof barFills

export interface BalanceBarPart {
  key: string
  amount: number
  fill: BarFill
  children?: ReactNode
}

/** A balance as a bar of its parts; the label tells screen readers all of it. */
export function BalanceBar({ parts, label }: { parts: BalanceBarPart[]; label: string }) {
  return (
    <div role="img" aria-label={label} className="flex h-2.5 gap-[3px] overflow-hidden rounded-full bg-sunk">
      {parts
        .filter(({ amount }) => amount > 0)
        .map(({ key, amount, fill, children }) => (
          <span
            key={key}
            className="h-full min-w-2 basis-0 overflow-hidden rounded-full"
            style={{ flexGrow: amount, ...barFills[fill] }}
          >
            {children}
          </span>
        ))}
    </div>
  )
}

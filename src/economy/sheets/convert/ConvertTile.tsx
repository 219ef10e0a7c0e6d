import type { ReactNode } from 'react'
import { formatPersianNumber } from '@/core/format/persian'
import { CountUp } from '@/ui/indicators/CountUp'
import { mergeClassNames } from '@/ui/mergeClassNames'

const tones = {
  gold: { tile: 'bg-gold-quiet text-gold-text inset-ring-gold/30', chip: 'bg-gold/15' },
  brand: { tile: 'bg-brand-quiet text-brand-text inset-ring-brand-mark/30', chip: 'bg-brand-mark/15' },
}

interface ConvertTileProps {
  tone: keyof typeof tones
  art: ReactNode
  label: string
  /** The balance after the conversion. */
  value: number
  change: string
  /** The balance before it. */
  from: number
}

export function ConvertTile({ tone, art, label, value, change, from }: ConvertTileProps) {
  return (
    <div
      role="img"
      aria-label={`${label}: ${formatPersianNumber(from)}، بعد از تبدیل ${formatPersianNumber(value)}`}
      className={mergeClassNames('flex min-w-0 flex-col items-center rounded-vm-xl p-3 inset-ring', tones[tone].tile)}
    >
      <span className="flex h-21 items-center">{art}</span>
      <span className="mt-1 font-bold text-[12px] text-mut">{label}</span>
      <CountUp value={value} format={formatPersianNumber} className="font-black text-[26px] tabular-nums" />
      <span className="flex flex-wrap items-center justify-center gap-x-1.5 text-[11.5px]">
        <span className="text-mut">از {formatPersianNumber(from)}</span>
        <span dir="ltr" className={mergeClassNames('rounded-full px-1.5 font-extrabold', tones[tone].chip)}>
          {change}
        </span>
      </span>
    </div>
  )
}

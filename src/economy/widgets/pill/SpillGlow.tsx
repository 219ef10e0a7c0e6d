import type { CSSProperties, ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './balancePill.module.css'
import { type PillTone, pillToneRgb } from './pillTone'

/** Lets an icon stand out of its pill, with a soft glow of the pill's colour around it. */
export function SpillGlow({ tone, margin, children }: { tone: PillTone; margin: string; children: ReactNode }) {
  return (
    <span
      aria-hidden
      className={mergeClassNames('vm-spill', css.spill)}
      style={{ margin, '--vm-spill-glow': pillToneRgb[tone] } as CSSProperties}
    >
      {children}
    </span>
  )
}

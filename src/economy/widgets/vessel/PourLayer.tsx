import type { CSSProperties, ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { PourMove } from '../vesselPour'
import css from './velmorVessel.module.css'

/** A layer of the flask that a pour moves as a whole. */
export const PourLayer = ({ move, children }: { move?: PourMove; children: ReactNode }) => (
  <g
    data-poured
    className={mergeClassNames(css.layer, move?.className)}
    style={{ '--from': `${move?.from ?? 0}px` } as CSSProperties}
  >
    {children}
  </g>
)

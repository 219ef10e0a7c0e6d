import type { CSSProperties } from 'react'
import css from './coachCard.module.css'

interface CoachProgressProps {
  index: number
  total: number
  count: string
  /** Shows only the bar, without the count. */
  bare?: boolean
}

export function CoachProgress({ index, total, count, bare = false }: CoachProgressProps) {
  const style = { '--from': index / total, '--to': (index + 1) / total } as CSSProperties
  return (
    <span role="img" aria-label={count} className={css.progress}>
      {!bare && <span>{count}</span>}
      <span className={css.track}>
        <i style={style} />
      </span>
    </span>
  )
}

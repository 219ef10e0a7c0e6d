/*
 * Shows a study time as a bold number with a smaller unit beside it. Both come from one
 * studyTimeValue call on the same seconds, so a caller passes raw seconds and never picks the
 * unit.
 */
import { studyTimeValue } from '@/core/format/durations'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface MinutesLabelProps {
  seconds: number
  className?: string
  unitClassName?: string
}

export function MinutesLabel({ seconds, className, unitClassName = 'text-faint' }: MinutesLabelProps) {
  const { value, unit } = studyTimeValue(seconds)
  return (
    <span className="inline-flex items-baseline gap-1 whitespace-nowrap">
      <bdi className={mergeClassNames('font-bold tabular-nums', className)}>{value}</bdi>
      <span className={mergeClassNames('font-bold text-[10.5px]', unitClassName)}>{unit}</span>
    </span>
  )
}

/*
 * Shows an amount of afarin as a bold number with its unit beside it. The value is rounded and
 * then held at zero, so 12.6 reads as 13 and -3 as 0.
 */
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface AfarinLabelProps {
  value: number
  className?: string
  unitClassName?: string
}

export const AfarinLabel = ({ value, className, unitClassName = 'text-faint' }: AfarinLabelProps) => (
  <span className="inline-flex items-baseline gap-1 whitespace-nowrap">
    <bdi className={mergeClassNames('font-bold tabular-nums', className)}>
      {toPersianDigits(Math.max(0, Math.round(value)))}
    </bdi>
    <span className={mergeClassNames('font-bold text-[10.5px]', unitClassName)}>آفرین</span>
  </span>
)

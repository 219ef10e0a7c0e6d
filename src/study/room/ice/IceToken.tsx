import { toPersianDigits } from '@/core/format/persian'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** One piece of ice, which keeps the flame alight over a day without study. */
export function IceToken({ spent = false, size = 28 }: { spent?: boolean; size?: number }) {
  return (
    <span
      className={mergeClassNames(
        'grid shrink-0 place-items-center rounded-full',
        spent ? 'bg-raised text-faint inset-ring inset-ring-line' : 'bg-grad-ice shadow-vm-ice',
      )}
      style={{ width: size, height: size }}
    >
      <IceFlameIcon size={Math.round(0.56 * size)} tone={spent ? 'spent' : 'on-ice'} />
    </span>
  )
}

/** This month's ice: what is left first, then what is spent. */
export function IceTokenRow({ left, perMonth, size }: { left: number; perMonth: number; size?: number }) {
  const label = `${toPersianDigits(left)} یخ از ${toPersianDigits(perMonth)} یخ این ماه مونده`
  return (
    <span role="img" aria-label={label} className="flex shrink-0 gap-1.5">
      {Array.from({ length: perMonth }, (_, index) => (
        <IceToken key={index} spent={index >= left} size={size} />
      ))}
    </span>
  )
}

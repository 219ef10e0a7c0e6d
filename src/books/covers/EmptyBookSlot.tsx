import { Icon } from '@/ui/icons/Icon'
import { BookBlock } from './BookBlock'

interface EmptyBookSlotProps {
  w?: number
  h?: number
  label?: string
  tiltY?: number
  tiltX?: number
}

/** A place on the shelf that waits for a book. The caller makes it a button. */
export function EmptyBookSlot({ w = 150, h = 210, label, tiltY = 26, tiltX = 8 }: EmptyBookSlotProps) {
  const frame =
    w < 60
      ? { inset: Math.max(2, 0.12 * w), borderWidth: 1, borderRadius: 2 }
      : { inset: Math.max(6, 0.055 * w), borderWidth: 2, borderRadius: Math.max(5, 0.045 * w) }
  const plus =
    w < 60
      ? { size: Math.round(0.5 * w), strokeWidth: 3 }
      : { size: Math.round(Math.max(18, 0.17 * w)), strokeWidth: 2.4 }
  return (
    <BookBlock
      w={w}
      h={h}
      pages={300}
      tiltY={tiltY}
      tiltX={tiltX}
      interactive={false}
      board={['var(--vm-slot-board)', 'var(--vm-slot-board-soft)']}
      faceBackground="var(--vm-surf)"
    >
      <span
        dir="rtl"
        className="absolute flex flex-col items-center justify-center border-line-strong border-dashed text-mut"
        style={{ ...frame, gap: Math.max(6, 0.06 * w) }}
      >
        <Icon name="plus" color="var(--vm-brand-text)" {...plus} />
        {label && (
          <span className="text-center font-extrabold leading-tight" style={{ fontSize: Math.max(11, 0.082 * w) }}>
            {label}
          </span>
        )}
      </span>
    </BookBlock>
  )
}

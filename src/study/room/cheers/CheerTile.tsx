import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type CheerKind, cheerColors, cheerTable } from '../data/cheers'
import { CheerBadge } from './CheerBadge'
import { CheerBurst } from './CheerBurst'

const layouts = {
  stack: { look: 'h-26 flex-col justify-center gap-1.5 px-1 text-center', badge: 40, glow: '50% 22%' },
  row: { look: 'h-17 gap-2 px-2 text-start', badge: 42, glow: '100% 50%' },
}

const states = {
  off: { ring: 'inset-ring inset-ring-line-strong', check: null },
  on: { ring: 'inset-ring-2 inset-ring-brand-mark', check: 'bg-brand text-on-brand' },
  /** Chosen, but not sent yet. */
  basket: { ring: 'inset-ring-2 inset-ring-gold', check: 'bg-gold text-on-brand' },
}

interface CheerTileProps {
  kind: CheerKind
  state: keyof typeof states
  /** The short line under the label. */
  meta: ReactNode
  /** The tile's name for screen readers. */
  label: string
  disabled: boolean
  layout?: keyof typeof layouts
  shineDelaySeconds?: number
  /** The number of times that this cheer was sent; each new number plays a burst. */
  burst?: number
  onClick: () => void
}

/** One kind of cheer to choose or to send. */
export function CheerTile({
  kind,
  state,
  meta,
  label,
  disabled,
  layout = 'stack',
  shineDelaySeconds,
  burst,
  onClick,
}: CheerTileProps) {
  const { look, badge, glow } = layouts[layout]
  const { ring, check } = states[state]
  return (
    <button
      type="button"
      aria-label={label}
      aria-pressed={state !== 'off'}
      // A tile that was pressed is disabled while it sends, and a truly disabled button would lose the keyboard's focus.
      aria-disabled={disabled || undefined}
      onClick={disabled ? undefined : onClick}
      className={mergeClassNames(
        'relative flex min-w-0 items-center rounded-vm-lg bg-surf',
        look,
        ring,
        disabled ? 'cursor-default' : 'press-96',
        disabled && state === 'off' && 'opacity-50',
      )}
      style={{ backgroundImage: `radial-gradient(circle at ${glow}, ${cheerColors(kind).to}33, transparent 66%)` }}
    >
      <CheerBadge
        kind={kind}
        size={badge}
        shine={shineDelaySeconds !== undefined}
        shineDelaySeconds={shineDelaySeconds}
      />
      <span className="min-w-0 max-w-full">
        <span className="block truncate font-extrabold text-[12.5px] text-ink">{cheerTable[kind].label}</span>
        <span
          className={mergeClassNames(
            'flex min-w-0 items-center gap-0.75 truncate font-bold text-[11px] text-mut',
            layout === 'stack' && 'justify-center',
          )}
        >
          {meta}
        </span>
      </span>
      {check && (
        <span
          className={mergeClassNames('absolute end-1.5 top-1.5 grid size-4.5 place-items-center rounded-full', check)}
        >
          <Icon name="check" size={11} strokeWidth={3.4} />
        </span>
      )}
      {burst !== undefined && <CheerBurst key={burst} kind={kind} />}
    </button>
  )
}

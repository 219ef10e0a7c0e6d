import { Children, type ReactNode } from 'react'
import { Icon } from '../icons/Icon'
import { mergeClassNames } from '../mergeClassNames'

interface FeatureCardProps {
  /** Stands in a square of 44 px at the start. */
  tile?: ReactNode
  title: ReactNode
  subtitle?: ReactNode
  /** The text of a small pill in the tone's colour; shown with a tone only. */
  cta?: ReactNode
  trailing?: ReactNode
  onClick?: () => void
  /** The accessible name of the head as a button. */
  label?: string
  disabled?: boolean
  /** Tints the card; a colour in the form #RRGGBB. */
  tone?: string
  children?: ReactNode
}

export function FeatureCard({
  tile,
  title,
  subtitle,
  cta,
  trailing,
  onClick,
  label,
  disabled,
  tone,
  children,
}: FeatureCardProps) {
  const head = (
    <>
      {tile && <span className="grid size-11 shrink-0 place-items-center">{tile}</span>}
      <span className="min-w-0 flex-1">
        <span className="block truncate font-bold text-[15px] text-ink">{title}</span>
        {subtitle && <span className="line-clamp-2 text-[12px] text-mut leading-relaxed">{subtitle}</span>}
      </span>
      {cta && tone && (
        <span
          className="shrink-0 rounded-full px-3 py-1.5 font-extrabold text-[12px] text-on-brand"
          style={{ background: tone }}
        >
          {cta}
        </span>
      )}
      {trailing ??
        (onClick && !cta && <Icon name="chev" size={15} strokeWidth={2.4} className="shrink-0 rotate-90 text-faint" />)}
    </>
  )
  const headLook = 'flex min-h-17 w-full items-center gap-3 px-3.5 py-3 text-right'
  const body = Children.toArray(children)
  return (
    <section
      dir="rtl"
      className={mergeClassNames('min-w-0 rounded-vm-xl bg-surf', !tone && 'shadow-vm-card')}
      style={tone ? tint(tone) : undefined}
    >
      {onClick ? (
        <button
          type="button"
          aria-label={label}
          disabled={disabled}
          onClick={onClick}
          className={mergeClassNames(headLook, 'press-96 rounded-vm-xl disabled:opacity-70')}
        >
          {head}
        </button>
      ) : (
        <div className={headLook}>{head}</div>
      )}
      {body.length > 0 && <div className="px-3.5 pb-3.5">{body}</div>}
    </section>
  )
}

const tint = (tone: string) => ({
  background: `linear-gradient(160deg, ${tone}30 0%, ${tone}10 45%, ${tone}05 100%), var(--vm-surf)`,
  boxShadow: `inset 0 0 0 1px ${tone}38`,
})

/** Stands where a FeatureCard will be, while its data loads. */
export function FeatureCardSkeleton() {
  return (
    <div aria-hidden dir="rtl" className="flex h-17 items-center gap-3 rounded-vm-xl bg-surf px-3.5 shadow-vm-card">
      <span className="size-11 shrink-0 rounded-[14px] bg-sunk" />
      <span className="flex-1 space-y-2">
        <span className="block h-3.5 w-2/5 rounded-full bg-sunk" />
        <span className="block h-3 w-3/5 rounded-full bg-sunk opacity-70" />
      </span>
    </div>
  )
}

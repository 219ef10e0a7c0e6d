import type { ComponentProps, ReactNode } from 'react'
import { isFinalControl } from '../activity/finalTaps'
import { useStrayTap } from '../activity/strayTaps'
import { mergeClassNames } from '../mergeClassNames'

const veil =
  'after:absolute after:inset-0 after:rounded-[inherit] after:bg-white after:opacity-0 after:transition-opacity after:duration-200'

const variants = {
  primary: `bg-grad-brand text-on-brand shadow-vm-brand hover:after:opacity-8 ${veil}`,
  ember: `bg-grad-ember text-on-brand shadow-vm-ember hover:after:opacity-8 ${veil}`,
  gold: `bg-grad-gold text-on-brand shadow-[0_10px_26px_-12px_rgb(var(--vm-gold-rgb)/80%),inset_0_1px_0_rgb(255_255_255/45%)] hover:after:opacity-8 ${veil}`,
  secondary: 'bg-raised text-ink inset-ring inset-ring-line-strong hover:bg-hover',
  tonal: `bg-brand-quiet text-brand-text hover:after:opacity-6 ${veil}`,
  outline: 'text-ink inset-ring-[1.5px] inset-ring-line-strong hover:text-brand-text hover:inset-ring-brand-text',
  ghost: 'text-mut hover:bg-raised hover:text-ink',
  danger: 'bg-danger-quiet text-danger inset-ring inset-ring-danger/35',
  glass: 'bg-white/8 text-ink inset-ring inset-ring-white/16 backdrop-blur-md hover:bg-white/14',
}

/** The grey that a disabled gradient lies under; its label stays above. */
const greys: Partial<Record<keyof typeof variants, string>> = {
  primary: 'after:-z-1 after:bg-[rgb(215_215_215)] after:opacity-50',
  ember: 'after:-z-1 after:bg-[rgb(157_157_157)] after:opacity-50',
  gold: 'after:-z-1 after:bg-[rgb(199_199_199)] after:opacity-50',
}

const sizes = {
  xs: 'h-7 gap-1 px-2.5 text-[12px] rounded-vm-xs',
  sm: 'h-9 gap-1.5 px-3.5 text-[13.5px] rounded-vm-sm',
  md: 'h-11 gap-2 px-4.5 text-[15px] rounded-[15px]',
  lg: 'h-13 gap-2 px-5.5 text-[16px] rounded-[17px]',
  xl: 'h-15 gap-2.5 px-6.5 text-[17px] rounded-[20px]',
}

interface ButtonLook {
  variant?: keyof typeof variants
  size?: keyof typeof sizes
  /** Fully rounded. */
  pill?: boolean
  /** As wide as its container. */
  block?: boolean
  disabled?: boolean
  className?: string
}

/** The look alone, for links and for buttons with a movement of their own. */
export function buttonClasses({ variant = 'primary', size = 'md', pill, block, disabled, className }: ButtonLook) {
  return mergeClassNames(
    'relative isolate inline-flex max-w-full shrink-0 items-center justify-center font-extrabold whitespace-nowrap select-none',
    'transition-[color,background-color,box-shadow] duration-200',
    variants[variant],
    sizes[size],
    pill && 'rounded-full',
    block && 'w-full',
    disabled && ['pointer-events-none opacity-40', greys[variant]],
    className,
  )
}

interface ButtonProps extends ButtonLook, Omit<ComponentProps<'button'>, keyof ButtonLook> {
  loading?: boolean
  /**
   * What the button does can't be taken back, so it takes no second tap on what has stood in its place. A red button is
   * final by itself, and so is one that shows a price.
   */
  isFinal?: boolean
  icon?: ReactNode
  trailing?: ReactNode
}

export function Button({
  variant,
  size,
  pill,
  block,
  loading = false,
  icon,
  trailing,
  disabled = false,
  isFinal = variant === 'danger',
  className,
  onClick,
  children,
  ...rest
}: ButtonProps) {
  const inactive = disabled || loading
  const isStrayTap = useStrayTap(isFinal)
  return (
    <button
      type="button"
      aria-busy={loading || undefined}
      {...rest}
      disabled={inactive}
      data-final={isFinal || undefined}
      onClick={event => (isFinalControl(event.currentTarget) && isStrayTap(event)) || onClick?.(event)}
      className={buttonClasses({
        variant,
        size,
        pill,
        block,
        disabled: inactive,
        className: mergeClassNames('press-96', className),
      })}
    >
      {loading ? (
        <span
          aria-hidden="true"
          className="size-4 animate-spin rounded-full border-2 border-current border-t-transparent"
        />
      ) : (
        icon
      )}
      {children != null && <span className="label-middle truncate">{children}</span>}
      {!loading && trailing}
    </button>
  )
}

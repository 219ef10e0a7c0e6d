import type { ComponentProps } from 'react'
import { mergeClassNames } from '../mergeClassNames'

const tones = {
  plain: 'text-ink hover:bg-raised',
  surface: 'bg-surf text-ink inset-ring inset-ring-line hover:bg-raised',
  brand: 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand/55',
  glass: 'bg-black/35 text-white inset-ring inset-ring-white/18 backdrop-blur-md',
}

interface IconButtonProps extends ComponentProps<'button'> {
  /** Read out, and shown when the pointer rests on it. */
  label: string
  /** Edge length in px. */
  size?: number
  tone?: keyof typeof tones
  /** A full circle. */
  round?: boolean
}

export function IconButton({
  label,
  size = 40,
  tone = 'surface',
  round,
  className,
  style,
  children,
  ...rest
}: IconButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      {...rest}
      className={mergeClassNames(
        'press-92 inline-flex shrink-0 items-center justify-center select-none disabled:pointer-events-none disabled:opacity-40',
        round ? 'rounded-full' : 'rounded-vm-md',
        tones[tone],
        className,
      )}
      style={{ width: size, height: size, ...style }}
    >
      {children}
    </button>
  )
}

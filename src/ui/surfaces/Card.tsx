import type { ComponentProps } from 'react'
import { mergeClassNames } from '../mergeClassNames'

const tones = {
  surface: 'bg-surf shadow-vm-card',
  raised: 'bg-raised inset-ring inset-ring-line-strong',
  brand:
    'bg-surf bg-radial-[ellipse_120%_110%_at_100%_0%] from-brand/14 to-transparent to-60% inset-ring inset-ring-brand/30',
  sunk: 'bg-sunk inset-ring inset-ring-line',
}
const pads = { none: '', sm: 'p-3', md: 'p-3.5', lg: 'p-4' }

interface CardProps extends ComponentProps<'div'> {
  tone?: keyof typeof tones
  pad?: keyof typeof pads
}

export function Card({ tone = 'surface', pad = 'md', className, ...rest }: CardProps) {
  return <div {...rest} className={mergeClassNames('min-w-0 rounded-vm-xl', tones[tone], pads[pad], className)} />
}

import type { ReactNode } from 'react'
import { mergeClassNames } from '../mergeClassNames'

const tones = {
  neutral: 'bg-raised text-mut',
  brand: 'bg-brand-quiet text-brand-text',
  ember: 'bg-ember-quiet text-ember-text',
  gold: 'bg-gold-quiet text-gold-text',
  info: 'bg-info-quiet text-info',
  violet: 'bg-violet-quiet text-violet',
  danger: 'bg-danger-quiet text-danger',
}

export interface BadgeProps {
  children: ReactNode
  tone?: keyof typeof tones
  icon?: ReactNode
  className?: string
}

export function Badge({ children, tone = 'neutral', icon, className }: BadgeProps) {
  return (
    <span
      className={mergeClassNames(
        'inline-flex items-center gap-1 whitespace-nowrap rounded-full px-2 py-0.5 font-extrabold text-[10.5px]',
        tones[tone],
        className,
      )}
    >
      {icon}
      {children}
    </span>
  )
}

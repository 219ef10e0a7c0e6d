import type { ComponentProps } from 'react'
import { Icon } from '@/ui/icons/Icon'
import css from './steps.module.css'

/** The dot before a step: waiting, at work, done, or given up. */
export function StepMark({ status, ...rest }: { status: string } & ComponentProps<'span'>) {
  return (
    <span aria-hidden className={css.mark} data-status={status} {...rest}>
      {status === 'active' && (
        <span className="absolute inset-0 animate-spin rounded-full border-2 border-transparent border-t-brand-mark" />
      )}
      {status === 'done' && <Icon name="check" size={11} strokeWidth={3.4} />}
    </span>
  )
}

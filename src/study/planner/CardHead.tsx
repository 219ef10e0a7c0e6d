import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

const tones = { brand: 'bg-brand-quiet text-brand-text', ember: 'bg-ember-quiet text-ember-text' }

interface CardHeadProps {
  icon: ReactNode
  tone?: keyof typeof tones
  title: string
  line: string
  /** It is shown at the end of the row. */
  children?: ReactNode
}

/** The head is made of spans, so that it can also be the content of a button. */
export function CardHead({ icon, tone = 'brand', title, line, children }: CardHeadProps) {
  return (
    <span className="flex w-full items-center gap-2.5 text-start">
      <span className={mergeClassNames('grid size-9 shrink-0 place-items-center rounded-vm-md', tones[tone])}>
        {icon}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[13.5px] text-ink">{title}</span>
        <span className="block text-[11.5px] text-mut">{line}</span>
      </span>
      {children}
    </span>
  )
}

export const cardButtonLook = 'press-98 min-w-0 rounded-vm-lg bg-surf p-3 inset-ring inset-ring-line hover:bg-raised'

import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

const tones = {
  plain: 'bg-ink/6 text-mut',
  strong: 'bg-brand-quiet text-brand-text',
  warm: 'bg-ember/14 text-ember-text',
}

export const ExamChip = ({ tone = 'plain', children }: { tone?: keyof typeof tones; children: ReactNode }) => (
  <span className={mergeClassNames('rounded-full px-2.5 py-1 font-extrabold text-[11px]', tones[tone])}>
    {children}
  </span>
)

import type { BadgeProps } from '@/ui/surfaces/Badge'

type Tone = NonNullable<BadgeProps['tone']> | 'teal'

/** The colour of a question's chip, by its kind. */
export const quizTypeTones: Partial<Record<string, Tone>> = {
  mcq: 'brand',
  fill_blank: 'info',
  essay: 'ember',
  true_false: 'violet',
  matching: 'gold',
  ordering: 'teal',
  problem: 'info',
}

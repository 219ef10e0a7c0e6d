import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import type { RubricCheck } from '../quizRecords'

/** One point that an essay was examined for. The rows come in one after another. */
export function RubricCheckRow({ check: { met, text }, index }: { check: RubricCheck; index: number }) {
  return (
    <m.li
      data-met={met}
      initial={{ opacity: 0, x: 10 }}
      animate={{ opacity: 1, x: 0 }}
      transition={{ delay: 0.12 * index }}
      className={mergeClassNames('flex items-start gap-2 text-[13.5px] leading-6', met ? 'text-ink' : 'text-mut')}
    >
      <span
        className={mergeClassNames(
          'mt-0.5 grid size-5 shrink-0 place-items-center rounded-full',
          met ? 'bg-brand text-on-brand' : 'bg-danger-quiet text-danger',
        )}
      >
        <Icon name={met ? 'check' : 'x'} size={11} strokeWidth={3.4} label={met ? 'گفتی' : 'نگفتی'} />
      </span>
      {text}
    </m.li>
  )
}

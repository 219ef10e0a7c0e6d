import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { CardText } from './CardText'
import teach from './teach.module.css'

interface GuidedStepsProps {
  steps: readonly string[]
  /** How many steps are shown; all, if absent. */
  shown?: number
  /** The result, shown below the last step. */
  answer?: string
  /** Lets a step that was just revealed move in. */
  animate?: boolean
}

/** A worked solution, step by step. */
export function GuidedSteps({ steps, shown = steps.length, answer, animate = false }: GuidedStepsProps) {
  const visible = steps.slice(0, shown)
  const isComplete = visible.length === steps.length
  return (
    <ol className="flex flex-col">
      {visible.map((step, i) => (
        <Row
          key={i}
          mark={toPersianDigits(i + 1)}
          className={animate && i > 0 && i === visible.length - 1 ? teach.stepIn : undefined}
        >
          <CardText text={step} />
        </Row>
      ))}
      {!isComplete && (
        <Row key="hidden" mark={toPersianDigits(visible.length + 1)} look="hidden">
          اول خودت حدس بزن قدم بعد چیه…
        </Row>
      )}
      {isComplete && answer && (
        <Row key="result" mark={<Icon name="check" size={13} strokeWidth={3} />} look="result">
          <span className="me-1 font-bold text-[12px] text-brand-text">جواب</span> <CardText text={answer} inline />
        </Row>
      )}
    </ol>
  )
}

const looks = {
  step: { mark: 'bg-brand-quiet text-brand-text', text: '' },
  hidden: { mark: 'text-faint inset-ring-[1.5px] inset-ring-line-strong', text: 'text-faint' },
  result: {
    mark: 'bg-grad-brand text-on-brand',
    text: 'rounded-vm-md bg-brand-quiet px-3 py-1.5 font-extrabold text-ink',
  },
}

interface RowProps {
  mark: ReactNode
  look?: keyof typeof looks
  className?: string
  children: ReactNode
}

/** The line between two marks belongs to the upper one. */
const connector =
  'not-last:before:absolute not-last:before:start-[11px] not-last:before:top-7 not-last:before:bottom-0.5 not-last:before:w-0.5 not-last:before:rounded-full not-last:before:bg-line-strong'

function Row({ mark, look = 'step', className, children }: RowProps) {
  return (
    <li
      data-hidden={look === 'hidden' || undefined}
      data-result={look === 'result' || undefined}
      className={mergeClassNames('relative flex gap-2.5 pb-3 last:pb-0', connector, className)}
    >
      <span
        className={mergeClassNames(
          'mt-0.5 grid size-6 shrink-0 place-items-center rounded-full font-extrabold text-[12px]',
          looks[look].mark,
        )}
      >
        <span className="label-middle leading-none">{mark}</span>
      </span>
      <div className={mergeClassNames('min-w-0 flex-1 text-[14px] leading-7', looks[look].text)}>{children}</div>
    </li>
  )
}

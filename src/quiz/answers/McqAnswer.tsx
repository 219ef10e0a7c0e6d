import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { MathText } from '@/zerivu/math/MathText'
import css from './answers.module.css'
import { type ChoiceAnswerProps, type ChoiceState, useChoice } from './useChoice'

const rowLooks: Record<ChoiceState, string> = {
  wait: 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark',
  dim: 'bg-raised inset-ring inset-ring-line opacity-55',
  ok: `bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark ${css.pulse}`,
  no: `bg-danger-quiet inset-ring-[1.5px] inset-ring-danger ${css.shake}`,
}

const keyLooks: Record<ChoiceState, string> = {
  wait: 'text-brand-text',
  dim: 'bg-hover text-mut',
  ok: 'bg-grad-brand text-on-brand',
  no: 'bg-danger text-bg',
}

/** A question with options, of which one tap chooses and sends one. */
export function McqAnswer(props: ChoiceAnswerProps) {
  const { stateOf, choose, isLocked } = useChoice(props, 'index')
  const options = props.question.payload.options ?? []
  return (
    <div className="flex flex-col gap-2">
      {options.map((option, index) => {
        const state = stateOf(index)
        return (
          <button
            key={index}
            type="button"
            data-state={state}
            aria-busy={state === 'wait' || undefined}
            disabled={isLocked}
            data-final
            onClick={event => choose(index, event)}
            className={mergeClassNames(
              'press-98 flex min-h-12 w-full items-center gap-2.5 rounded-vm-lg py-2 ps-2 pe-3 text-start text-ink',
              state ? rowLooks[state] : 'bg-raised inset-ring inset-ring-line-strong hover:bg-hover',
            )}
          >
            <span
              className={mergeClassNames(
                'grid size-8 shrink-0 place-items-center rounded-vm-sm font-extrabold text-[13px]',
                state ? keyLooks[state] : 'bg-hover text-mut',
              )}
            >
              {state === 'wait' ? (
                <Spinner size={15} />
              ) : (
                <span className="label-middle leading-none">{toPersianDigits(index + 1)}</span>
              )}
            </span>
            <span className="min-w-0 flex-1 font-semibold text-[14px] leading-6 wrap-anywhere">
              <MathText text={option} />
            </span>
            {state === 'ok' && (
              <Icon name="check" size={18} strokeWidth={3} className="shrink-0 text-brand-text" label="جواب درست" />
            )}
          </button>
        )
      })}
    </div>
  )
}

import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './answers.module.css'
import { type ChoiceAnswerProps, useChoice } from './useChoice'

const choices = [
  { value: true, label: 'درست', icon: 'check' },
  { value: false, label: 'غلط', icon: 'x' },
] as const

const looks = {
  wait: 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand-mark',
  dim: 'bg-raised text-mut inset-ring inset-ring-line opacity-55',
  ok: 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand-mark',
  no: `bg-danger-quiet text-danger inset-ring-[1.5px] inset-ring-danger ${css.shake}`,
}

/** A statement that is right or wrong. One tap chooses and sends. */
export function TrueFalseAnswer(props: ChoiceAnswerProps) {
  const { stateOf, choose, isLocked } = useChoice(props, 'value')
  return (
    <div className="grid grid-cols-2 gap-2">
      {choices.map(({ value, label, icon }) => {
        const state = stateOf(value)
        return (
          <button
            key={label}
            type="button"
            // The value that was neither chosen nor correct has no state of its own once the question is graded.
            data-state={state === 'dim' && props.question.answer ? undefined : state}
            aria-busy={state === 'wait' || undefined}
            disabled={isLocked}
            data-final
            onClick={event => choose(value, event)}
            className={mergeClassNames(
              'press-96 flex h-14 items-center justify-center gap-2 rounded-vm-lg font-extrabold text-[15px]',
              state ? looks[state] : 'bg-raised text-ink inset-ring inset-ring-line-strong hover:bg-hover',
            )}
          >
            {state === 'wait' ? <Spinner size={17} /> : <Icon name={icon} size={18} strokeWidth={2.8} />}
            <span className="label-middle">{label}</span>
          </button>
        )
      })}
    </div>
  )
}

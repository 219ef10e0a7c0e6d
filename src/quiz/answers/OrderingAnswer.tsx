import { Reorder } from 'motion/react'
import { type KeyboardEvent, useEffect, useEffectEvent, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { MathText } from '@/zerivu/math/MathText'
import type { DraftAnswerProps } from './draftAnswerProps'
import { RightAnswer } from './RightAnswer'

const looks = {
  none: 'bg-raised inset-ring inset-ring-line-strong',
  ok: 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark',
  no: 'bg-danger-quiet inset-ring-[1.5px] inset-ring-danger',
}

/** A list that is put in order by dragging its rows, or with the arrow keys on a row's handle. */
export function OrderingAnswer({ question, disabled, onDraft }: DraftAnswerProps) {
  const { items = [] } = question.payload
  const { answer } = question
  const [order, setOrder] = useState(() => items.map((_, index) => index))
  const isLocked = disabled || answer !== null
  const shown = answer?.response?.order ?? order

  const reportDraft = useEffectEvent(() => {
    if (!answer) onDraft({ order })
  })
  useEffect(() => reportDraft(), [order])

  function moveByKey(event: KeyboardEvent<HTMLElement>, place: number) {
    const to = place + (event.key === 'ArrowUp' ? -1 : event.key === 'ArrowDown' ? 1 : 0)
    const moved = order[place]
    if (to === place || to < 0 || to >= order.length || moved === undefined) return
    event.preventDefault()
    setOrder(order.toSpliced(place, 1).toSpliced(to, 0, moved))
    // The browser may take the focus from a row that moves.
    const handle = event.currentTarget
    requestAnimationFrame(() => handle.focus())
  }

  return (
    <div className="flex flex-col gap-3">
      <Reorder.Group as="ol" axis="y" values={shown} onReorder={setOrder} className="flex flex-col gap-2">
        {shown.map((item, place) => {
          const state = answer ? (answer.parts?.[place] ? 'ok' : 'no') : 'none'
          return (
            <Reorder.Item
              key={item}
              value={item}
              drag={isLocked ? false : 'y'}
              data-state={answer ? state : undefined}
              whileDrag={{ scale: 1.03 }}
              className={mergeClassNames(
                'relative flex min-h-12 select-none items-center gap-2.5 rounded-vm-lg py-1.5 ps-2 pe-1 text-ink',
                !isLocked && 'cursor-grab active:z-1 active:cursor-grabbing active:shadow-vm-lift',
                looks[state],
              )}
            >
              <span className="grid size-8 shrink-0 place-items-center rounded-vm-sm bg-hover font-extrabold text-[13px] text-mut">
                <span className="label-middle leading-none">{toPersianDigits(place + 1)}</span>
              </span>
              <span className="min-w-0 flex-1 font-semibold text-[14px] leading-6 wrap-anywhere">
                <MathText text={items[item] ?? ''} />
              </span>
              {answer ? (
                <Icon
                  name={state === 'ok' ? 'check' : 'x'}
                  size={16}
                  strokeWidth={3}
                  className={mergeClassNames('me-2 shrink-0', state === 'ok' ? 'text-brand-text' : 'text-danger')}
                  label={state === 'ok' ? 'درست' : 'غلط'}
                />
              ) : (
                <button
                  type="button"
                  aria-label={`جابه‌جایی «${items[item]}» با کلیدهای بالا و پایین`}
                  disabled={isLocked}
                  onKeyDown={event => moveByKey(event, place)}
                  className="grid size-9 shrink-0 cursor-[inherit] place-items-center rounded-vm-sm text-faint"
                >
                  <Icon name="list" size={17} />
                </button>
              )}
            </Reorder.Item>
          )
        })}
      </Reorder.Group>
      {answer && !answer.correct && answer.correctAnswer?.order && (
        <RightAnswer>
          <ol>
            {answer.correctAnswer.order.map((item, place) => (
              <li key={item}>
                {toPersianDigits(place + 1)}. <MathText text={items[item] ?? ''} />
              </li>
            ))}
          </ol>
        </RightAnswer>
      )}
    </div>
  )
}

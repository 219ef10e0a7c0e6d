import { useEffect, useEffectEvent, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { MathText } from '@/zerivu/math/MathText'
import css from './answers.module.css'
import type { DraftAnswerProps } from './draftAnswerProps'
import { RightAnswer } from './RightAnswer'

const blankLooks = {
  filled: `bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand-mark ${css.placed}`,
  active: 'bg-field text-ink inset-ring-[1.5px] inset-ring-info',
  empty: 'bg-field text-faint inset-ring inset-ring-line-strong',
  ok: 'bg-brand-quiet text-brand-text inset-ring-[1.5px] inset-ring-brand-mark',
  no: `bg-danger-quiet text-danger inset-ring-[1.5px] inset-ring-danger ${css.shake}`,
}

/** A sentence with blanks, which are filled from a bank of words. */
export function FillBlankAnswer({ question, disabled, onDraft }: DraftAnswerProps) {
  const { segments = [], bank = [] } = question.payload
  const { answer } = question
  // A slot holds the word's place in the bank, because the same word may stand there twice.
  const [slots, setSlots] = useState<(number | null)[]>(() =>
    segments.filter(segment => segment === null).map(() => null),
  )
  const isLocked = disabled || answer !== null
  const active = answer ? -1 : slots.indexOf(null)

  const reportDraft = useEffectEvent(() => {
    if (answer) return
    const words = slots.map(place => (place === null ? undefined : bank[place]))
    onDraft(words.length && words.every(word => word !== undefined) ? { blanks: words } : null)
  })
  useEffect(() => reportDraft(), [slots])

  const place = (slot: number, word: number | null) =>
    setSlots(before => before.map((old, index) => (index === slot ? word : old)))

  function blank(slot: number) {
    const chosen = slots[slot] ?? null
    const word = answer ? answer.response?.blanks?.[slot] : chosen === null ? undefined : bank[chosen]
    const state = answer ? (answer.parts?.[slot] ? 'ok' : 'no') : word ? 'filled' : slot === active ? 'active' : 'empty'
    return (
      <button
        key={`${slot}:${word ?? ''}`}
        type="button"
        data-state={state === 'empty' ? undefined : state}
        aria-label={`جای خالی ${toPersianDigits(slot + 1)}${word ? `: ${word}` : ''}`}
        disabled={isLocked || !word}
        onClick={() => place(slot, null)}
        className={mergeClassNames(
          'mx-0.5 inline-flex h-8 min-w-16 items-center justify-center rounded-vm-sm px-2.5 align-middle font-extrabold text-[14px]',
          blankLooks[state],
        )}
      >
        {word ? (
          <span className="label-middle">
            <MathText text={word} />
          </span>
        ) : state === 'active' ? (
          <span className="vm-blink h-4 w-0.5 rounded-full bg-info" />
        ) : (
          '؟'
        )}
      </button>
    )
  }

  let slot = 0
  return (
    <div className="flex flex-col gap-4">
      <p className="font-bold text-[15px] text-ink leading-11">
        {segments.map((segment, index) =>
          segment === null ? (
            blank(slot++)
          ) : (
            <span key={index}>
              <MathText text={segment} />{' '}
            </span>
          ),
        )}
      </p>
      {!answer && (
        <div className="flex flex-wrap gap-2">
          {bank.map((word, index) => (
            <button
              key={index}
              type="button"
              disabled={isLocked || active < 0 || slots.includes(index)}
              onClick={() => place(active, index)}
              className="press-92 h-11 rounded-vm-md bg-raised px-4 font-bold text-[14px] text-ink inset-ring inset-ring-line-strong hover:bg-hover active:translate-y-0.5 disabled:opacity-35"
            >
              <span className="label-middle">
                <MathText text={word} />
              </span>
            </button>
          ))}
        </div>
      )}
      {answer && !answer.correct && answer.correctAnswer?.blanks && (
        <RightAnswer>
          <MathText text={answer.correctAnswer.blanks.join('، ')} />
        </RightAnswer>
      )}
    </div>
  )
}

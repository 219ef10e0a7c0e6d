import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { MathText } from '@/zerivu/math/MathText'
import type { QuizAnswer } from '../quizRecords'
import css from './answers.module.css'
import type { DraftAnswerProps } from './draftAnswerProps'
import { curveBetween, offsetWithin } from './offsetWithin'
import { RightAnswer } from './RightAnswer'

const termLook =
  'press-97 flex min-h-13 w-full items-center justify-center rounded-vm-lg px-2.5 py-2 text-center font-bold text-[13px] text-ink leading-5.5 wrap-anywhere'

const looks = {
  none: 'bg-raised inset-ring inset-ring-line-strong',
  armed: 'bg-info-quiet text-info inset-ring-2 inset-ring-info',
  linked: 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark',
  ok: 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark',
  no: `bg-danger-quiet inset-ring-[1.5px] inset-ring-danger ${css.shake}`,
}

const curveLooks = {
  link: { stroke: 'var(--vm-brand-mark)' },
  ok: { stroke: 'var(--vm-brand-mark)' },
  no: { stroke: 'var(--vm-danger)', strokeDasharray: '4 4' },
}

/** Two columns of terms. A tap on a term of the first and then on one of the second joins them. */
export function MatchingAnswer({ question, disabled, onDraft }: DraftAnswerProps) {
  const { left = [], right = [] } = question.payload
  const { answer } = question
  const [chosen, setChosen] = useState<(number | null)[]>(() => left.map(() => null))
  const [armed, setArmed] = useState<number | null>(null)
  const isLocked = disabled || answer !== null
  const partners = answer ? left.map((_, term) => partnerOf(answer.response?.pairs, term)) : chosen

  const reportDraft = useEffectEvent(() => {
    if (answer) return
    const pairs = chosen.flatMap((partner, term): [number, number][] => (partner === null ? [] : [[term, partner]]))
    onDraft(left.length && pairs.length === left.length ? { pairs } : null)
  })
  useEffect(() => reportDraft(), [chosen])

  function tapTerm(term: number) {
    if (chosen[term] === null) return setArmed(armed === term ? null : term)
    setChosen(chosen.map((partner, index) => (index === term ? null : partner)))
    setArmed(null)
  }

  function tapPartner(partner: number) {
    if (armed === null) return
    setChosen(chosen.map((old, term) => (term === armed ? partner : old === partner ? null : old)))
    setArmed(null)
  }

  const gradeOf = (term: number) =>
    answer && partners[term] !== null ? (isRightPair(answer, right, term, partners[term]!) ? 'ok' : 'no') : null
  const { frame, curves } = useCurves(partners, answer !== null)

  const missed = answer?.correctAnswer?.pairs?.filter(([term]) => gradeOf(term) !== 'ok') ?? []

  return (
    <div className="flex flex-col gap-3">
      <div ref={frame} className="relative grid grid-cols-2 gap-6">
        <div className="flex flex-col justify-around gap-2">
          {left.map((text, term) => {
            const state =
              gradeOf(term) ??
              (answer ? 'none' : armed === term ? 'armed' : partners[term] !== null ? 'linked' : 'none')
            return (
              <button
                key={term}
                type="button"
                data-term={term}
                data-state={state === 'none' ? undefined : state}
                aria-pressed={armed === term}
                disabled={isLocked}
                onClick={() => tapTerm(term)}
                className={mergeClassNames(termLook, looks[state])}
              >
                <span>
                  <MathText text={text} />
                </span>
              </button>
            )
          })}
        </div>
        <div className="flex flex-col justify-around gap-2">
          {right.map((text, partner) => {
            const isLinked = !answer && partners.includes(partner)
            return (
              <button
                key={partner}
                type="button"
                data-partner={partner}
                data-state={isLinked ? 'linked' : undefined}
                disabled={isLocked || armed === null}
                onClick={() => tapPartner(partner)}
                className={mergeClassNames(
                  termLook,
                  isLinked ? looks.linked : looks.none,
                  armed !== null && !isLinked && 'inset-ring-[1.5px] inset-ring-info/60',
                )}
              >
                <span>
                  <MathText text={text} />
                </span>
              </button>
            )
          })}
        </div>
        <svg aria-hidden className="pointer-events-none absolute inset-0 size-full overflow-visible" fill="none">
          {curves.map(({ term, path }) => (
            <path
              key={term}
              d={path}
              className={css.curve}
              strokeWidth={1.6}
              strokeLinecap="round"
              {...curveLooks[gradeOf(term) ?? 'link']}
            />
          ))}
        </svg>
      </div>
      {missed.length > 0 && (
        <RightAnswer>
          <ul>
            {missed.map(([term, partner]) => (
              <li key={term}>
                <bdi>
                  <MathText text={left[term] ?? ''} />
                </bdi>{' '}
                ←{' '}
                <bdi>
                  <MathText text={right[partner] ?? ''} />
                </bdi>
              </li>
            ))}
          </ul>
        </RightAnswer>
      )}
    </div>
  )
}

const partnerOf = (pairs: [number, number][] | undefined, term: number) =>
  pairs?.find(([first]) => first === term)?.[1] ?? null

/** Two terms may read the same, and then the student can't know which of them is meant. */
function isRightPair({ correct, correctAnswer }: QuizAnswer, right: string[], term: number, partner: number) {
  const expected = partnerOf(correctAnswer?.pairs, term)
  return correct || (expected !== null && right[expected] === right[partner])
}

/** Measures the curves anew whenever the terms may have moved: they are text, which wraps and waits for its font. */
function useCurves(partners: (number | null)[], isGraded: boolean) {
  const frame = useRef<HTMLDivElement>(null)
  const [curves, setCurves] = useState<{ term: number; path: string }[]>([])
  const pairsKey = partners.join()

  const measureIn = useEffectEvent((container: HTMLElement) => {
    const find = (name: string, index: number | null) =>
      offsetWithin(container.querySelector<HTMLElement>(`[data-${name}="${index}"]`), container)
    setCurves(
      partners.flatMap((partner, term) => {
        const [from, to] = [find('term', term), find('partner', partner)]
        return from && to ? [{ term, path: curveBetween(from, to) }] : []
      }),
    )
  })
  useLayoutEffect(() => {
    const container = frame.current!
    let isGone = false
    const measure = () => {
      if (!isGone) measureIn(container)
    }
    measure()
    const sizes = new ResizeObserver(measure)
    for (const part of [container, ...container.querySelectorAll('button')]) sizes.observe(part)
    void document.fonts?.ready.then(measure)
    return () => {
      isGone = true
      sizes.disconnect()
    }
  }, [pairsKey, isGraded])

  return { frame, curves }
}

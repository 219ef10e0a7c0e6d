import {
  type CSSProperties,
  type ReactNode,
  type Ref,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
} from 'react'
import { coachAttr } from '@/ui/activity/coachTarget'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { useLowEffects } from '@/ui/env/signals'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { BalanceChange } from '../../balanceChange'
import css from './balancePill.module.css'
import type { PillParts, TickPlace } from './balanceTick'
import { createPillMotion, type PillMotion } from './pillMotion'
import { type PillTone, pillToneRgb } from './pillTone'

export type PendingState = 'loading' | 'offline' | undefined

export interface BalancePillHandle {
  wrap: () => HTMLElement | null
  hold: () => void
  release: () => void
  /** Resolves when this change has been played. */
  play: (change: BalanceChange, place: TickPlace) => Promise<void>
}

interface BalancePillProps {
  tone: PillTone
  /** The pill's name for screen readers. */
  label: string
  /** The currency's word, spoken after an amount. */
  unit: string
  onClick?: () => void
  icon: ReactNode
  value: number
  /** Why the balance is not shown yet. */
  pending?: PendingState
  /** Invisible until its pair shows it. */
  floating?: boolean
  /** Called at each beat of a change, to vibrate. */
  onTick: (durationMs: number) => void
  /** The name by which tours find the pill. */
  anchor?: string
  ref?: Ref<BalancePillHandle>
}

/** A balance that shows its changes: a tag tells the amount and the reason, and the number rolls. */
export function BalancePill({
  tone,
  label,
  unit,
  onClick,
  icon,
  value,
  pending,
  floating = false,
  onTick,
  anchor,
  ref,
}: BalancePillProps) {
  const wrap = useRef<HTMLDivElement>(null)
  const motion = useRef<PillMotion | null>(null)
  const hasLowEffects = useLowEffects()

  const createMotion = useEffectEvent(() => createPillMotion(findParts(wrap.current!), value))
  useLayoutEffect(() => {
    const own = createMotion()
    motion.current = own
    return () => {
      own.stop()
      motion.current = null
    }
  }, [])
  useLayoutEffect(() => motion.current?.setValue(value), [value])
  useLayoutEffect(() => {
    if (!pending) motion.current?.settle()
  }, [pending])

  useImperativeHandle(
    ref,
    () => ({
      wrap: () => wrap.current,
      hold: () => motion.current?.hold(),
      release: () => motion.current?.release(),
      play: async (change, place) => motion.current?.play(change, { ...place, unit, tick: onTick }),
    }),
    [unit, onTick],
  )

  const face = (
    <>
      <span className={css.ring} />
      <span data-part="flash" className={css.flash} />
      <span data-part="icon" className={css.icon}>
        {icon}
      </span>
      {pending === 'loading' && <Skeleton rounded="full" className="mx-auto h-4 w-11" />}
      <span data-part="number" className={css.number} hidden={pending !== undefined} />
    </>
  )
  const faceProps = { className: css.face, 'aria-label': label, ...(anchor && coachAttr(anchor)) }

  return (
    <div
      ref={wrap}
      className={mergeClassNames(css.wrap, css[tone], floating && css.floating)}
      style={{ '--tone': pillToneRgb[tone] } as CSSProperties}
    >
      <span data-part="tag" className={css.tag} aria-hidden>
        <b data-part="amount" className={css.amount} dir="ltr" />
        <span data-part="reason" className={css.reason} />
      </span>
      {onClick ? (
        <button type="button" {...faceProps} onClick={onClick}>
          {face}
        </button>
      ) : (
        <div role="img" {...faceProps}>
          {face}
        </div>
      )}
      {/* None fly on a weak phone. */}
      {Array.from({ length: hasLowEffects ? 0 : 6 }, (_, index) => (
        <span key={index} data-part="bit" className={css.bit} aria-hidden>
          {tone === 'gold' && <AfarinCoin size={18} />}
        </span>
      ))}
      <span data-part="live" className="sr-only" aria-live="polite" />
    </div>
  )
}

function findParts(wrap: HTMLElement): PillParts {
  const part = (name: string) => wrap.querySelector<HTMLElement>(`[data-part="${name}"]`)!
  return {
    wrap,
    tag: part('tag'),
    amount: part('amount'),
    reason: part('reason'),
    icon: part('icon'),
    flash: part('flash'),
    number: part('number'),
    live: part('live'),
    bits: [...wrap.querySelectorAll<HTMLElement>('[data-part="bit"]')],
  }
}

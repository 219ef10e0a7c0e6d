import { type CSSProperties, useEffect, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { useReducedMotion } from '@/ui/env/signals'
import { showToast } from '@/ui/toast/toast'
import css from './afarinToast.module.css'
import { createRollingCounter } from './pill/rollingCounter'

const sparks = [
  { x: 0, y: -28, delayMs: 0 },
  { x: 20, y: -20, delayMs: 30 },
  { x: 28, y: 0, delayMs: 60 },
  { x: 19, y: 20, delayMs: 20 },
  { x: -19, y: 20, delayMs: 50 },
  { x: -28, y: 0, delayMs: 10 },
  { x: -20, y: -20, delayMs: 40 },
]

export const showAfarinCoinToast = (amount: number, label: string) =>
  showToast.custom(() => <AfarinCoinToast amount={amount} label={label} />)

/** Afarin won: the coin spins in and the amount counts up. */
function AfarinCoinToast({ amount, label }: { amount: number; label: string }) {
  const still = useReducedMotion()
  const number = useRef<HTMLSpanElement>(null)

  useEffect(() => {
    const counter = createRollingCounter(still ? amount : 0, value => {
      number.current!.textContent = toPersianDigits(value)
    })
    counter.run(amount, 800, { delayMs: 250, power: 4 })
    return counter.stop
  }, [amount, still])

  return (
    <div className={css.afarinToast}>
      <span className={css.stage} aria-hidden>
        <span className={css.halo} />
        {sparks.map(({ x, y, delayMs }) => (
          <span
            key={x}
            className={css.spark}
            style={{ '--x': `${x}px`, '--y': `${y}px`, animationDelay: `${300 + delayMs}ms` } as CSSProperties}
          />
        ))}
        <span className={css.coin}>
          <AfarinCoin size={38} />
        </span>
      </span>
      <div className={css.texts}>
        {/* The number that counts is for the eye; the whole amount is told at once. */}
        <p className="sr-only">+{toPersianDigits(amount)} آفرین</p>
        <p className={css.title} aria-hidden>
          <span className={css.amount} dir="ltr">
            +<span ref={number} />
          </span>
          آفرین
        </p>
        {label && <p className={css.label}>{label}</p>}
      </div>
      <span className={css.glint} aria-hidden />
    </div>
  )
}

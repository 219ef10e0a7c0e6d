import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { prefersReducedMotion, useReducedMotion } from '@/ui/env/signals'
import { CountUp } from '@/ui/indicators/CountUp'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AnimatePresence, m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
import { motionTokens } from '@/ui/theme/tokens'
import { useAfarinBalance } from '../afarinBalance'
import { useWalletSummary, type WalletSummary } from '../walletSummary'
import { VelmorVessel } from './VelmorVessel'
import { splitVesselLevels } from './vesselLevels'
import type { VesselPour } from './vesselPour'
import css from './walletPills.module.css'

export interface WalletPillsHandle {
  /** Returns the element that holds the coin. Coins that are won in a quiz fly there. */
  afarinTarget: () => HTMLElement | null
  /** Shows afarin won. */
  celebrate: (amount: number) => void
  /** Shows velmor spent: the flask burns. */
  spend: (amount: number) => void
}

interface Moment {
  id: number
  amount: number
}

/** A state that becomes null again after `lifeMs`, unless a newer moment has replaced it. */
function useMoment(lifeMs: number) {
  const [moment, setMoment] = useState<Moment | null>(null)
  useEffect(() => {
    if (!moment) return
    const timer = setTimeout(() => setMoment(null), lifeMs)
    return () => clearTimeout(timer)
  }, [moment, lifeMs])
  return [moment, setMoment] as const
}

function playScale(pill: HTMLElement | null, scales: number[], durationMs: number) {
  if (prefersReducedMotion()) return
  pill?.animate(
    scales.map(scale => ({ transform: `scale(${scale})` })),
    { duration: durationMs, easing: 'ease-in-out' },
  )
}

/** Both balances in the tutor's header. The tutor plays its own charges and rewards on them. */
export function WalletPills({
  onOpenVelmor,
  onOpenAfarin,
  compact = false,
  burning = false,
  ref,
}: {
  onOpenVelmor?: () => void
  onOpenAfarin?: () => void
  compact?: boolean
  /** An answer is being written. */
  burning?: boolean
  ref?: Ref<WalletPillsHandle>
}) {
  const wallet = useWalletSummary()
  const afarin = useAfarinBalance()
  const velmorPill = useRef<HTMLDivElement>(null)
  const afarinPill = useRef<HTMLDivElement>(null)
  const coin = useRef<HTMLSpanElement>(null)
  const [spent, setSpent] = useMoment(1100)
  const [burn, setBurn] = useMoment(1400)
  const [gained, setGained] = useMoment(1400)

  useImperativeHandle(
    ref,
    () => ({
      afarinTarget: () => coin.current,
      celebrate(amount) {
        if (amount <= 0) return
        setGained({ id: Date.now(), amount })
        playScale(afarinPill.current, [1, 1.08, 0.98, 1], 500)
      },
      spend(amount) {
        if (amount <= 0) return
        const moment = { id: Date.now(), amount }
        setSpent(moment)
        setBurn(moment)
        playScale(velmorPill.current, [1, 0.94, 1.03, 1], 450)
      },
    }),
    [setSpent, setBurn, setGained],
  )

  const pour: VesselPour | undefined = burn ? { kind: 'burn', ...burn } : undefined
  return (
    <div className={mergeClassNames(css.row, compact && css.compact)}>
      <div ref={velmorPill} className={mergeClassNames(css.pill, css.velmor, compact && spent && css.spending)}>
        <Face label={`${toPersianDigits(wallet.total)} ولمور`} onClick={onOpenVelmor}>
          <span className={css.vessel}>
            <VelmorVessel
              {...splitVesselLevels(wallet.free, wallet.reserve, wallet.gift?.total)}
              freeCap={wallet.freeCap}
              width={compact ? 19 : 31}
              pour={pour}
              burning={burning}
            />
          </span>
          <span className={css.texts}>
            <span className={css.line}>
              <TotalSlot total={wallet.total} spent={spent} />
              {!compact && <span className={css.unit}>ولمور</span>}
            </span>
            {!compact && wallet.refillIn && <NextRefill step={wallet.refillStep} left={wallet.refillIn} />}
          </span>
        </Face>
      </div>
      <div ref={afarinPill} className={mergeClassNames(css.pill, css.afarin)}>
        <Face label={`${toPersianDigits(afarin)} آفرین`} onClick={onOpenAfarin}>
          <span ref={coin} className={css.coin}>
            <AfarinCoin size={compact ? 30 : 46} shine />
          </span>
          <span className={css.line}>
            <CountUp value={afarin} className={css.number} />
            {!compact && <span className={css.unit}>آفرین</span>}
          </span>
        </Face>
        <AnimatePresence>
          {gained && (
            <m.span
              key={gained.id}
              dir="ltr"
              role="status"
              className={css.bubble}
              initial={{ opacity: 0, y: 6, scale: 0.6 }}
              animate={{ opacity: 1, y: 0, scale: 1, transition: springs.bouncy }}
              exit={{ opacity: 0, y: -8 }}
            >
              +{toPersianDigits(gained.amount)}
            </m.span>
          )}
        </AnimatePresence>
      </div>
    </div>
  )
}

/** A pill without a sheet behind it is no button. */
function Face({ label, onClick, children }: { label: string; onClick?: () => void; children: ReactNode }) {
  if (!onClick) {
    return (
      <div role="img" aria-label={label} className={css.face}>
        {children}
      </div>
    )
  }
  return (
    <button type="button" aria-label={label} onClick={onClick} className={css.face}>
      {children}
    </button>
  )
}

/** The total, or for a moment what was just spent. */
function TotalSlot({ total, spent }: { total: number; spent: Moment | null }) {
  const still = useReducedMotion()
  const leave = { duration: 0.15, ease: motionTokens.ease.standard }
  return (
    <span className={css.slot}>
      {/* Keeps the place while one goes and the other comes. */}
      <span className={mergeClassNames(css.number, 'invisible')}>{toPersianDigits(total)}</span>
      <AnimatePresence mode="wait" initial={false}>
        <m.span
          key={spent?.id ?? 'total'}
          initial={still ? { opacity: 0 } : { opacity: 0, y: '70%' }}
          animate={{ opacity: 1, y: 0, transition: springs.snappy }}
          exit={{ ...(still ? { opacity: 0 } : { opacity: 0, y: '-70%' }), transition: leave }}
        >
          {spent ? (
            <span dir="ltr" role="status" className={mergeClassNames(css.number, css.spent)}>
              −{toPersianDigits(spent.amount)}
            </span>
          ) : (
            <CountUp value={total} duration={1.1} className={css.number} />
          )}
        </m.span>
      </AnimatePresence>
    </span>
  )
}

function NextRefill({ step, left }: { step: WalletSummary['refillStep']; left: string }) {
  return (
    <span className={css.refill}>
      <b dir="ltr">+{toPersianDigits(step)}</b> تا{' '}
      <bdi dir={left.includes('روز') ? 'rtl' : 'ltr'}>{toPersianDigits(left)}</bdi>
    </span>
  )
}

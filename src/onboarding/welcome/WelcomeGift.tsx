import { useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { SignupGift } from '@/core/session/records'
import { useFreeAllowance } from '@/economy/economyConfig'
import { VelmorVessel } from '@/economy/widgets/VelmorVessel'
import { useReducedMotion } from '@/ui/env/signals'
import { useSplashDone } from '@/ui/env/splashDone'
import { Icon } from '@/ui/icons/Icon'
import { CountUp } from '@/ui/indicators/CountUp'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AfarinCoinStack } from './AfarinCoinStack'
import { firstScene, type GiftPhase, giftAmounts, giftEvents, hasReached, lastScene, pourSeconds } from './giftScene'
import css from './welcomeGift.module.css'

/** The scene plays once per page load. */
let played = false

const pour = { kind: 'present', id: 1 }
const pourEase = [0.42, 0.05, 0.3, 1] as const

/** The flask fills, coins roll in, and the amounts count up: what every new student is given. */
export function WelcomeGift({ campaign }: { campaign?: SignupGift | null }) {
  const { cap, welcomeGift } = useFreeAllowance()
  const still = useReducedMotion()
  const [plays] = useState(() => !played && !still)
  const [scene, setScene] = useState(plays ? firstScene : lastScene)
  const splashDone = useSplashDone()
  const { velmor, afarin } = giftAmounts(welcomeGift, campaign)
  const shows = (phase: GiftPhase) => hasReached(scene.phase, phase)
  const reveal = (phase: GiftPhase) => mergeClassNames(css.part, shows(phase) && css.shown)

  useEffect(() => {
    if (!plays || !splashDone) return
    played = true
    const timers = giftEvents.map(([at, change]) =>
      setTimeout(() => setScene(scene => ({ ...scene, ...change })), at * 1000),
    )
    return () => timers.forEach(clearTimeout)
  }, [plays, splashDone])

  return (
    <div className="flex flex-col items-center gap-2">
      <div
        role="img"
        aria-label={`+${toPersianDigits(velmor)} ولمور و +${toPersianDigits(afarin)} آفرین`}
        className="flex flex-col items-center gap-2"
      >
        <div dir="ltr" className={css.art}>
          <div className={mergeClassNames('absolute bottom-0 left-[58px]', css.vessel, !shows('and') && css.alone)}>
            <VelmorVessel
              width={68}
              reserve={0}
              // Empty at first: the pour begins at the floor.
              free={shows('pour') ? cap + velmor : 0}
              smoke={false}
              freeCap={Math.max(50, cap + velmor)}
              pour={plays && shows('pour') ? pour : undefined}
            />
          </div>
          {shows('coins') && (
            <div className="absolute bottom-[5px] left-[18px]">
              <AfarinCoinStack size={54} landed={scene.landed} play={plays} />
            </div>
          )}
        </div>
        <p className="flex items-baseline gap-1.5 text-[17px] leading-8 font-extrabold">
          <span className={mergeClassNames('text-brand-text', reveal('pour'), !shows('and') && css.alone)}>
            <Amount
              value={shows('pour') ? velmor : 0}
              final={velmor}
              durationSeconds={pourSeconds}
              ease={pourEase}
              className={plays && shows('and') && css.pulse}
            />{' '}
            ولمور
          </span>
          <span className={mergeClassNames('text-mut', reveal('and'))}>و</span>
          <span className={mergeClassNames('text-gold-text', reveal('afarin'))}>
            <Amount
              value={shows('afarin') ? afarin : 0}
              final={afarin}
              durationSeconds={0.8}
              className={plays && shows('afarin') && css.latePulse}
            />{' '}
            آفرین
          </span>
        </p>
      </div>
      {campaign && (
        <p
          className={mergeClassNames(
            'flex max-w-full items-center gap-1.5 rounded-full bg-gold-quiet px-3 text-[13px] leading-8 font-bold text-gold-text',
            reveal('afarin'),
          )}
        >
          <Icon name="gift" size={15} className="shrink-0" />
          <span className="truncate">با هدیهٔ {campaign.sponsor ?? campaign.name}</span>
        </p>
      )}
    </div>
  )
}

interface AmountProps {
  value: number
  /** Keeps the place of the number that is counted to. */
  final: number
  durationSeconds: number
  ease?: readonly [number, number, number, number]
  className?: string | false
}

const Amount = ({ value, final, durationSeconds, ease, className }: AmountProps) => (
  <span
    dir="ltr"
    className={mergeClassNames(
      'inline-grid justify-items-start tracking-[-0.04em] tabular-nums *:col-start-1 *:row-start-1',
      className,
    )}
  >
    <span className="invisible">+{toPersianDigits(final)}</span>
    <CountUp value={value} prefix="+" duration={durationSeconds} ease={ease} />
  </span>
)

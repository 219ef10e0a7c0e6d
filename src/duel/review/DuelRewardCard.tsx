import { useEffect, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { isQuizSoundOn } from '@/quiz/quizSounds'
import { useInView } from '@/ui/activity/visibility'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { playSound } from '@/ui/device/sounds'
import { Icon } from '@/ui/icons/Icon'
import { CountUp } from '@/ui/indicators/CountUp'
import { duelHaptic } from '../data/duelHaptic'
import css from './reward.module.css'
import { endRewardLanding, takeRewardLanding } from './rewardLandings'

const landsAfterMs = 450

interface DuelRewardCardProps {
  duelId: string
  /** In afarin. */
  amount: number
  /** The prize is for a draw. */
  draw: boolean
}

/** The prize of a duel. It lands the first time it is in sight, and afterwards simply stands there. */
export const DuelRewardCard = (props: DuelRewardCardProps) => <Reward key={props.duelId} {...props} />

function Reward({ duelId, amount, draw }: DuelRewardCardProps) {
  const [lands] = useState(() => takeRewardLanding(duelId))
  const [hasLanded, setLanded] = useState(!lands)
  const card = useRef<HTMLDivElement>(null)
  const { inView } = useInView(card, lands)

  useEffect(() => {
    if (hasLanded || !inView) return
    const landing = setTimeout(() => {
      endRewardLanding(duelId)
      setLanded(true)
      duelHaptic('afarin')
      if (isQuizSoundOn()) void playSound('chime', 0.5)
    }, landsAfterMs)
    return () => clearTimeout(landing)
  }, [duelId, hasLanded, inView])

  return (
    <div
      ref={card}
      className="flex items-center gap-3.5 rounded-vm-lg bg-gold-quiet px-4 py-3 text-start inset-ring inset-ring-gold/30"
    >
      <span className={lands && (inView || hasLanded) ? css.landing : undefined}>
        <AfarinCoin size={56} shine className="block" />
      </span>
      <div className="min-w-0 flex-1">
        <p className="font-bold text-[12.5px] text-gold-text">{draw ? 'جایزهٔ مساوی' : 'جایزهٔ برد'}</p>
        <p className="font-black text-[22px] text-ink leading-9">
          <bdi dir="ltr">
            +<CountUp value={hasLanded ? amount : 0} duration={0.9} format={toPersianDigits} />
          </bdi>{' '}
          <span className="text-[14px]">آفرین</span>
        </p>
        <p className="flex items-center gap-1 text-[12px] text-mut">
          <Icon name="check" size={13} strokeWidth={3} className="shrink-0 text-brand-text" />
          به کیف آفرینت اضافه شد
        </p>
      </div>
    </div>
  )
}

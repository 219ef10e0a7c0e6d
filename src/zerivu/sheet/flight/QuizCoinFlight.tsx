import { useEffect, useEffectEvent } from 'react'
import { createPortal } from 'react-dom'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { useReducedMotion } from '@/ui/env/signals'
import { m } from '@/ui/motion/m'

/** Afarin on its way from a quiz answer to the header's pill. */
export interface CoinLaunch {
  /** Differs for every launch. */
  id: number
  /** Places on the screen. */
  from: CoinPlace
  to: CoinPlace
  /** The afarin earned. */
  amount: number
}

type CoinPlace = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>

interface QuizCoinFlightProps {
  launch: CoinLaunch | null
  onLanded: (launch: CoinLaunch) => void
}

const coinSize = 34

export function QuizCoinFlight({ launch, onLanded }: QuizCoinFlightProps) {
  const isStill = useReducedMotion()
  const landAtOnce = useEffectEvent(onLanded)
  useEffect(() => {
    if (launch && isStill) landAtOnce(launch)
  }, [launch, isStill])
  if (!launch || isStill) return null

  const start = cornerOf(launch.from)
  const end = cornerOf(launch.to)
  // The coin flies over a point above both ends, but doesn't leave the screen.
  const x = [start.x, start.x + 0.35 * (end.x - start.x), end.x]
  const y = [start.y, Math.max(0, Math.min(start.y, end.y) - 70), end.y]
  return createPortal(
    <div aria-hidden className="pointer-events-none fixed inset-0 z-400">
      <m.div
        key={launch.id}
        className="absolute top-0 left-0"
        initial={{ x: x[0], y: y[0], scale: 0.4, rotate: 0, opacity: 0 }}
        animate={{ x, y, scale: [0.4, 1.25, 0.55], rotate: [0, 200, 360], opacity: [0, 1, 1] }}
        transition={{ duration: 0.95, times: [0, 0.45, 1], ease: [0.5, 0, 0.3, 1] }}
        onAnimationComplete={() => onLanded(launch)}
      >
        <AfarinCoin size={coinSize} />
      </m.div>
    </div>,
    document.body,
  )
}

/** Where the coin's corner is when its centre is that of the place. */
const cornerOf = ({ left, top, width, height }: CoinPlace) => ({
  x: left + width / 2 - coinSize / 2,
  y: top + height / 2 - coinSize / 2,
})

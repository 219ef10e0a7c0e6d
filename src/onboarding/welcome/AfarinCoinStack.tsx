import type { CSSProperties } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import css from './afarinCoinStack.module.css'
import { coinAfarin, coinRolls } from './giftScene'

/** How far to the left the coins begin, in px. */
const way = 124
const restingTurn = 12
/** The big coin by how many have landed. */
const scales = [0.55, 0.55, 0.7, 0.85, 1]

/** Degrees by which a coin turns on its way. */
const turnOnWay = (diameter: number) => (way / (diameter / 2)) * (180 / Math.PI)

interface AfarinCoinStackProps {
  size: number
  /** Coins that have arrived, 0 to 4. */
  landed: number
  play: boolean
}

/** One coin after another rolls in, and each makes the big one grow. */
export function AfarinCoinStack({ size, landed, play }: AfarinCoinStackProps) {
  const scale = scales[landed]!
  const smallSize = 0.42 * size
  const style = {
    width: size,
    height: size,
    '--way': `${-way}px`,
    '--rest': `${restingTurn}deg`,
    '--big-turn': `${restingTurn - turnOnWay(size * scales[0]!)}deg`,
    '--small-turn': `${-turnOnWay(smallSize)}deg`,
  } as CSSProperties
  return (
    <div className={css.stack} style={style} data-play={play || undefined}>
      <div className={css.arrival}>
        <div className={css.growth} style={{ scale }}>
          <div className={css.coin}>
            <AfarinCoin size={size} />
          </div>
          {play && landed === coinRolls.length && (
            <div className={css.window}>
              <div className={css.shine} />
            </div>
          )}
        </div>
      </div>
      {play &&
        coinRolls.map(({ delaySeconds, durationSeconds }, index) =>
          index === 0 || landed > index ? null : (
            <div
              key={delaySeconds}
              className={css.small}
              style={{
                left: 0.45 * size - smallSize / 2,
                animationDelay: `${delaySeconds}s`,
                animationDuration: `${durationSeconds}s`,
              }}
            >
              <AfarinCoin size={smallSize} />
            </div>
          ),
        )}
      {play && landed > 0 && (
        <span
          key={landed}
          className={css.pop}
          // Over the middle of the coin as large as it is now.
          style={{ left: size * (0.82 + (0.5 - 0.82) * scale), bottom: size * scale }}
        >
          +{toPersianDigits(coinAfarin)}
        </span>
      )}
    </div>
  )
}

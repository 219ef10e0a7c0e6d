import { type CSSProperties, memo, useState } from 'react'
import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import effects from '@/ui/motion/effects.module.css'
import { summarizeCheers } from '../data/cheers'
import { CheerBadge } from './CheerBadge'

const tones = {
  /** For a stack over a picture. */
  image: 'bg-[#10151C]/72 text-white',
  inline: 'bg-ink/8 text-ink',
  card: 'bg-ink/8 text-ink',
}

interface CheerStackProps {
  /** The number of cheers of each kind. */
  cheers: Readonly<Record<string, number>>
  size?: number
  max?: number
  /** The colour under the stack. */
  ground?: string
  tone?: keyof typeof tones
  shineDelaySeconds?: number
  className?: string
}

/** The cheers that somebody got today, as a few overlapping badges and the number of the others. */
export const CheerStack = memo(function CheerStack({
  cheers,
  size = 20,
  max = 3,
  ground = 'rgb(7 10 14)',
  tone = 'image',
  shineDelaySeconds = 0,
  className,
}: CheerStackProps) {
  const { kinds, total, more } = summarizeCheers(cheers, max)
  const growth = useGrowth(total)
  if (kinds.length === 0) return null
  const px = (share: number) => Math.round(share * size)
  return (
    <span
      // A new element plays the pop again.
      key={growth}
      role="img"
      aria-label={`امروز ${toPersianDigits(total)} تشویق گرفته`}
      dir="ltr"
      // Isolated, because the badges' order would otherwise lift them above the button that covers a desk.
      className={mergeClassNames('isolate inline-flex shrink-0 items-center', growth > 0 && effects.pop, className)}
    >
      <span className={effects.stack} style={{ '--overlap': `-${px(0.32)}px` } as CSSProperties}>
        {kinds.map((kind, place) => (
          <span key={kind} className={mergeClassNames(effects.mark, 'flex')}>
            <CheerBadge
              kind={kind}
              size={size}
              ringColor={ground}
              shine={place === 0}
              shineDelaySeconds={shineDelaySeconds}
            />
          </span>
        ))}
      </span>
      {more > 0 && (
        <span
          className={mergeClassNames(
            'inline-flex items-center justify-center rounded-full font-extrabold tabular-nums leading-none',
            tones[tone],
          )}
          style={{
            height: size,
            minWidth: size,
            marginLeft: Math.max(2, px(0.12)),
            paddingInline: more > 9 ? px(0.22) : 0,
            fontSize: clamp(Math.round(0.88 * size) / 2, 8, 11),
          }}
        >
          <span className="text-[0.8em] opacity-60">+</span>
          {toPersianDigits(more)}
        </span>
      )}
    </span>
  )
})

/** Counts how often the total has grown since the stack was first drawn. */
function useGrowth(total: number) {
  const [seen, setSeen] = useState({ total, growth: 0 })
  if (seen.total !== total) setSeen({ total, growth: seen.growth + (total > seen.total ? 1 : 0) })
  return seen.growth
}

/*
 * Draws a cheer as a round medal with a gradient, a glyph and a stack of shadows. The kind gives
 * the colours and says whether the cheer is special, and the size decides how much detail
 * badgeShadows adds.
 */
import { type CSSProperties, memo } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import effects from '@/ui/motion/effects.module.css'
import { cheerColors, isSpecialCheer } from '../data/cheers'
import { CheerGlyph } from './CheerGlyph'

interface CheerBadgeProps {
  kind: string
  size?: number
  /** Draws a ring around the badge, so that overlapping badges stand apart. */
  ringColor?: string
  /** Lets a band of light pass over a special cheer from time to time. */
  shine?: boolean
  shineDelaySeconds?: number
}

/** A cheer as a round medal. */
export const CheerBadge = memo(function CheerBadge({
  kind,
  size = 40,
  ringColor,
  shine = false,
  shineDelaySeconds = 0,
}: CheerBadgeProps) {
  const { from, to, glyph } = cheerColors(kind)
  const isSpecial = isSpecialCheer(kind)
  // Small badges get a relatively larger glyph: 13 px at size 20, 22 px at size 40. badgeShadows
  // has the same limit of 30, so change both together.
  const isSmall = size < 30
  return (
    <span
      aria-hidden
      className={mergeClassNames(
        'inline-flex shrink-0 items-center justify-center rounded-full',
        shine && isSpecial && effects.shine,
      )}
      style={
        {
          width: size,
          height: size,
          background: `linear-gradient(145deg, ${from}, ${to})`,
          boxShadow: badgeShadows(size, { from, to, ringColor, isSpecial }),
          '--shine-delay': `${shineDelaySeconds}s`,
        } as CSSProperties
      }
    >
      <CheerGlyph kind={kind} size={Math.round(size * (isSmall ? 0.64 : 0.54))} color={glyph} />
    </span>
  )
})

const topLight = 'inset 0 1px 0 rgb(255 255 255 / 45%)'

function badgeShadows(size: number, look: { from: string; to: string; ringColor?: string; isSpecial: boolean }) {
  const { from, to, ringColor, isSpecial } = look
  // Ends with a comma so that it can stand in front of other shadows, and is empty without a ring
  // colour.
  const ring = (width: number) => (ringColor ? `0 0 0 ${width}px ${ringColor}, ` : '')
  if (size < 30) return ring(1.5) + topLight
  // Shares of the size keep the proportions: at 40 px, 0.22 gives 9 px and 0.42 gives 17 px.
  const px = (share: number) => Math.round(share * size)
  // The ring lies on top, so the glow is 2 px wider when there is one. Appending the alpha digits
  // works only with six-digit hex colours.
  const glow = isSpecial ? `0 0 0 ${px(0.06) + (ringColor ? 2 : 0)}px ${from}54, ` : ''
  const depth = `0 ${px(0.22)}px ${px(0.42)}px -${px(0.2)}px ${to}CC`
  return `${ring(2)}${glow}${topLight}, inset 0 -3px 6px rgb(16 21 28 / 16%), ${depth}`
}

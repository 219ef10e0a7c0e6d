import { memo, useId } from 'react'
import { mergeClassNames } from '../mergeClassNames'

const glass = 'var(--vm-ink, #F4F3EE)'
const surfaceAt = 11.4

/** Lines grow relatively thicker on a small flask, up to a limit, so that it stays readable beside a number. */
export function flaskMeasures(size: number) {
  const pixel = 24 / size
  const outline = Math.min(2.4, Math.max(1.2, 1.08 * pixel))
  const inset = outline / 2 + Math.max(0.8, 0.5 * pixel)
  const inner = {
    x: 5.25 + inset,
    y: 5.1 + inset,
    width: 13.5 - 2 * inset,
    height: 17.4 - 2 * inset,
    rx: Math.max(1, 5.6 - inset),
  }
  const large = size >= 16
  return { outline, inner, large, glint: large ? 1.3 : Math.max(1.1, 0.7 * pixel) }
}

export const VelmorIcon = memo(function VelmorIcon({
  size = 16,
  mono = false,
  beside = 'text',
  className,
}: {
  size?: number
  /** Flat, in the text's colour. */
  mono?: boolean
  /** `text` puts the flask's middle at the height of a digit's, on the line of the number that it follows. */
  beside?: 'text' | 'box'
  className?: string
}) {
  const id = useId()
  const { outline, inner, large, glint } = flaskMeasures(size)
  const right = inner.x + inner.width
  const bottom = inner.y + inner.height
  const surface = `M${inner.x - 1} ${surfaceAt}C${inner.x + 2} ${surfaceAt + 1.4} ${right - 2} ${surfaceAt + 1.4} ${right + 1} ${surfaceAt}`
  const liquid = `${surface}V23.5H${inner.x - 1}Z`
  const cap = { x: 9, y: 1.1, width: 6, height: 3.4, rx: 1.3 }
  const body = { x: 5.25, y: 5.1, width: 13.5, height: 17.4, rx: 5.6 }

  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      className={mergeClassNames('inline-block shrink-0', className)}
      style={beside === 'text' ? { verticalAlign: `calc(0.32em - ${size / 2}px)` } : undefined}
      aria-hidden
    >
      <clipPath id={`${id}inner`}>
        <rect {...inner} />
      </clipPath>
      {mono ? (
        <>
          <rect {...cap} fill="currentColor" />
          <rect {...body} stroke="currentColor" strokeWidth={outline} />
          <path d={liquid} fill="currentColor" clipPath={`url(#${id}inner)`} />
        </>
      ) : (
        <>
          <linearGradient id={`${id}body`}>
            <stop stopColor="#0A0E13" />
            <stop offset="1" stopColor="#1C2530" />
          </linearGradient>
          <linearGradient id={`${id}liquid`} gradientUnits="userSpaceOnUse" x1="0" x2="0" y1={surfaceAt} y2={bottom}>
            <stop stopColor="#EEFFB0" />
            <stop offset=".3" stopColor="#C6F552" />
            <stop offset=".68" stopColor="#8FD42A" />
            <stop offset="1" stopColor="#1FA874" />
          </linearGradient>
          <rect {...cap} fill={glass} opacity=".62" />
          <rect {...body} fill={`url(#${id}body)`} />
          <g clipPath={`url(#${id}inner)`}>
            <path d={liquid} fill={`url(#${id}liquid)`} />
            <path d={surface} stroke="#FBFFE8" strokeWidth={large ? 0.8 : 0.6} opacity=".9" />
            {large && (
              <circle cx={inner.x + 0.68 * inner.width} cy={bottom - 3.2} r=".85" fill="#FFFFFF" opacity=".55" />
            )}
          </g>
          <rect {...body} stroke={glass} strokeWidth={outline} opacity=".62" />
          <path
            d={`M${inner.x + 1.4} ${inner.y + 2.4}V${bottom - 3}`}
            stroke="#FFFFFF"
            strokeWidth={glint}
            strokeLinecap="round"
            opacity={large ? 0.5 : 0.42}
          />
        </>
      )}
    </svg>
  )
})

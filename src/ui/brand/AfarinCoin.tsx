import { memo, useEffect, useId, useRef } from 'react'
import { useScreenActive } from '../env/screenActive'
import { useReducedMotion } from '../env/signals'
import { glintSweep, glintTiming } from '../motion/glint'
import { SparkShape } from './SparkIcon'

export const AfarinCoin = memo(function AfarinCoin({
  size = 32,
  className,
  shine = false,
}: {
  size?: number
  className?: string
  /** Lets a glint run over the coin from time to time. */
  shine?: boolean
}) {
  const id = useId()
  const still = useReducedMotion()
  const glints = shine && !still

  return (
    <svg width={size} height={size} viewBox="0 0 48 48" fill="none" className={className} aria-hidden>
      <radialGradient id={`${id}face`} cx=".38" cy=".32" r=".75">
        <stop stopColor="#FFE9A8" />
        <stop offset=".45" stopColor="#FFC24D" />
        <stop offset="1" stopColor="#D9861F" />
      </radialGradient>
      {/* In the spark's own drawing space: from height 12 to 36 of the coin. */}
      <linearGradient id={`${id}spark`} gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="4.9" y2="38.2">
        <stop stopColor="#7A4A08" />
        <stop offset="1" stopColor="#4A2C03" />
      </linearGradient>
      <circle cx="24" cy="25.5" r="19" fill="#9A5F12" opacity=".55" />
      <circle cx="24" cy="24" r="19" fill={`url(#${id}face)`} />
      <circle cx="24" cy="24" r="15.2" stroke="#8A5410" strokeWidth="1.4" opacity=".45" />
      <path d="M11 17A14.5 14.5 0 0 1 20 10.2" stroke="#FFF6D6" strokeWidth="1.6" strokeLinecap="round" opacity=".8" />
      <SparkShape x={24} y={26.5} s={0.72} fill={`url(#${id}spark)`} />
      {glints && <Glint id={id} />}
    </svg>
  )
})

function Glint({ id }: { id: string }) {
  const band = useRef<SVGPathElement>(null)
  const isActive = useScreenActive()

  useEffect(() => {
    if (!isActive) return
    const sweep = () => {
      const { x, opacity, transition } = glintSweep.glint
      if (band.current?.checkVisibility?.() === false) return
      band.current?.animate(
        { transform: x.map(left => `translateX(${left}px)`), opacity },
        { duration: transition.duration * 1000, easing: `cubic-bezier(${transition.ease})` },
      )
    }
    let interval: ReturnType<typeof setInterval>
    const first = setTimeout(() => {
      sweep()
      interval = setInterval(sweep, glintTiming.everyMs)
    }, glintTiming.firstMs)
    return () => {
      clearTimeout(first)
      clearInterval(interval)
    }
  }, [isActive])

  return (
    <>
      <linearGradient id={`${id}glint`}>
        <stop stopColor="#FFFFFF" stopOpacity="0" />
        <stop offset=".5" stopColor="#FFFFFF" />
        <stop offset="1" stopColor="#FFFFFF" stopOpacity="0" />
      </linearGradient>
      <clipPath id={`${id}edge`}>
        <circle cx="24" cy="24" r="19" />
      </clipPath>
      <g clipPath={`url(#${id}edge)`}>
        <path ref={band} d="M-6 0H6L20 48H8Z" fill={`url(#${id}glint)`} opacity="0" />
      </g>
    </>
  )
}

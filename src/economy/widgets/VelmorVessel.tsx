import { type CSSProperties, memo, useEffect, useId, useLayoutEffect, useRef } from 'react'
import { watchVisibility } from '@/ui/activity/visibility'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { gradients } from '@/ui/theme/tokens'
import { PourLayer } from './vessel/PourLayer'
import { VesselEmbers, VesselFlame } from './vessel/VesselFlame'
import { VesselBubbles, VesselLiquid } from './vessel/VesselLiquid'
import css from './vessel/velmorVessel.module.css'
import { vesselFloor, vesselLevels } from './vesselLevels'
import { pourMoves, type VesselPour } from './vesselPour'

interface VelmorVesselProps {
  /** The free allowance to draw, gifts included: see splitVesselLevels. */
  free: number
  freeCap: number
  reserve: number
  /** The reserve that fills its part of the flask. */
  reserveScale?: number
  /** With no free allowance left, the flame burns larger on a reserve up to here. */
  lowAt?: number
  width?: number
  /** Keeps the liquid and the flame moving while nothing is poured. */
  live?: boolean
  pour?: VesselPour
  /** Shows one of the two levels, in the whole body. */
  single?: boolean
  flame?: boolean
  smoke?: boolean
  /** The flame flickers faster. */
  burning?: boolean
}

/** The currency's flask: the free allowance over the reserve, with a flame on the surface. */
export const VelmorVessel = memo(function VelmorVessel({
  free,
  freeCap,
  reserve,
  reserveScale = 300,
  lowAt = 50,
  width = 40,
  live = true,
  pour,
  single = false,
  flame = true,
  smoke = true,
  burning = false,
}: VelmorVesselProps) {
  const root = useRef<SVGSVGElement>(null)
  const id = useId()
  const size = width >= 56 ? 'full' : width >= 30 ? 'mid' : 'mini'
  const isMini = size === 'mini'
  const contents = { free, freeCap, reserve, reserveScale, single }
  const levels = vesselLevels(contents)
  const { surface, isEmpty } = levels
  const moves = pourMoves(pour ?? {}, contents, levels.freeHeight)
  const isBurn = pour?.kind === 'burn'
  const isStream = pour && !isBurn && pour.kind !== 'drain'
  const isLow = free <= 0 && reserve <= lowAt
  const outline = Math.max(2, 96 / width)

  useEffect(
    () =>
      watchVisibility(root.current!, isVisible => {
        root.current?.toggleAttribute('data-paused', !isVisible)
        root.current?.toggleAttribute('data-vessel-held', !isVisible)
      }),
    [],
  )

  // A layer that still carries the movement of the last pour starts it anew; what it holds goes on moving.
  useLayoutEffect(() => {
    if (pour?.id === undefined) return
    const layers = root.current!.querySelectorAll<SVGElement>('[data-poured]')
    for (const layer of layers) layer.style.animation = 'none'
    root.current!.getBoundingClientRect()
    for (const layer of layers) layer.style.animation = ''
  }, [pour?.id])

  return (
    <svg
      ref={root}
      width={width}
      height={(150 * width) / 80}
      viewBox="0 0 80 150"
      fill="none"
      overflow="visible"
      className={mergeClassNames(css.vessel, burning && css.burning)}
      style={{ '--surface': `${surface}px` } as CSSProperties}
      data-pouring={pour ? '' : undefined}
      aria-hidden
    >
      <VesselPaints id={id} freeSurface={levels.freeSurface} reserveSurface={levels.reserveSurface} />

      <g className={css.glass}>
        <rect
          x="26"
          y="8"
          width="28"
          height="20"
          rx="7"
          fill="var(--vm-raised)"
          strokeWidth={Math.max(1.5, 0.8 * outline)}
        />
        <rect x="10" y="24" width="60" height="116" rx="24" fill="var(--vm-sunk)" strokeWidth={outline} />
      </g>

      {isEmpty && smoke && <VesselSmoke isMini={isMini} live={live} />}

      {!isEmpty && (
        <>
          {isStream && (
            // The stream falls behind the liquid down to the floor, so that it meets the surface at any level.
            <rect
              key={pour.id}
              x="38.6"
              y="18"
              width="2.8"
              height={vesselFloor - 18}
              rx="1.4"
              fill={(pour.kind === 'add' ? gradients.reserve : gradients.free)[1]}
              className={mergeClassNames(css.pour, moves.pace)}
            />
          )}
          <g clipPath={`url(#${id}inside)`}>
            <VesselLiquid id={id} levels={levels} size={size} live={live} moves={moves} />
            {(single || (live && !isMini)) && <VesselBubbles surface={surface} size={size} width={width} />}
          </g>
          <g clipPath={`url(#${id}above)`}>
            <PourLayer move={moves.surface}>
              {isStream && (
                <ellipse
                  key={pour.id}
                  cx="40"
                  cy={surface}
                  rx="15"
                  ry="2.6"
                  className={mergeClassNames(css.splash, moves.pace)}
                />
              )}
              {flame && (
                <PourLayer move={moves.flame}>
                  <g key={isBurn ? pour.id : undefined} className={isBurn ? css.flare : undefined}>
                    <VesselFlame
                      id={id}
                      surface={surface}
                      scale={(isLow ? 1.36 : 1) * (isMini ? 1.3 : 1)}
                      live={live}
                    />
                  </g>
                </PourLayer>
              )}
            </PourLayer>
          </g>
          {isBurn && <VesselEmbers key={pour.id} surface={surface} isMini={isMini} />}
          {!isMini && <rect x="17" y="34" width="5" height="88" rx="2.5" fill="#FFFFFF" opacity=".07" />}
          {size === 'full' && <path d="M62 57h5M62 84h5M62 111h5" className={css.marks} />}
        </>
      )}
    </svg>
  )
})

function VesselSmoke({ isMini, live }: { isMini: boolean; live: boolean }) {
  return (
    <g stroke="var(--vm-faint)" strokeLinecap="round">
      <path
        d="M38 132C34 124 44 120 40 112C37 106 43 101 41 96"
        strokeWidth={isMini ? 4 : 2.2}
        className={live ? css.smoke : undefined}
      />
      <path
        d="M44 132C48 126 40 120 45 113C48 108 43 103 45 99"
        strokeWidth={isMini ? 3.4 : 1.8}
        className={live ? css.smoke : undefined}
        style={{ animationDelay: '1.3s' }}
      />
    </g>
  )
}

/** Gradients and clips, named for this flask alone. */
function VesselPaints({
  id,
  freeSurface,
  reserveSurface,
}: {
  id: string
  freeSurface: number
  reserveSurface: number
}) {
  const fade = (name: string, color: string, opacity: number) => (
    <radialGradient id={id + name}>
      <stop stopColor={color} stopOpacity={opacity} />
      <stop offset="1" stopColor={color} stopOpacity="0" />
    </radialGradient>
  )
  const depth = (name: string, colors: readonly string[], middle: number, from: number, to: number) => (
    <linearGradient id={id + name} gradientUnits="userSpaceOnUse" x1="0" x2="0" y1={from} y2={to}>
      {colors.map((color, index) => (
        <stop key={color} offset={[0, middle, 1][index]} stopColor={color} />
      ))}
    </linearGradient>
  )
  return (
    <defs>
      <clipPath id={`${id}inside`}>
        <rect x="12" y="26" width="56" height="112" rx="22" />
      </clipPath>
      {/* What stands on a surface that is still below the floor is not seen. */}
      <clipPath id={`${id}above`}>
        <rect x="-20" y="-80" width="120" height={80 + vesselFloor} />
      </clipPath>
      {depth('free', gradients.free, 0.5, freeSurface, Math.max(freeSurface + 8, reserveSurface + 4))}
      {depth('reserve', gradients.reserve, 0.45, reserveSurface, vesselFloor)}
      {fade('glow', '#8CFFC8', 0.45)}
      {fade('halo', '#FF8A3D', 0.55)}
    </defs>
  )
}

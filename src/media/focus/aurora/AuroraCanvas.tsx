/*
 * Ties an aurora renderer, which works outside React, to the life of a component. One effect
 * creates the renderer in the container and ends it on unmount; the other hands it the current
 * look and state. The renderer is null without WebGL, hence the optional calls.
 */
import { useEffect, useRef } from 'react'
import { useScreenActive } from '@/ui/env/screenActive'
import { useLowEffects, useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useScreenCovered } from '@/ui/sheet/screenCover'
import { type AuroraLook, defaultAuroraLook } from './auroraLook'
import { createAuroraRenderer } from './auroraRenderer'

interface AuroraCanvasProps extends Pick<AuroraLook, 'color'>, Partial<Omit<AuroraLook, 'color'>> {
  paused: boolean
  className?: string
}

/** Slow curtains of light that fill their parent. Their dark parts are transparent. */
export function AuroraCanvas({ paused, className, ...look }: AuroraCanvasProps) {
  const container = useRef<HTMLDivElement>(null)
  const renderer = useRef<ReturnType<typeof createAuroraRenderer>>(null)
  const active = useScreenActive()
  const isUnderSheet = useScreenCovered()
  const isWeak = useLowEffects()
  const isReduced = useReducedMotion()

  // Must stay above the next effect: React runs them in order, so the renderer exists when it is
  // first shown something.
  useEffect(() => {
    renderer.current = createAuroraRenderer(container.current!)
    return () => renderer.current?.end()
  }, [])

  // Has no dependency list because `look` is a new object on each render and would never compare
  // equal.
  useEffect(() => {
    renderer.current?.show({
      look: { ...defaultAuroraLook, ...look },
      // Not inactive: a sheet that opens early would leave the aurora half faded in.
      paused: paused || isUnderSheet,
      still: isWeak || isReduced,
      active,
    })
  })

  return <div ref={container} aria-hidden="true" className={mergeClassNames('absolute inset-0', className)} />
}

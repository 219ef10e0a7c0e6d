import { useQueryClient } from '@tanstack/react-query'
import { type ReactNode, useEffect, useState } from 'react'
import { useScreenActive } from '@/ui/env/screenActive'
import { useReducedMotion } from '@/ui/env/signals'
import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'
import { useBackdropSource } from '../videos/backdropSource'
import { renewVideoLinks } from '../videos/videoQueries'
import { BackdropVideoLayer } from './BackdropVideoLayer'
import { emptyCrossfade, isFading, isSamePicture, markUp, settle, wantPicture } from './crossfade'

/** A little longer than a layer takes to fade in. */
const settleMs = 1200

interface BackdropCrossfadeProps {
  /** Holds the chosen video still. A trial plays nevertheless. */
  paused: boolean
  /** Shown while no video is. */
  fallback: ReactNode
}

/** Fills the screen with the chosen backdrop. One fades into the other, and what is hidden is no longer drawn. */
export function BackdropCrossfade({ paused, fallback }: BackdropCrossfadeProps) {
  const client = useQueryClient()
  const [failed, setFailed] = useState<string | null>(null)
  const source = useBackdropSource(failed)
  const isActive = useScreenActive()
  const still = useReducedMotion()
  const [crossfade, setCrossfade] = useState(emptyCrossfade)

  const wanted = source && source.src !== failed ? source : null
  if (!isSamePicture(wanted, crossfade.wanted)) setCrossfade(wantPicture(crossfade, wanted))

  useEffect(() => {
    if (!isFading(crossfade)) return
    let timer: ReturnType<typeof setTimeout>
    // A transition begins with the next frame, which a busy phone may draw late. What lies behind must not go before.
    const cancel = afterTwoFrames(() => {
      timer = setTimeout(() => setCrossfade(settle), settleMs)
    })
    return () => {
      cancel()
      clearTimeout(timer)
    }
  }, [crossfade])

  const { previous, isCovered } = crossfade
  const moves = !still && isActive && (!paused || source?.trial === true)
  // In a lasting order, since a browser pauses a video that changes its place in the document.
  const pictures = [previous, crossfade.wanted]
    .filter(picture => picture !== null)
    .sort((one, other) => one.src.localeCompare(other.src))
  return (
    <div aria-hidden="true" className="absolute inset-0 isolate overflow-hidden">
      {!isCovered && <div className="absolute inset-0">{fallback}</div>}
      {pictures.map(picture => {
        const isFront = isSamePicture(picture, crossfade.wanted)
        return (
          <BackdropVideoLayer
            key={picture.src}
            picture={picture}
            visible={crossfade.wanted !== null}
            behind={!isFront}
            moving={isFront && moves}
            still={still}
            onUp={src => setCrossfade(state => markUp(state, src))}
            onFail={src => {
              setFailed(src)
              renewVideoLinks(client)
            }}
          />
        )
      })}
    </div>
  )
}

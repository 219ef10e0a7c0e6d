import { useEffect, useRef, useState } from 'react'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { pictureOfScene } from '@/avatar/scene/still/pictureOfScene'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { BoardEntry } from '../../data/records/room'
import { deferredSceneReveal } from './deferredSceneReveal'

interface LazyDeskSceneProps {
  avatar: AvatarConfig
  activity?: BoardEntry['activity']
  /** Widens the picture on both sides by this much of the scene's 240 units. */
  spread?: number
  className?: string
}

/** For a picture whose place is hidden, and so has no width yet. */
const usualWidth = 120

/** A student at the desk. The picture is made only when it is near the viewport, or in an idle moment. */
export function LazyDeskScene({ avatar, activity, spread = 0, className }: LazyDeskSceneProps) {
  const box = useRef<HTMLSpanElement>(null)
  const [picture, setPicture] = useState<string | null>(null)
  const [hasFailed, setFailed] = useState(false)
  const isAway = activity !== 'focus'

  useEffect(() => {
    const place = box.current!
    let isWanted = true
    const forget = deferredSceneReveal(place, () =>
      pictureOfScene({ config: avatar, away: isAway, margin: spread }, place.clientWidth || usualWidth).then(
        address => isWanted && setPicture(address),
        () => isWanted && setFailed(true),
      ),
    )
    return () => {
      isWanted = false
      forget()
    }
  }, [avatar, isAway, spread])

  const needsDrawing = hasFailed && !picture
  return (
    <span
      ref={box}
      // As the box's own background, a picture that arrives changes no layout.
      className={mergeClassNames('relative block w-full bg-size-[100%_100%] bg-sunk', className)}
      style={{ aspectRatio: `${240 + 2 * spread} / 200`, backgroundImage: picture ? `url(${picture})` : undefined }}
      data-empty={(!picture && !needsDrawing) || undefined}
    >
      {needsDrawing && (
        <FramedAvatarScene
          config={avatar}
          activity={isAway ? 'paused' : 'focus'}
          animated={false}
          radius={0}
          wide={spread}
          className="absolute inset-0 size-full"
        />
      )}
    </span>
  )
}

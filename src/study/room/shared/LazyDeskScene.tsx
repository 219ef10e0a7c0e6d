import { startTransition, useEffect, useRef, useState } from 'react'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { BoardEntry } from '../../data/records/room'
import { deferredSceneReveal, type SceneStage } from './deferredSceneReveal'

interface LazyDeskSceneProps {
  avatar: AvatarConfig
  activity?: BoardEntry['activity']
  /** Widens the picture on both sides by this much of the scene's 240 units. */
  spread?: number
  className?: string
}

/** A student at the desk. The picture is drawn only when it is near the viewport, or in an idle moment. */
export function LazyDeskScene({ avatar, activity, spread = 0, className }: LazyDeskSceneProps) {
  const box = useRef<HTMLSpanElement>(null)
  const [stage, setStage] = useState<SceneStage | null>(null)

  useEffect(
    () =>
      deferredSceneReveal(box.current!, next => {
        // While React is busy it would put off one transition after the other, and then draw all their scenes together.
        if (next === 'shown') setStage(next)
        else startTransition(() => setStage(next))
      }),
    [],
  )

  return (
    <span
      ref={box}
      className={mergeClassNames('relative block w-full overflow-hidden bg-sunk', className)}
      style={{ aspectRatio: `${240 + 2 * spread} / 200` }}
    >
      {stage && (
        <span className={mergeClassNames('absolute inset-0', stage === 'ready' && '[content-visibility:hidden]')}>
          <FramedAvatarScene
            config={avatar}
            activity={activity ?? 'paused'}
            animated={false}
            radius={0}
            wide={spread}
            className="size-full"
          />
        </span>
      )}
    </span>
  )
}

import { memo } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { AvatarConfig } from '../data/avatar'
import { AvatarScene } from './AvatarScene'
import { FlameRing } from './FlameRing'

type AvatarPortraitProps = { config: AvatarConfig; size: number; className?: string; animated?: boolean }

/** A student's picture, wherever the app shows a person. Lists draw many, so one is drawn anew only when it changes. */
export const AvatarPortrait = memo(function AvatarPortrait({
  config,
  size,
  className,
  animated = true,
}: AvatarPortraitProps) {
  return (
    <span
      className={mergeClassNames('relative block shrink-0 overflow-hidden', className)}
      style={{ width: size, height: size }}
    >
      <AvatarScene config={config} portrait animated={animated} />
      {config.frame === 'flame' && <FlameRing size={size} />}
    </span>
  )
})

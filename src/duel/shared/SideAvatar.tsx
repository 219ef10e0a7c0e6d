import type { AvatarConfig } from '@/avatar/data/avatar'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { DuelSide } from './sides'

interface SideAvatarProps {
  config: AvatarConfig
  /** The size of the picture, without its ring. */
  size: number
  side: DuelSide
  className?: string
}

/** One of the two students, in a ring of the side's colour. */
export function SideAvatar({ config, size, side, className }: SideAvatarProps) {
  return (
    <span
      className={mergeClassNames(
        'inline-block shrink-0 rounded-full',
        side === 'me' ? 'bg-grad-brand' : 'bg-grad-ember',
        size > 30 ? 'p-[3px]' : 'p-[1.5px]',
        className,
      )}
    >
      <AvatarPortrait config={config} size={size} animated={false} className="rounded-full" />
    </span>
  )
}

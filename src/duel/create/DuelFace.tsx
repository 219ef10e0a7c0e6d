/*
 * Draws one side of a duel: a face with a name below it, both coloured by the side. A student
 * without an avatar gets an icon in a ring instead.
 */
import type { AvatarConfig } from '@/avatar/data/avatar'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { SideAvatar } from '../shared/SideAvatar'
import { type DuelSide, sideTextColor } from '../shared/sides'

interface DuelFaceProps {
  label: string
  side: DuelSide
  avatar: AvatarConfig | null
  /** Stands for a student without an avatar. */
  icon: IconName
}

/**
 * Given to the avatar and to the icon's disc alike. The ring's padding of 3 pixels on each side
 * comes on top, so the icon's circle measures 58 pixels across.
 */
const size = 52

export function DuelFace({ label, side, avatar, icon }: DuelFaceProps) {
  return (
    <span className="flex w-24 min-w-0 flex-col items-center gap-1.5">
      {avatar ? (
        <SideAvatar config={avatar} size={size} side={side} />
      ) : (
        <span
          className={mergeClassNames(
            'inline-block rounded-full p-[3px]',
            side === 'me' ? 'bg-grad-brand' : 'bg-grad-ember',
          )}
        >
          <span
            className="grid place-items-center rounded-full bg-raised text-mut"
            style={{ width: size, height: size }}
          >
            <Icon name={icon} size={24} />
          </span>
        </span>
      )}
      <span className={mergeClassNames('max-w-full truncate font-extrabold text-[13px]', sideTextColor[side])}>
        {label}
      </span>
    </span>
  )
}

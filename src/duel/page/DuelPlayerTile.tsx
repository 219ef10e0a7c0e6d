/*
 * Draws one student of a duel as a narrow column: crown, avatar with an optional reaction on its
 * corner, and name. The side picks the name's colour and the sign of the `--from` offset handed to
 * the stylesheet. The crown is hidden with `invisible` rather than left out, so it keeps its
 * height and both tiles stay level whoever leads.
 */
import type { CSSProperties } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type DuelPlayer, duelReactionEmoji } from '../data/duelRecords'
import { SideAvatar } from '../shared/SideAvatar'
import { type DuelSide, sideTextColor } from '../shared/sides'
import css from './scoreboard.module.css'

interface DuelPlayerTileProps {
  name: string
  player: DuelPlayer
  side: DuelSide
  isLeading: boolean
  /**
   * Narrows the tile from 86 to 76 pixels. The scoreboard gives both tiles the same value, which
   * frees 20 pixels for the score between them.
   */
  isCompact: boolean
}

export function DuelPlayerTile({ name, player, side, isLeading, isCompact }: DuelPlayerTileProps) {
  const { avatar, reaction } = player
  return (
    <div
      className={mergeClassNames(css.tile, 'flex shrink-0 flex-col items-center')}
      style={{ width: isCompact ? 76 : 86, '--from': side === 'me' ? '28px' : '-28px' } as CSSProperties}
    >
      <Icon
        name="crown"
        size={20}
        strokeWidth={2.4}
        className={mergeClassNames('mb-0.5 text-gold', !isLeading && 'invisible')}
      />
      <span className="relative">
        <SideAvatar
          config={avatar}
          size={64}
          side={side}
          className={mergeClassNames('block', isLeading && 'outline-2 outline-gold outline-offset-1')}
        />
        {reaction && (
          <span
            role="img"
            aria-label={`واکنش ${name}`}
            className="absolute -end-1.5 -bottom-1 grid size-7 place-items-center rounded-full bg-raised text-[15px] leading-none shadow-vm-float"
          >
            {duelReactionEmoji[reaction]}
          </span>
        )}
      </span>
      <span className={mergeClassNames('mt-2 max-w-full truncate font-extrabold text-[13px]', sideTextColor[side])}>
        {name}
      </span>
    </div>
  )
}

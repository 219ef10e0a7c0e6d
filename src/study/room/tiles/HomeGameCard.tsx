import type { CSSProperties, ReactNode } from 'react'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { hexToRgbChannels } from '@/ui/theme/colors'
import { type GameTile, gameTileLine } from './gameTiles'
import css from './gameTiles.module.css'

interface HomeGameCardProps {
  game: GameTile
  onClick: () => void
  /** The art: a stage for the badge, and what stands under it. */
  children: ReactNode
}

export function HomeGameCard({ game, onClick, children }: HomeGameCardProps) {
  const { title, tone, badge, pending } = game
  const line = gameTileLine(game)
  const isLoading = pending === 'loading'
  return (
    <button
      type="button"
      onClick={onClick}
      aria-label={line ? `${title}، ${line}` : title}
      aria-busy={isLoading}
      className="press-98 relative flex min-w-0 flex-col overflow-clip rounded-vm-xl bg-surf text-start shadow-vm-card"
      style={{ '--tone': hexToRgbChannels(tone) } as CSSProperties}
    >
      <span aria-hidden className={css.art}>
        <span className={css.scene}>{children}</span>
      </span>
      {badge && (
        <span
          className="absolute start-2.5 top-2.5 z-10 rounded-full px-2 py-0.5 font-extrabold text-[10.5px] text-on-brand"
          style={{ background: tone }}
        >
          {badge}
        </span>
      )}
      <span className="relative z-10 block min-w-0 px-3 pt-21.5 pb-3">
        <span className="block truncate font-black text-[14px] text-ink">{title}</span>
        {isLoading ? (
          <Skeleton rounded="sm" className="mt-1 h-3 w-24" />
        ) : (
          <span className="block truncate font-bold text-[11px] text-faint leading-[calc(16/11)]">{line}</span>
        )}
      </span>
    </button>
  )
}

import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { GameTileValue } from './GameTileValue'
import type { GameTile } from './gameTiles'
import css from './gameTiles.module.css'

export function CompactGameTile({ game, onClick }: { game: GameTile; onClick: () => void }) {
  const { id, colors, title, value, unit, badge, lit, pending } = game
  return (
    <button
      type="button"
      onClick={onClick}
      aria-label={[title, value, unit, badge].filter(Boolean).join(' ')}
      aria-busy={pending === 'loading'}
      className={mergeClassNames(
        'press-98 relative flex min-h-17 min-w-0 flex-col justify-between rounded-2xl px-1.5 py-2 text-start',
        css.compact,
      )}
      data-lit={lit}
    >
      <span className="flex min-w-0 items-center gap-0.5">
        <CompetitionBadge name={id} size={20} colors={colors} />
        <span className="line-clamp-2 font-extrabold text-[10.5px] text-mut leading-[calc(13/10.5)]">{title}</span>
      </span>
      <GameTileValue game={game} />
    </button>
  )
}

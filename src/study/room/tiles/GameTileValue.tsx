import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { GameTile } from './gameTiles'

export function GameTileValue({ game: { value, unit, pending } }: { game: GameTile }) {
  if (pending === 'loading') return <Skeleton rounded="sm" className="my-1 h-4 w-10" />
  if (pending) return <span className="block h-6" />
  if (!unit) {
    const isMissing = value === 'هنوز نه'
    return (
      <span
        className={mergeClassNames(
          'block truncate font-black text-[13.5px] leading-[calc(24/13.5)]',
          isMissing ? 'text-faint' : 'text-ink',
        )}
      >
        {value}
      </span>
    )
  }
  return (
    <span className="flex min-h-6 items-baseline gap-1 overflow-hidden whitespace-nowrap">
      <span className="font-black text-[20px] text-ink tabular-nums leading-[1.2]">{value}</span>
      <span className="min-w-0 truncate font-bold text-[10px] text-faint">{unit}</span>
    </span>
  )
}

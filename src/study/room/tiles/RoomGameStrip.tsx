import { openDuelsHub } from '@/duel/data/openDuels'
import { CompactGameTile } from './CompactGameTile'
import { useGameTiles } from './useGameTiles'

/** Three of the room's games. The third is the one that waits for the student. */
export function RoomGameStrip({ onOpenRoom }: { onOpenRoom: () => void }) {
  const { tiles } = useGameTiles()
  const tile = (id: string) => tiles.find(game => game.id === id)
  const duel = tile('duel')
  const third = duel?.lit ? duel : (tile('challenge') ?? duel)
  return (
    <div className="grid grid-cols-3 gap-2">
      {[tile('race'), tile('league'), third].map(
        game =>
          game && (
            <CompactGameTile key={game.id} game={game} onClick={game.to === 'duels' ? openDuelsHub : onOpenRoom} />
          ),
      )}
    </div>
  )
}

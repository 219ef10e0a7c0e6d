import { openDuelsHub } from '@/duel/data/openDuels'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { useStudyStore } from '../../data/store/studyStore'
import { PresenceAvatar } from '../shared/PresenceAvatar'
import { questionCount } from './gameTiles'
import css from './gameTiles.module.css'
import { HomeGameCard } from './HomeGameCard'
import { useGameTiles } from './useGameTiles'

const stage = 'flex h-13.5 items-center gap-2.5'

/** Home's tiles of the daily challenge and the duels. */
export function HomeGameTiles({ onOpenRoom }: { onOpenRoom: () => void }) {
  const avatar = useStudyStore(state => state.preferences.avatar)
  const { games, tiles } = useGameTiles()
  const challenge = tiles.find(({ id }) => id === 'challenge')
  const duel = tiles.find(({ id }) => id === 'duel')
  if (!challenge && !duel) return null

  const correct = games.challenge?.result?.correct ?? 0
  return (
    <div className="grid grid-cols-2 gap-2.5">
      {challenge && (
        <HomeGameCard game={challenge} onClick={onOpenRoom}>
          <span className={stage}>
            <CompetitionBadge name="challenge" size={50} />
          </span>
          <span dir="rtl" className="flex gap-1.25">
            {Array.from({ length: questionCount(games.challenge?.count) }, (_, place) => (
              <span key={place} className={css.dot} data-filled={place < correct} />
            ))}
          </span>
        </HomeGameCard>
      )}
      {duel && (
        <HomeGameCard game={duel} onClick={openDuelsHub}>
          <span className={stage}>
            <span className={css.rival}>؟</span>
            <CompetitionBadge name="duel" size={50} />
            <PresenceAvatar person={{ avatar, activity: 'paused' }} size={36} ring={false} />
          </span>
          <span className="h-2.25" />
        </HomeGameCard>
      )}
    </div>
  )
}

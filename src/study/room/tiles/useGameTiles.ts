import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { useClockTick } from '@/ui/activity/useClockTick'
import { useScreenSeen } from '@/ui/env/screenActive'
import { buildGameTiles } from './gameTiles'
import { useGameSummaries } from './useGameSummaries'

/** Returns the games that this student has, with their summaries. Nothing is fetched while the screen isn't seen. */
export function useGameTiles() {
  const games = useGameSummaries(useScreenSeen())
  const now = useClockTick()
  const hasDuels = useFeatureFlag('duels')
  return { games, tiles: buildGameTiles(games, now).filter(({ id }) => hasDuels || id !== 'duel') }
}

/*
 * Joins the streak week and the daily challenge into one card on the home screen. `buildTodayView`
 * turns both into a flame and a single tile, the view component draws them, and a press is routed
 * by the kind of that tile. The card also reports which sort of tile the student has seen, through
 * a set shared by all mounts of the card.
 */
import { useEffect } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useDailyChallenge } from '@/study/room/challenge/useDailyChallenge'
import { requestChallengeOpen } from '@/study/room/data/challengeOpen'
import { StreakFlameRow } from '@/study/room/streak/StreakFlameRow'
import { StreakRunStrip } from '@/study/room/streak/StreakRunStrip'
import { streakBackdrops } from '@/study/room/streak/streakDays'
import type { RunDay, StreakWeek } from '@/study/room/streak/useStreakWeek'
import { useScreenActive } from '@/ui/env/screenActive'
import { TodayTile } from './TodayTile'
import { buildTodayView, isTodayDone, type TodayTile as Tile, type TodayView } from './todayView'

interface TodayCardProps {
  week: StreakWeek
  onOpenFocus: () => void
  onOpenRoom?: () => void
}

/** Shows the streak's flame, its recent days, and the next thing to do today. */
export function TodayCard({ week, onOpenFocus, onOpenRoom }: TodayCardProps) {
  const streak = { load: week.server, status: week.freeze.status, days: week.streak }
  const isActive = useScreenActive()
  // The challenge is asked for only while the screen is active and there is a room in which to
  // open it.
  const challenge = useDailyChallenge(isActive && onOpenRoom !== undefined)
  // Without a room the challenge is replaced by one that is loaded but off. 'ready' keeps the tile
  // from waiting in its loading state, and 'off' rules out the challenge and result tiles, which
  // leaves only focus or tomorrow.
  const view = buildTodayView(streak, onOpenRoom ? challenge : { ...challenge, load: 'ready', status: 'off' })
  useSeenEvent(view.tile)

  // Focus opens the timer. The other tiles that can be pressed, an open challenge and a result,
  // both lead to the room, and the request to open the challenge is made before the room is.
  function press() {
    trackEvent(`home_today_${view.tile.kind}`)
    if (view.tile.kind === 'focus') return onOpenFocus()
    requestChallengeOpen()
    onOpenRoom?.()
  }
  return <TodayCardView view={view} run={week.run} onPress={press} />
}

/** Remembers the events already tracked, so that each is sent only once per page load. */
const seen = new Set<string>()

/**
 * There are two names, so one page load sends at most two events: for example 'open' in the
 * morning and 'done' after the student finishes. A loading tile has no name and is not counted.
 */
function useSeenEvent(tile: Tile) {
  const isActive = useScreenActive()
  const name = tile.kind === 'loading' ? null : isTodayDone(tile) ? 'home_today_seen_done' : 'home_today_seen_open'
  // The name joins the set only when it is really sent, so a card that mounts on an inactive
  // screen still reports once the screen becomes active.
  useEffect(() => {
    if (!isActive || !name || seen.has(name)) return
    seen.add(name)
    trackEvent(name)
  }, [isActive, name])
}

function TodayCardView({ view, run, onPress }: { view: TodayView; run: RunDay[]; onPress: () => void }) {
  const { flame, tile } = view
  return (
    <section
      aria-label="امروز"
      aria-busy={tile.kind === 'loading'}
      className="flex flex-col gap-2.5 rounded-vm-xl bg-surf p-3 shadow-vm-card"
      style={{ backgroundImage: streakBackdrops[flame.state] }}
    >
      <StreakFlameRow flame={flame} className="mx-1.5 mt-1" />
      <StreakRunStrip run={run} pending={flame.state === 'pending'} />
      <TodayTile tile={tile} onPress={onPress} />
    </section>
  )
}

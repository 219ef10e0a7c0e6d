/*
 * Stacks the day's games under one heading and hands each the props it needs. The league and the
 * challenge learn whether the room is visible, and the league also gets the clock and the
 * student's activity, while the duel card takes nothing from here. An error thrown while one of
 * them renders stops at its own boundary, so the other two stay usable.
 */
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { DuelHomeCard } from '@/duel/entry/DuelHomeCard'
import { coachAttr } from '@/ui/activity/coachTarget'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { DailyChallengeCard } from '../challenge/DailyChallengeCard'
import { LeagueView } from '../league/LeagueView'
import type { RoomActivity } from '../presence/ownPresence'
import type { StudyRoomProps } from './StudyRoom'

/**
 * The two citation props are gathered by the rest pattern and reach the daily challenge alone. A
 * prop added here would travel there too unless it is taken out by name.
 */
interface RoomGamesProps extends Pick<StudyRoomProps, 'onAskFresh' | 'onOpenCitation' | 'canOpenCitation'> {
  /** True while the student can see the room. */
  visible: boolean
  now: number
  doing: RoomActivity | null
}

/** The league, the daily challenge and the duels. Each has a boundary, so that none takes the room down. */
export const RoomGames = ({ visible, now, doing, onAskFresh, ...citations }: RoomGamesProps) => (
  <section aria-label="بازی‌های امروز" {...coachAttr('room.games')} className="flex flex-col gap-2.5">
    <SectionHeading mark={<CompetitionBadge name="trophy" size={22} />}>بازی‌های امروز</SectionHeading>
    <ErrorBoundary place="room_league">
      <LeagueView visible={visible} now={now} doing={doing} onAskFresh={onAskFresh} />
    </ErrorBoundary>
    <ErrorBoundary place="room_challenge">
      <DailyChallengeCard visible={visible} onAskFresh={onAskFresh} {...citations} />
    </ErrorBoundary>
    <ErrorBoundary place="room_duels">
      <DuelHomeCard />
    </ErrorBoundary>
  </section>
)

import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import type { LeagueState } from '../../data/records/room'
import { leagueDisplayTier, leagueTierName } from '../data/leagueTiers'
import type { RoomActivity } from '../presence/ownPresence'
import { LeagueDetails } from './LeagueDetails'

interface LeagueSheetProps {
  open: boolean
  league: LeagueState
  now: number
  doing: RoomActivity | null
  onClose: () => void
  /** Opens the tutor for a quiz, which earns afarin. */
  onAskQuiz?: () => void
}

export function LeagueSheet({ open, league, now, doing, onClose, onAskQuiz }: LeagueSheetProps) {
  return (
    <StudyDrawer
      open={open}
      onOpenChange={isOpen => isOpen || onClose()}
      title={`لیگ ${leagueTierName(leagueDisplayTier(league), league.tiers)}`}
      topOffset={38}
    >
      <ScrollColumn className="gap-3.5 px-4.5 pb-[max(24px,var(--study-safe-area-bottom))]">
        <LeagueDetails open={open} league={league} now={now} doing={doing} onAskQuiz={onAskQuiz} />
      </ScrollColumn>
    </StudyDrawer>
  )
}

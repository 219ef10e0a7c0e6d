import type { TabId } from '@/core/nav/navEntry'
import type { GuideScreen } from '@/guides/guideRecords'

/** Today's rounds and focus minutes. */
interface PomoStats {
  sessions: number
  minutes: number
}

export interface ProfileScreenProps {
  pomoStats: PomoStats
  onToggleDark: () => void
  onGoTab: (tab: TabId) => void
  /** Returns false when there was nothing to open. */
  onOpenTourScreen: (screen: GuideScreen) => boolean
  onOpenMemory: () => void
}

import type { BookRecord } from '@/core/nav/bookRecord'
import type { TabId } from '@/core/nav/navEntry'
import type { GuideScreen } from '@/guides/guideRecords'
import type { StudyTask } from '@/study/data/records/tasks'

/** Today's rounds and focus minutes. */
interface PomoStats {
  sessions: number
  minutes: number
}

/** One of today's tasks. */
export interface TodoItem extends Pick<StudyTask, 'id' | 'title' | 'priority'> {
  subject: string
  pomos: number
  done: boolean
}

export interface ProfileScreenProps {
  books: BookRecord[]
  pomoStats: PomoStats
  todos: TodoItem[]
  onToggleDark: () => void
  onGoTab: (tab: TabId) => void
  /** Returns false when there was nothing to open. */
  onOpenTourScreen: (screen: GuideScreen) => boolean
  onOpenMemory?: () => void
}

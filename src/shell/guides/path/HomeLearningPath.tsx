import { useState } from 'react'
import { resolveVolumeId } from '@/books/store/volumes'
import { latePart } from '@/core/launch/latePart'
import { useEconomyConfig } from '@/economy/economyConfig'
import { setLibraryTab } from '@/library/libraryTab'
import { useStreakWeek } from '@/study/room/streak/useStreakWeek'
import { useHomeBooks } from '../../home/useHomeBooks'
import type { TabProps } from '../../screenActions'
import { setCoach } from '../guideStore'
import { useAnyTourDone } from '../useAnyTourDone'
import { LearningPathCard, type LessonWiring } from './LearningPathCard'

const guidesHub = latePart(() => import('../GuidesHub'))

/** The learning path on the home screen, from where every lesson can be reached. */
export function HomeLearningPath(props: TabProps['home']) {
  const { books, booksLoading, todayFocusSeconds, onGoLibrary, onAskDraft, onContinue, onStartFocus } = props
  const { lastRead, shelfBooks, stage } = useHomeBooks(books, booksLoading)
  const { everFocused } = useStreakWeek(todayFocusSeconds)
  const { settings } = useEconomyConfig()
  const isTourDone = useAnyTourDone()
  const [isHubOpen, setHubOpen] = useState(false)
  const hub = guidesHub.usePart()

  const explore = () => {
    setLibraryTab('explore')
    onGoLibrary()
  }
  const openHub = () => {
    guidesHub.load()
    setHubOpen(true)
  }
  const clip = () => {
    const [firstBook] = shelfBooks
    if (!lastRead && !firstBook) return explore()
    setCoach('clip')
    if (lastRead) {
      const { book, position } = lastRead
      onContinue(book, position.page, resolveVolumeId(book, position.resourceId))
    } else onContinue(firstBook!, 1)
  }
  const wiring: LessonWiring = {
    book: { done: stage === 'started', go: explore },
    guide: { done: isTourDone, go: openHub },
    ask: { done: false, go: () => onAskDraft('فصل ۱ رو خلاصه کن و نکته‌های مهمش رو بگو.') },
    clip: { done: false, go: clip },
    quiz: { done: false, go: () => onAskDraft('از فصل ۱ یه آزمونک ۵ سؤالی ازم بگیر.') },
    focus: { done: everFocused, go: onStartFocus },
  }
  const rewardOf = (rule: string) => {
    const amount = settings[`afarin.reward.${rule}`]
    return typeof amount === 'number' && amount > 0 && settings[`afarin.enabled.${rule}`] !== false ? amount : null
  }
  return (
    <>
      <LearningPathCard wiring={wiring} reward={rewardOf} />
      {hub && (
        <hub.GuidesHub
          open={isHubOpen}
          current="home"
          onClose={() => setHubOpen(false)}
          onOpenScreen={props.onOpenTourScreen}
        />
      )}
    </>
  )
}

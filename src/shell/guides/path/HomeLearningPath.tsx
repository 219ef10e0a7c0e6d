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
  const { books, booksLoading, todayFocusSeconds, reading, onAskDraft, onStartFocus } = props
  const { lastRead, shelfBooks, stage } = useHomeBooks(books, booksLoading)
  const { everFocused } = useStreakWeek(todayFocusSeconds)
  const { settings } = useEconomyConfig()
  const isTourDone = useAnyTourDone()
  const [isHubOpen, setHubOpen] = useState(false)
  const hub = guidesHub.usePart()

  const openHub = () => {
    guidesHub.load()
    setHubOpen(true)
  }
  const wiring: LessonWiring = {
    guide: { done: isTourDone, go: openHub },
    focus: { done: everFocused, go: onStartFocus },
  }
  if (reading) {
    const explore = () => {
      setLibraryTab('explore')
      reading.onGoLibrary()
    }
    const clip = () => {
      const [firstBook] = shelfBooks
      if (!lastRead && !firstBook) return explore()
      setCoach('clip')
      if (lastRead) {
        const { book, position } = lastRead
        reading.onContinue(book, position.page, resolveVolumeId(book, position.resourceId))
      } else reading.onContinue(firstBook!, 1)
    }
    wiring.book = { done: stage === 'started', go: explore }
    wiring.clip = { done: false, go: clip }
  }
  if (onAskDraft) {
    wiring.ask = { done: false, go: () => onAskDraft('فصل ۱ رو خلاصه کن و نکته‌های مهمش رو بگو.') }
    wiring.quiz = { done: false, go: () => onAskDraft('از فصل ۱ یه آزمونک ۵ سؤالی ازم بگیر.') }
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
          hasScreen={props.hasTourScreen}
          onClose={() => setHubOpen(false)}
          onOpenScreen={props.onOpenTourScreen}
        />
      )}
    </>
  )
}

/*
 * Joins the learning path's lessons to the student's progress and to the home screen's handlers.
 * Each lesson gets a `done` flag and a `go` function; most `go` functions leave through a prop,
 * while the guide lesson opens the guides hub that is drawn here.
 */
import { useState } from 'react'
import { resolveVolumeId } from '@/books/store/volumes'
import { latePart } from '@/core/launch/latePart'
import { useEconomyConfig } from '@/economy/economyConfig'
import { setCoach } from '@/guides/guideStore'
import { LearningPathCard, type LessonWiring } from '@/guides/path/LearningPathCard'
import { useAnyTourDone } from '@/guides/useAnyTourDone'
import { useRecentThreads } from '@/zerivu/chat/recentThreads'
import { homeAskPrompts } from './ask/askTexts'
import type { HomeScreenProps } from './homeProps'
import type { HomeBooks } from './useHomeBooks'

const guidesHub = latePart(() => import('@/guides/GuidesHub'), 'idle')

/** Shows the learning path on the home screen, and tells it how to open each lesson and whether the lesson is done. */
export function HomeLearningPath(props: HomeScreenProps & { own: HomeBooks; everFocused: boolean }) {
  const { own, everFocused, onAskDraft, onStartFocus, onContinue, onExplore } = props
  const { lastRead, firstBook } = own
  const hasThreads = useRecentThreads().length > 0
  const { settings } = useEconomyConfig()
  const isTourDone = useAnyTourDone()
  const [isHubOpen, setHubOpen] = useState(false)
  // `hub` can be empty until its code has loaded, so the JSX below checks it before drawing.
  const hub = guidesHub.usePart(isHubOpen)

  // Without a last read or first book there is nothing to clip from, so no coach is set. Otherwise
  // the coach is set before the book opens, at the saved page and volume or at page 1.
  function clip() {
    if (!lastRead && !firstBook) return onExplore()
    setCoach('clip')
    if (lastRead) {
      const { book, position } = lastRead
      onContinue(book, position.page, resolveVolumeId(book, position.resourceId))
    } else if (firstBook) onContinue(firstBook, 1)
  }
  const wiring: LessonWiring = {
    book: { done: own.hasShelf, go: () => onExplore() },
    guide: { done: isTourDone, go: () => setHubOpen(true) },
    focus: { done: everFocused, go: onStartFocus },
    ask: { done: hasThreads, go: () => onAskDraft(homeAskPrompts.summary) },
    quiz: { done: false, go: () => onAskDraft(homeAskPrompts.quiz) },
    // This lesson is learned by asking the tutor.
    clip: { done: false, go: clip },
  }
  // Returns null unless the amount is a positive number and the rule isn't set to exactly `false`.
  // An amount of 20 with no enabled setting gives 20; an amount of 0 gives null.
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

import { useEffect, useRef } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useRestHeld } from '@/ui/env/signals'
import { Card } from '@/ui/surfaces/Card'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { AskZerivuBar } from '@/zerivu/entry/AskZerivuBar'
import { ZerivuMark } from '@/zerivu/entry/ZerivuMark'
import { ZerivuStarterGrid } from '@/zerivu/entry/ZerivuStarterGrid'
import { homeAskIdeas, homeSampleQuestions } from './askTexts'
import css from './askZerivu.module.css'
import { GlintText } from './GlintText'
import { MakeTiles } from './MakeTiles'

const slotMs = 4000

/** Offers shortcuts to the tutor. Each puts its text into the composer without sending it. */
export function AskZerivuCard({ onOpen }: { onOpen: (draft: string) => void }) {
  const open = (event: string, draft: string) => {
    trackEvent(event)
    onOpen(draft)
  }
  return (
    <section className="flex flex-col gap-3">
      <SectionHeading mark={<ZerivuMark />}>
        <GlintText>گیر کردی؟ از dazo بپرس</GlintText>
      </SectionHeading>
      <Card pad="sm" className="flex flex-col gap-2.5">
        <AskZerivuBar label="سؤالت رو از dazo بپرس" onClick={() => open('home_ask_open', '')}>
          <QuestionTicker />
        </AskZerivuBar>
        <ZerivuStarterGrid
          starts={homeAskIdeas.map(idea => ({ ...idea, onClick: () => open('home_ask_idea', idea.text) }))}
        />
      </Card>
      <MakeTiles onOpen={open} />
    </section>
  )
}

/**
 * Cycles through sample questions. When a weak device pauses its animations, the ticker jumps to the middle of the
 * current question's turn; paused between two questions, it would leave the bar empty.
 */
function QuestionTicker() {
  const root = useRef<HTMLSpanElement>(null)
  const isResting = useRestHeld()
  useEffect(() => {
    if (!isResting) return
    for (const turn of root.current!.getAnimations({ subtree: true })) {
      turn.currentTime = slotMs * (Math.floor(Number(turn.currentTime) / slotMs) + 0.5)
    }
  }, [isResting])
  return (
    <span ref={root} aria-hidden className={css.ticker}>
      {homeSampleQuestions.map((question, index) => (
        <span key={question} className={css.line} style={{ animationDelay: `${slotMs * index}ms` }}>
          {question}
        </span>
      ))}
    </span>
  )
}

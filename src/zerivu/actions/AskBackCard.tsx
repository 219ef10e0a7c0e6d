/*
 * Frames a question from the tutor with a hint and whatever controls the caller passes as
 * children. While live is true the whole card is drawn; once it is false the hint and children go
 * and one quiet line holds the question.
 */
import { type ReactNode, useContext, useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { Card } from '@/ui/surfaces/Card'
import { cardEntranceContext } from '../answer/CardEntrance'
import { PastCardLine } from './PastCardLine'

interface AskBackCardProps {
  question: string
  hint: string
  /** False once the conversation has gone on: only the question is left. */
  live: boolean
  children: ReactNode
}

/** Something that the tutor asks before it answers. */
export function AskBackCard({ question, hint, live, children }: AskBackCardProps) {
  // useState keeps the context's value from the first render, so later changes of the context are
  // ignored. The hooks have to stand above the early return to run on each render.
  const [enters] = useState(useContext(cardEntranceContext))
  if (!live) return <PastCardLine icon="help">{question}</PastCardLine>
  return (
    <m.div initial={enters && { opacity: 0, y: 10 }} animate={{ opacity: 1, y: 0 }}>
      <Card tone="raised" pad="lg" className="flex flex-col gap-3">
        <header className="flex items-start gap-2.5">
          <span className="grid size-8 shrink-0 place-items-center rounded-full bg-brand-quiet text-brand-text">
            <Icon name="help" size={17} strokeWidth={2.2} />
          </span>
          <div className="min-w-0">
            <p className="font-extrabold text-[15px] text-ink leading-7">{question}</p>
            <p className="text-[12.5px] text-mut leading-5">{hint}</p>
          </div>
        </header>
        {children}
      </Card>
    </m.div>
  )
}

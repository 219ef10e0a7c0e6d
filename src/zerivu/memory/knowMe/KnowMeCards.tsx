import { type ReactNode, useState } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLowEffects, useReducedMotion } from '@/ui/env/signals'
import { AnimatePresence, m } from '@/ui/motion/m'
import { zoomFade } from '@/ui/motion/presets'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { StepSwap } from '../choices/StepSwap'
import { useConfirmMemoryTrait, useKnowMeCards, useSetMemoryTrait, useSkipMemoryTrait } from '../data/memoryQueries'
import type { KnowMeCard, MemoryReply } from '../data/memoryRecords'
import { KnowMeCardBody } from './KnowMeCardBody'
import { KnowMeDone } from './KnowMeDone'
import { KnowMeFrame } from './KnowMeFrame'

/** The home screen, or an empty conversation of the lesson mode. */
type KnowMePlace = 'home' | 'chat'

const asks = 'dazo می‌پرسه'
const mostCards = 3
const calmExit = { opacity: 0, transition: { duration: 0.15 } }

/** Asks the student up to three short questions. */
export function KnowMeCards({ place }: { place: KnowMePlace }) {
  const isOn = useFeatureFlag('zerivu_memory')
  const { data, isStale } = useKnowMeCards(place, place === 'chat' ? 'lesson' : undefined, mostCards, isOn)
  // A question may have been answered elsewhere, as in the counsellor's form, so only fresh cards are taken. Every answer
  // has them fetched anew, but once the student has begun, the questions must not change under her finger.
  const [cards, setCards] = useState<readonly KnowMeCard[]>([])
  const [hasBegun, setBegun] = useState(false)
  if (!hasBegun && data && !isStale && data !== cards) setCards(data)
  const [isHidden, setHidden] = useState(false)
  const reduced = useReducedMotion()
  const isCalm = useLowEffects() || reduced

  return (
    <AnimatePresence initial={false}>
      {isOn && !isHidden && cards.length > 0 && (
        <m.div key="cards" variants={zoomFade} initial="hidden" animate="show" exit={isCalm ? calmExit : 'exit'}>
          <PlaceFrame place={place}>
            <KnowMeRound
              place={place}
              cards={cards.slice(0, mostCards)}
              onBegin={() => setBegun(true)}
              onClose={() => setHidden(true)}
            />
          </PlaceFrame>
        </m.div>
      )}
    </AnimatePresence>
  )
}

function PlaceFrame({ place, children }: { place: KnowMePlace; children: ReactNode }) {
  if (place !== 'home') return children
  return (
    <section aria-label={asks} className="flex flex-col gap-2.5">
      <SectionHeading>{asks}</SectionHeading>
      {children}
    </section>
  )
}

interface KnowMeRoundProps {
  place: KnowMePlace
  cards: readonly KnowMeCard[]
  /** Called with each answer. */
  onBegin: () => void
  onClose: () => void
}

function KnowMeRound({ place, cards, onBegin, onClose }: KnowMeRoundProps) {
  const [index, setIndex] = useState(0)
  const [done, setDone] = useState<{ line: string | null; gift: number } | null>(null)
  const [total, setTotal] = useState(0)
  const [failed, setFailed] = useState(0)
  const countFailure = () => setFailed(count => count + 1)
  const setTrait = useSetMemoryTrait(countFailure)
  const confirmTrait = useConfirmMemoryTrait(countFailure)
  // The card is gone by then, and its question comes back another day.
  const skipTrait = useSkipMemoryTrait(() => {})
  const busy = setTrait.isPending || confirmTrait.isPending || skipTrait.isPending
  const card = cards[index]!
  const { dimension } = card

  function finish({ rewards }: MemoryReply) {
    const gift = rewards.reduce((sum, { amount }) => sum + Math.max(0, amount), 0)
    setDone({ line: card.effect ?? null, gift })
    setTotal(total + gift)
    setFailed(0)
  }

  function answer(values: readonly string[]) {
    trackEvent(`memory_card_answer_${place}`)
    onBegin()
    setTrait.mutate({ dimension, values }, { onSuccess: finish })
  }

  function confirm(correct: boolean) {
    trackEvent(`memory_card_${correct ? 'confirm' : 'reject'}_${place}`)
    onBegin()
    confirmTrait.mutate({ dimension, correct }, { onSuccess: reply => correct && finish(reply) })
  }

  function skip() {
    trackEvent(`memory_card_skip_${place}`)
    onClose()
    skipTrait.mutate(dimension)
  }

  function goOn() {
    trackEvent(`memory_card_more_${place}`)
    setIndex(index + 1)
    setDone(null)
  }

  const step = done ? index : `${dimension} ${card.kind}`
  const next = index + 1 < cards.length ? { at: index + 2, of: cards.length } : null
  return (
    <KnowMeFrame label={done ? 'یادم موند' : card.question} busy={busy} onClose={done ? onClose : skip}>
      <StepSwap step={step}>
        {done ? (
          <KnowMeDone {...done} total={total} next={next} onNext={goOn} onClose={onClose} />
        ) : (
          <KnowMeCardBody
            card={card}
            kicker={place === 'home' ? null : asks}
            busy={busy}
            failed={failed}
            progress={{ at: index + 1, of: cards.length }}
            onAnswer={answer}
            onConfirm={confirm}
          />
        )}
      </StepSwap>
    </KnowMeFrame>
  )
}

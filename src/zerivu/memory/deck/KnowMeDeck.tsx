import { useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { StepSwap } from '../choices/StepSwap'
import { useConfirmMemoryTrait, useKnowMeCards, useSetMemoryTrait, useSkipMemoryTrait } from '../data/memoryQueries'
import type { KnowMeCard } from '../data/memoryRecords'
import { MemoryFailure } from '../page/MemoryFailure'
import { KnowMeDeckCard } from './KnowMeDeckCard'
import { KnowMeDeckEnd } from './KnowMeDeckEnd'

const title = 'بیشتر بشناسمت'
const mostCards = 40

interface KnowMeDeckProps {
  open: boolean
  onClose: () => void
}

/** Walks the student through all questions that are still open. */
export function KnowMeDeck({ open, onClose }: KnowMeDeckProps) {
  const opening = useOpeningKey(open)
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} maxHeight="92%">
      <SheetHeader title={title} subtitle="رایگانه و هر وقت خواستی می‌تونی عوضش کنی" onClose={onClose} />
      <div
        dir="rtl"
        className="min-h-0 flex-1 overflow-y-auto px-4.5 pt-1 pb-[calc(20px+var(--study-safe-area-bottom))]"
      >
        <DeckLoader key={opening} open={open} onClose={onClose} />
      </div>
    </StudyDrawer>
  )
}

/** Takes one deck for each opening. A reply from before would ask again what was answered meanwhile. */
function DeckLoader({ open, onClose }: KnowMeDeckProps) {
  const [openedAt] = useState(Date.now)
  const { data, dataUpdatedAt, isError, isFetching, refetch } = useKnowMeCards('deck', undefined, mostCards, open)
  const [deck, setDeck] = useState<readonly KnowMeCard[] | null>(null)
  if (!deck && data && !isFetching && dataUpdatedAt >= openedAt) setDeck(data)
  useEffect(() => trackEvent('memory_deck_open'), [])

  if (deck) return <DeckWalk deck={deck} onClose={onClose} />
  return isError ? <MemoryFailure isTrying={isFetching} onRetry={refetch} /> : <DeckPlaceholder />
}

function DeckWalk({ deck, onClose }: { deck: readonly KnowMeCard[]; onClose: () => void }) {
  const [index, setIndex] = useState(0)
  const [answered, setAnswered] = useState(0)
  const [effect, setEffect] = useState<string | null>(null)
  const [failed, setFailed] = useState(0)
  const setTrait = useSetMemoryTrait()
  const confirmTrait = useConfirmMemoryTrait()
  const skipTrait = useSkipMemoryTrait()
  const card = deck[index]
  if (!card) return <KnowMeDeckEnd answered={answered} empty={deck.length === 0} onClose={onClose} />

  const { dimension } = card
  const busy = setTrait.isPending || confirmTrait.isPending || skipTrait.isPending

  function remember() {
    setAnswered(answered + 1)
    setEffect(card?.effect ?? null)
    setIndex(index + 1)
  }

  function answer(values: readonly string[]) {
    trackEvent('memory_card_answer_deck')
    setTrait.mutate({ dimension, values }, { onSuccess: remember, onError: () => setFailed(failed + 1) })
  }

  function confirm(correct: boolean) {
    trackEvent(correct ? 'memory_card_confirm_deck' : 'memory_card_reject_deck')
    confirmTrait.mutate({ dimension, correct }, { onSuccess: () => correct && remember() })
  }

  function skip() {
    trackEvent('memory_card_skip_deck')
    skipTrait.mutate(dimension, {
      onSuccess() {
        setEffect(null)
        setIndex(index + 1)
      },
    })
  }

  return (
    <div className="flex flex-col gap-4">
      <div className="flex items-center gap-3">
        <ProgressBar value={index / deck.length} height={6} label="پیشرفت" />
        <span className="shrink-0 font-bold text-[12px] text-faint">
          {toPersianDigits(`${index + 1} از ${deck.length}`)}
        </span>
      </div>
      {effect && (
        <p role="status" className="flex items-start gap-1.5 font-bold text-[12.5px] text-brand-text leading-5">
          <Icon name="check" size={14} strokeWidth={3} className="mt-0.5 shrink-0" />
          یادم موند؛ {effect}
        </p>
      )}
      <StepSwap step={`${dimension} ${card.kind}`}>
        <KnowMeDeckCard card={card} busy={busy} failed={failed} onAnswer={answer} onConfirm={confirm} onSkip={skip} />
      </StepSwap>
    </div>
  )
}

const DeckPlaceholder = () => (
  <div aria-busy className="flex flex-col gap-4">
    <Skeleton rounded="full" className="h-1.5 w-full" />
    <Skeleton className="h-16 w-3/4" />
    <div className="flex flex-col gap-2">
      {[0, 1, 2, 3].map(row => (
        <Skeleton key={row} rounded="lg" className="h-13" />
      ))}
    </div>
  </div>
)

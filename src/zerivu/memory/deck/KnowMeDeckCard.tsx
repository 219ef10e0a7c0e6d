import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { OptionRow } from '../choices/OptionRow'
import { usePicks } from '../choices/usePicks'
import type { KnowMeCard } from '../data/memoryRecords'

interface KnowMeDeckCardProps {
  card: KnowMeCard
  busy: boolean
  /** How many answers could not be saved. */
  failed: number
  onAnswer: (ids: readonly string[]) => void
  onConfirm: (correct: boolean) => void
  onSkip: () => void
}

export function KnowMeDeckCard({ card, busy, failed, onAnswer, onConfirm, onSkip }: KnowMeDeckCardProps) {
  // After a "no" the card asks for the right value.
  const [isFixing, setIsFixing] = useState(false)
  const isGuess = card.kind === 'confirm' && !isFixing
  return (
    <section aria-label={card.question} className="flex flex-col gap-4">
      <header className="flex items-center gap-2.5">
        <span className="grid size-9 shrink-0 place-items-center rounded-full bg-ember-quiet text-ember-text">
          {isGuess ? <Icon name="sparkle" size={17} /> : <SparkIcon size={16} />}
        </span>
        <span className="min-w-0 truncate font-extrabold text-[13px] text-ember-text">
          {isGuess ? 'حدس dazo' : isFixing ? 'پس کدومه؟' : card.title}
        </span>
      </header>
      {isGuess ? (
        <>
          <p className="text-[14px] text-mut leading-6">{card.question}</p>
          <p className="font-black text-[20px] text-brand-text leading-8">«{card.guess_labels.join('، ')}»</p>
          {card.quote && (
            <p className="flex items-start gap-1.5 text-[12.5px] text-faint leading-6">
              <Icon name="chat" size={14} className="mt-1.5 shrink-0" />
              چون یه بار گفتی «{card.quote}»
            </p>
          )}
          <div className="grid grid-cols-2 gap-2.5">
            <Button block loading={busy} onClick={() => onConfirm(true)}>
              آره، درسته
            </Button>
            <Button
              block
              variant="secondary"
              disabled={busy}
              onClick={() => {
                setIsFixing(true)
                onConfirm(false)
              }}
            >
              نه
            </Button>
          </div>
        </>
      ) : (
        <>
          <div>
            <p className="font-black text-[18px] text-ink leading-8">{card.question}</p>
            {card.why && !isFixing && <p className="mt-1 text-[12.5px] text-faint leading-6">{card.why}</p>}
          </div>
          {/* An answer that wasn't saved loses its tick. Several picks stay, because a button sends them. */}
          <DeckOptions key={card.multi ? 0 : failed} card={card} busy={busy} onAnswer={onAnswer} />
        </>
      )}
      <button
        type="button"
        disabled={busy}
        onClick={onSkip}
        className="min-h-11 self-center px-4 font-bold text-[13px] text-faint disabled:opacity-40"
      >
        {isFixing ? 'نمی‌خوام بگم' : 'بعداً'}
      </button>
    </section>
  )
}

function DeckOptions({ card, busy, onAnswer }: Pick<KnowMeDeckCardProps, 'card' | 'busy' | 'onAnswer'>) {
  const { multi, max_pick, options } = card
  const { picks, toggle } = usePicks(card)
  return (
    <div className="flex flex-col gap-2">
      {options.map(({ id, label }) => {
        const isOn = picks.includes(id)
        return (
          <OptionRow
            key={id}
            label={label}
            on={isOn}
            multi={multi}
            disabled={busy && !isOn}
            onClick={() => {
              if (busy) return
              toggle(id)
              if (!multi) onAnswer([id])
            }}
          />
        )
      })}
      {multi && (
        <Button block loading={busy} disabled={picks.length === 0} className="mt-2" onClick={() => onAnswer(picks)}>
          {picks.length > 0 ? 'همینا' : `تا ${toPersianDigits(max_pick)}تا انتخاب کن`}
        </Button>
      )}
    </div>
  )
}

import { type ReactNode, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { ChoiceChip } from '../choices/ChoiceChip'
import { OptionChips } from '../choices/OptionChips'
import { StepSwap } from '../choices/StepSwap'
import type { KnowMeCard } from '../data/memoryRecords'

interface KnowMeCardBodyProps {
  card: KnowMeCard
  /** Names who asks. Without it the card's own title stands over the question. */
  kicker: string | null
  busy: boolean
  /** How many requests have failed since the last success. */
  failed: number
  progress: { at: number; of: number }
  onAnswer: (ids: readonly string[]) => void
  onConfirm: (correct: boolean) => void
}

export function KnowMeCardBody(props: KnowMeCardBodyProps) {
  const { card, kicker, busy, failed, progress, onAnswer, onConfirm } = props
  // After a "no" the card asks for the right value.
  const [isFixing, setIsFixing] = useState(false)
  const view = isFixing ? 'fix' : card.kind === 'confirm' ? 'guess' : 'ask'
  const aside = <Aside progress={progress} afarin={card.afarin} />

  return (
    <div className="flex flex-col gap-3">
      <StepSwap step={view}>
        {view === 'guess' ? (
          <div className="flex flex-col gap-2.5">
            <TopRow mark={<Icon name="sparkle" size={14} />} text="حدس زدم" className="text-brand-text" aside={aside} />
            <p className="text-[13px] text-mut leading-6">{card.question}</p>
            <p className="font-black text-[18px] text-brand-text leading-7">{card.guess_labels.join('، ')}</p>
            {card.quote && (
              <p className="flex items-start gap-1.5 text-[12px] text-faint leading-5">
                <Icon name="chat" size={13} className="mt-1 shrink-0" />
                چون گفتی «{card.quote}»
              </p>
            )}
            <div className="flex gap-2 pt-1">
              <ChoiceChip solid disabled={busy} onClick={() => onConfirm(true)}>
                آره، درسته
              </ChoiceChip>
              <ChoiceChip
                disabled={busy}
                onClick={() => {
                  setIsFixing(true)
                  onConfirm(false)
                }}
              >
                نه
              </ChoiceChip>
            </div>
          </div>
        ) : (
          <div className="flex flex-col gap-2.5">
            <TopRow
              mark={kicker && !isFixing && <SparkIcon size={13} className="text-brand-text" />}
              text={isFixing ? 'پس کدومه؟' : (kicker ?? card.title)}
              className="text-faint"
              aside={aside}
            />
            <p className="font-extrabold text-[16px] text-ink leading-7">{card.question}</p>
            <OptionChips
              key={failed}
              options={card.options}
              multi={card.multi}
              maxPick={card.max_pick}
              busy={busy}
              onPick={onAnswer}
            />
          </div>
        )}
      </StepSwap>
      {failed > 0 && (
        <p role="alert" className="flex items-center gap-1.5 font-bold text-[12px] text-danger">
          <Icon name="alert" size={14} />
          ذخیره نشد؛ یه بار دیگه بزن.
        </p>
      )}
    </div>
  )
}

interface TopRowProps {
  mark: ReactNode
  text: string
  className: string
  aside: ReactNode
}

const TopRow = ({ mark, text, className, aside }: TopRowProps) => (
  <div className={mergeClassNames('flex min-h-5 items-center gap-1.5 pe-8 font-extrabold text-[12px]', className)}>
    {mark}
    <span className="min-w-0 flex-1 truncate">{text}</span>
    {aside}
  </div>
)

const Aside = ({ progress: { at, of }, afarin }: { progress: { at: number; of: number }; afarin: number }) => (
  <>
    {of > 1 && <span className="shrink-0 text-[11.5px] text-faint">{toPersianDigits(`${at} از ${of}`)}</span>}
    {afarin > 0 && (
      <bdi
        dir="ltr"
        className="inline-flex h-5 shrink-0 items-center gap-0.5 rounded-full bg-gold-quiet ps-0.5 pe-1.5 text-[11px] text-gold-text"
      >
        <AfarinCoin size={16} />+{toPersianDigits(afarin)}
      </bdi>
    )}
  </>
)

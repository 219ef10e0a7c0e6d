import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { WalletSheets } from '@/economy/sheets/WalletSheets'
import { Button } from '@/ui/controls/Button'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useDuelsList } from '../data/duelQueries'
import { duelErrorText } from '../data/duelTexts'
import { DuelBand } from '../shared/DuelBand'
import { CreateFailure } from './CreateFailure'
import { DuelBookRow } from './DuelBookRow'
import { DuelFace } from './DuelFace'
import { DuelFactTile } from './DuelFactTile'
import { DuelRewardLine } from './DuelRewardLine'
import { type DuelOpponent, opponentName } from './duelOpponent'
import { duelPriceLabel, duelPriceNote } from './duelPrice'
import { useCreateDuel } from './useCreateDuel'

interface DuelOfferSheetProps {
  open: boolean
  opponent: DuelOpponent | null
  /** Null if the catalogue doesn't have the chosen book. */
  book: BookRecord | null
  topicId: string | null
  topicLabel: string | null
  layer: number
  onChangeBook: () => void
  onClose: () => void
  onCreated: (duelId: string) => void
}

/** Shows the duel that is about to begin with its rules, price and reward, and creates it. */
export function DuelOfferSheet(props: DuelOfferSheetProps) {
  const { open, opponent, book, topicId, topicLabel, layer, onChangeBook, onClose, onCreated } = props
  const { data: list, isLoading, error: listError, refetch } = useDuelsList()
  const { mutate, isPending, error } = useCreateDuel(opponent, onCreated)
  const [isCharging, setIsCharging] = useState(false)
  const bookId = book?.entityId
  const close = () => {
    if (!isPending) onClose()
  }

  return (
    <StudyDrawer open={open} onOpenChange={next => next || close()} title="دوئل" layer={layer} maxHeight="92%">
      <SheetHeader title={`دوئل با ${opponentName(opponent)}`} subtitle="۳ دور، هر دور ۳ سؤال، نوبتی" onClose={close} />
      <ScrollColumn className="gap-2.5 px-4.5">
        <div className="relative flex items-center justify-center gap-1 rounded-vm-xl py-3.5">
          <DuelBand />
          <DuelFace label="تو" side="me" avatar={list?.myAvatar ?? null} icon="user" />
          <span className="relative">
            <CompetitionBadge name="duel" size={52} />
          </span>
          <DuelFace
            label={opponent?.firstName ?? 'تصادفی'}
            side="opponent"
            avatar={opponent?.avatar ?? null}
            icon={opponent ? 'user' : 'shuffle'}
          />
        </div>
        <DuelBookRow book={book} topicLabel={topicLabel} disabled={isPending} onClick={onChangeBook} />
        <ul className="flex gap-2">
          <DuelFactTile icon="quiz" value="۹ سؤال" label="تستی و درست/غلط" />
          <DuelFactTile icon="repeat" value="نوبتی" label="لازم نیست آنلاین باشه" />
          <DuelFactTile
            icon="timer"
            value={toPersianDigits(`${list?.secondsTrueFalse ?? 15}–${list?.secondsMcq ?? 25} ثانیه`)}
            label="هر سؤال؛ زودتر، بیشتر"
          />
        </ul>
        {isLoading && <Skeleton rounded="lg" className="h-13" />}
        {list && <DuelRewardLine {...list} />}
        {listError && !list && (
          <ListNote
            action={
              <Button size="sm" variant="secondary" onClick={() => refetch()}>
                دوباره
              </Button>
            }
          >
            {duelErrorText(listError)}
          </ListNote>
        )}
        {error && (
          <CreateFailure error={error} price={list?.price || list?.cost || 0} onCharge={() => setIsCharging(true)} />
        )}
        <Button
          isFinal
          size="lg"
          block
          loading={isPending}
          // Without the list, the student doesn't know the price.
          disabled={bookId === undefined || !list}
          onClick={() => bookId !== undefined && mutate({ bookId, topicId })}
          trailing={list && <PricePill price={list.price} />}
        >
          {isPending ? 'dazo داره سؤال‌ها رو می‌سازه…' : 'بساز و شروع کن'}
        </Button>
        {list && (
          <p className="text-balance text-center text-[11.5px] text-faint leading-5">
            {duelPriceNote(list, opponent?.firstName ?? null)}
          </p>
        )}
      </ScrollColumn>
      <WalletSheets
        sheet={isCharging ? 'energy' : null}
        onClose={() => setIsCharging(false)}
        layer={layer}
        source="duel"
      />
    </StudyDrawer>
  )
}

const PricePill = ({ price }: { price: number }) => (
  <span className="rounded-full bg-on-brand/12 px-2.5 py-1 font-extrabold text-[12px]">{duelPriceLabel(price)}</span>
)

/*
 * Shows what another person is reading and offers to study along, to have the topic summarized, or
 * to duel. The time left in their round is worked out anew from the card, its arrival time and a
 * ticking clock, and it serves both as the text and as the length of the joint round. Actions that
 * lead elsewhere close the card first and then open their destination. The duel button is built by
 * the caller and only placed here.
 */
import { type ReactNode, useState } from 'react'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useClockTick } from '@/ui/activity/useClockTick'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { IconTile } from '@/ui/marks/IconTile'
import { Card } from '@/ui/surfaces/Card'
import { FeatureCard } from '@/ui/surfaces/FeatureCard'
import { showToast } from '@/ui/toast/toast'
import { useUpdateStudyContext } from '@/zerivu/entry/studyContext'
import { useStudyStore } from '../../data/store/studyStore'
import { startStudyTogether } from '../../data/timer/timerActions'
import type { RoomCard } from '../data/roomCard'
import { BrandIconTile } from '../shared/BrandIconTile'
import { roundMinutesLeft } from './roundMinutesLeft'

interface PeerReadingBlockProps {
  card: RoomCard
  /** When the card arrived. */
  loadedAt: number
  onAskFresh?: (text: string) => void
  onOpenFocus: () => void
  /** Closes the card. */
  onDone: () => void
  duel: ReactNode
}

/** What the person is reading now, and what the student can do with them. */
export function PeerReadingBlock({ card, loadedAt, onAskFresh, onOpenFocus, onDone, duel }: PeerReadingBlockProps) {
  const now = useClockTick()
  // Joining needs the student's own timer to be idle, so the button goes away while they have a
  // round of their own.
  const isFree = useStudyStore(state => state.timer.status === 'idle')
  // A second tap on a slow phone would find the first one's round and call it an obstacle.
  const [isStarting, setStarting] = useState(false)
  // These returns come after the hooks, which have to run in the same order on each render. The
  // student's own card gets nothing from this block, and for somebody who has left only the duel
  // remains.
  if (card.is_self) return null
  if (!card.here) return duel
  // Null hides both the line about the time left and the button to join, since there would be no
  // length to start with.
  const minutes = roundMinutesLeft(card, loadedAt, now)
  // Anything but a break or a pause counts as reading, a null activity included. It changes the
  // tense of the caption and nothing else.
  const isReading = card.activity !== 'break' && card.activity !== 'paused'
  const subject = joinParts([card.book_label, card.topic_label], ' • ')

  // `length` is the number on the button at the moment of the tap: a button that says 12 starts 12
  // minutes, even if the clock moves on while the round is starting. If the start is refused, the
  // card stays open under the toast, so the student can try again.
  async function studyTogether(length: number) {
    setStarting(true)
    const hasStarted = await startStudyTogether(length)
    setStarting(false)
    if (!hasStarted) {
      showToast.error('یه دور الان روشنه؛ وقتی تموم شد دوباره بزن.')
      return
    }
    // Reached only once the round has started; the card closes before the focus view opens.
    onDone()
    onOpenFocus()
  }

  return (
    <>
      {subject && (
        <Card tone="raised" className="flex items-start gap-3">
          <BrandIconTile icon="book" />
          <div className="min-w-0 flex-1">
            <p className="text-[11.5px] text-faint">{isReading ? 'الان داره می‌خونه' : 'داشت این رو می‌خوند'}</p>
            <p className="text-pretty font-extrabold text-[14px] text-ink leading-relaxed">{subject}</p>
            {minutes !== null && (
              <p className="mt-0.5 flex items-center gap-1.5 text-[12px] text-mut">
                <Icon name="clock" size={13} />
                دورش {toPersianDigits(minutes)} دقیقهٔ دیگه تموم می‌شه
              </p>
            )}
          </div>
        </Card>
      )}
      {minutes !== null && isFree && (
        <Button
          size="lg"
          block
          loading={isStarting}
          icon={<Icon name="users" size={19} />}
          onClick={() => void studyTogether(minutes)}
        >
          با هم بخونیم • {toPersianDigits(minutes)} دقیقه
        </Button>
      )}
      {onAskFresh && card.book_id !== null && card.topic_label?.trim() && (
        <TopicSummaryTile
          bookId={card.book_id}
          bookLabel={card.book_label}
          topic={card.topic_label.trim()}
          onAsk={text => {
            // The card is closed before the tutor opens with the question.
            onDone()
            onAskFresh(text)
          }}
        />
      )}
      {duel}
    </>
  )
}

interface TopicSummaryTileProps {
  bookId: number
  /**
   * Without a label the subtitle speaks of this same book; the id is enough to set the context.
   */
  bookLabel: string | null
  topic: string
  onAsk: (text: string) => void
}

/** Lets the tutor summarize what the other student is reading. */
function TopicSummaryTile({ bookId, bookLabel, topic, onAsk }: TopicSummaryTileProps) {
  const { mutate: updateContext } = useUpdateStudyContext()
  return (
    <FeatureCard
      tone="#FF8A3D"
      tile={
        <IconTile color="#FF8A3D" size={44} radius={14}>
          <Icon name="summary" size={21} color="#FF8A3D" />
        </IconTile>
      }
      title={`خلاصهٔ «${topic}»`}
      subtitle={`dazo از روی ${bookLabel ? `کتاب ${bookLabel}` : 'همین کتاب'} برات خلاصه‌ش می‌کنه`}
      label={`خلاصهٔ ${topic} از dazo`}
      onClick={() => {
        trackEvent('zerivu_from_card')
        // The question below names only the topic, so the book is given separately, through the
        // study context. It is set before the question is asked, but the question doesn't wait for
        // the update to finish.
        updateContext({ book_id: bookId })
        onAsk(`مهم‌ترین نکته‌های «${topic}» رو خلاصه کن.`)
      }}
    />
  )
}

/*
 * Shows one duel and picks its panels from the duel's status, whose turn it is and whether a turn
 * is being played. `isPlaying` turns on with a tap on start or when an open question is found, and
 * `finishTurn` turns it off. The duel is then fetched again, the page goes back to its top, and
 * sound and haptics follow the outcome.
 */
import { useRef, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { useScreenActive } from '@/ui/env/screenActive'
import { Card } from '@/ui/surfaces/Card'
import { ListNote } from '@/ui/surfaces/ListNote'
import { useStartAtTop } from '@/ui/surfaces/useStartAtTop'
import { duelHaptic } from '../data/duelHaptic'
import { useDuel, useDuelsList } from '../data/duelQueries'
import type { DuelDetail } from '../data/duelRecords'
import { duelErrorText, duelPlaceLabel } from '../data/duelTexts'
import { useMinuteClock } from '../data/useMinuteClock'
import { ensureDuelAudio } from '../music/duelAudio'
import { isDuelMusicOn, playDuelStinger, stopDuelMusic } from '../music/duelMusic'
import { DuelTurnPlay } from '../play/DuelTurnPlay'
import { readOpenQuestion } from '../play/openQuestion'
import { DuelQuestionReview } from '../review/DuelQuestionReview'
import { DuelPageFrame } from '../shared/DuelPageFrame'
import { DuelPageHeader } from '../shared/DuelPageHeader'
import { DuelScoreboard } from './DuelScoreboard'
import { EndedPanel } from './EndedPanel'
import { useKeepInView } from './useKeepInView'
import { WaitingPanel } from './WaitingPanel'
import { YourTurnPanel } from './YourTurnPanel'

interface DuelDetailPageProps {
  id: string
  /**
   * Called from the header, and also after a decline if this page is still the active one.
   */
  onBack: () => void
  /** Opens the reader at a page of the duel's book. */
  onOpenPage: (bookId: number, resourceId: string | null, filePage: number) => void
  /** Opens the tutor with the text in its composer. */
  onAsk: (bookId: number | null, text: string) => void
}

export function DuelDetailPage({ id, onBack, onOpenPage, onAsk }: DuelDetailPageProps) {
  const isActive = useScreenActive()
  const [isPlaying, setIsPlaying] = useState(false)
  // The flag is off while the page is hidden or a turn is being played, so `finishTurn` asks for
  // the new state itself.
  const { data: duel, error, isFetching, refetch } = useDuel(id, isActive && !isPlaying)
  // The time of an open question runs on without the page, so the question comes back by itself.
  if (duel && !isPlaying && readOpenQuestion(duel)) setIsPlaying(true)
  // Counts as 0 until the list of duels has loaded.
  const winAfarin = useDuelsList().data?.winAfarin ?? 0
  const now = useMinuteClock()
  const playRef = useKeepInView()
  // After a turn the student first sees the new score.
  const [finishedTurns, setFinishedTurns] = useState(0)
  const pageRef = useRef<HTMLDivElement>(null)
  useStartAtTop(pageRef, finishedTurns)

  // The output is opened here because `DuelTurnPlay` mounts only after the tap. With the music
  // switched off, none is opened.
  function start() {
    // Browsers allow sound only from a tap.
    if (isDuelMusicOn()) ensureDuelAudio()
    setIsPlaying(true)
  }

  // The outcome comes from the duel passed in, because `duel` still holds the state from before
  // the turn until the refetch has answered.
  function finishTurn({ status, result }: DuelDetail) {
    setIsPlaying(false)
    // A counter rather than a flag, so that a second turn in the same visit changes the value too.
    setFinishedTurns(finishedTurns + 1)
    void refetch()
    // An active or declined duel has no closing phrase, so the music just stops. Otherwise the
    // phrase plays, and a missing result sounds like a draw.
    if (status === 'active' || status === 'declined') {
      stopDuelMusic()
      duelHaptic('turnOver')
    } else {
      playDuelStinger(result ?? 'draw')
      duelHaptic(result ?? 'draw')
    }
  }

  // An error takes over the page only while there is no duel at all. If a later refetch fails, the
  // last known duel stays on screen.
  if (!duel) {
    return (
      <DuelPageFrame>
        <DuelPageHeader title="دوئل" onBack={onBack} />
        <Card>
          {error ? (
            <ListNote
              action={
                <Button size="sm" variant="secondary" loading={isFetching} onClick={() => refetch()}>
                  دوباره
                </Button>
              }
            >
              {duelErrorText(error)}
            </ListNote>
          ) : (
            <ListNote>در حال آوردن دوئل…</ListNote>
          )}
        </Card>
      </DuelPageFrame>
    )
  }

  const { status, myTurn, bookId, opponent } = duel
  // While a turn of an active duel is being played, none of the three panels below is shown.
  // Otherwise exactly one is: the student's turn, the wait for the opponent, or the end.
  const isRunning = status === 'active'
  return (
    <DuelPageFrame ref={pageRef}>
      <DuelPageHeader title={`دوئل با ${opponent.firstName}`} subtitle={duelPlaceLabel(duel)} onBack={onBack} />
      <DuelScoreboard duel={duel} />
      {isPlaying && (
        // On a small phone the scoreboard would push the question out of sight, while its clock runs.
        <div ref={playRef} className="scroll-mt-[calc(var(--study-safe-area-top)+8px)] scroll-mb-4">
          <DuelTurnPlay duel={duel} onDone={finishTurn} />
        </div>
      )}
      {isRunning && myTurn && !isPlaying && (
        <YourTurnPanel
          duel={duel}
          winAfarin={winAfarin}
          now={now}
          onStart={start}
          // On a slow network another page may cover this one by then.
          onDeclined={() => isActive && onBack()}
        />
      )}
      {isRunning && !myTurn && !isPlaying && <WaitingPanel duel={duel} now={now} />}
      {!isRunning && <EndedPanel duel={duel} />}
      {!isPlaying && (
        <DuelQuestionReview
          duel={duel}
          onOpenPage={(resourceId, filePage) => {
            // Without a book there is no page to open, so the tap does nothing. `onAsk` accepts
            // null and still passes the text on.
            if (bookId !== null) onOpenPage(bookId, resourceId, filePage)
          }}
          onAsk={text => onAsk(bookId, text)}
        />
      )}
    </DuelPageFrame>
  )
}

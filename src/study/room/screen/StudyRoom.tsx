/*
 * Puts the whole room together and holds the state that its parts share. The board query gives the
 * head and the entries, raceView turns them with the clock and the student's own activity into
 * ranks, times and the chase, and the results go down as props. The header, the own desk and the
 * games are built first, the rest in a deferred render after them. Taps come back up as callbacks
 * that open a sheet, open a person's card or scroll to the student's own desk.
 */
import { useDeferredValue, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { placedWidgets } from '@/avatar/data/roomWidgets'
import { LateAvatarStudio } from '@/avatar/studio/LateAvatarStudio'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { useIdleTask } from '@/core/time/idle'
import { coachAttr } from '@/ui/activity/coachTarget'
import { useClockTick } from '@/ui/activity/useClockTick'
import { useScreenSeen } from '@/ui/env/screenActive'
import type { Citation } from '@/zerivu/entry/citations'
import type { BoardEntry, BoardWinner } from '../../data/records/room'
import { useStudyStore } from '../../data/store/studyStore'
import { StudyGroupsPanel } from '../groups/StudyGroupsPanel'
import { PeerCardSheet } from '../peer/PeerCardSheet'
import { type PeerPreview, peerPreview } from '../peer/peerPreview'
import { CrowdVisibilitySheet } from '../people/CrowdVisibilitySheet'
import { HiddenFromCrowdBanner } from '../people/HiddenFromCrowdBanner'
import { PeopleHereSheet } from '../people/PeopleHereSheet'
import { PeopleHereStrip } from '../people/PeopleHereStrip'
import { YesterdayChampions } from '../people/YesterdayChampions'
import { YourDeskCard } from '../people/YourDeskCard'
import { ZerivuDesk } from '../people/ZerivuDesk'
import { FocusModeButton } from '../presence/FocusModeButton'
import { useShownToOthers } from '../presence/shownToOthers'
import { useOwnActivity } from '../presence/usePresence'
import { YourPlaceBar } from '../race/YourPlaceBar'
import { boardStatus } from './boardStatus'
import { RaceBoard } from './RaceBoard'
import { RaceBoardFailure, RaceBoardSkeleton } from './RaceBoardStandIns'
import { RoomGames } from './RoomGames'
import { RoomHeader } from './RoomHeader'
import { chaseText, raceView } from './raceView'
import { useCardPrefetch } from './useCardPrefetch'
import { useCrowdTab } from './useCrowdTab'
import { useRaceBoard } from './useRaceBoard'
import { useScrolledPast } from './useScrolledPast'
import { useSelfRowInView } from './useSelfRowInView'

export interface StudyRoomProps {
  onBack: () => void
  onOpenFocus: () => void
  /** Opens the tutor with a new chat and the text in its composer. */
  onAskFresh: (text: string) => void
  onOpenCitation: (citation: Citation) => void
  canOpenCitation: (citation: Citation) => boolean
}

/** The place where students see each other study, race for today's prizes and play the day's games. */
export function StudyRoom({ onBack, onOpenFocus, onAskFresh, onOpenCitation, canOpenCitation }: StudyRoomProps) {
  const isSeen = useScreenSeen()
  const now = useClockTick()
  const doing = useOwnActivity()
  // Goes to raceView with the activity, so that a round under way counts in the student's time
  // before the server tells of it.
  const startedAt = useStudyStore(state => state.timer.startedAt)
  // What the student has chosen, which can differ from isShown, what holds at present. The banner
  // appears unless both are true, and the visibility sheet opens from the desk only if the student
  // wants to be shown.
  const { avatar, presence_enabled: wantsShown, focus_minutes } = useStudyStore(state => state.preferences)
  const isShown = useShownToOthers()
  const board = useRaceBoard(isSeen)
  const crowd = useCrowdTab()
  // One value for three sheets, so that no two of them are open together.
  const [sheet, setSheet] = useState<'studio' | 'visibility' | 'people' | null>(null)
  // Kept apart from the sheet, so that a card opened from the list of people leaves that list open
  // beneath it.
  const [person, setPerson] = useState<PeerPreview | null>(null)
  const prefetchCard = useCardPrefetch()
  useIdleTask(LateAvatarStudio.loadAhead)

  const { top, head, entries } = board
  const status = boardStatus(top)
  // Depends on now, so the times and the chase move with the clock and not only when the server
  // answers.
  const race = raceView(head, entries, { doing, startedAt }, now)
  const { serverTime, ownSeconds, ownRank, isEmpty, studied, peopleHere, chase } = race

  const focusButton = useRef<HTMLButtonElement>(null)
  // Shows the floating bar once the focus button has been scrolled past, as the bar offers the
  // same action.
  const isPastButton = useScrolledPast(focusButton)
  const raceBoard = useRef<HTMLDivElement>(null)
  // What the first screenful doesn't hold is built after it has been shown.
  const isTopShown = useDeferredValue(true, false)
  // Asks for head and not for the status "ok", so that a board whose refresh failed stays on the
  // screen. The check also narrows head for RaceBoard, which needs it defined.
  const isRaceShown = isTopShown && crowd.tab === 'all' && head !== undefined
  // The place among the entries, where a gap counts as one too. It is -1 when the student isn't
  // listed.
  const ownPlace = entries.findIndex(entry => entry.kind === 'row' && entry.item.is_self)
  // A desk that moves to the podium, or back, becomes another element.
  const ownDesk = useSelfRowInView(raceBoard, isRaceShown && `${ownPlace} of ${entries.length}`)

  const closeSheet = () => setSheet(null)
  // Board entries and yesterday's winners pass through the same preview, so one card serves both.
  const openPerson = (person: BoardEntry | BoardWinner) => setPerson(peerPreview(person))

  // Reached from the floating bar, which is also shown while the tab of a group is open.
  function jumpToOwnDesk() {
    // The race isn't mounted under another tab. flushSync renders it before the next line runs;
    // with an ordinary state update, the jump would come before the desk exists.
    if (crowd.tab !== 'all') flushSync(() => crowd.choose('all'))
    ownDesk.jump()
  }

  return (
    <div
      dir="rtl"
      onPointerDownCapture={prefetchCard}
      className="@container/room mx-auto flex max-w-160 flex-col gap-4 px-4.5 pt-[calc(var(--study-safe-area-top)+8px)] pb-[calc(20px+var(--study-safe-area-bottom))]"
    >
      <RoomHeader
        status={status}
        here={head?.here ?? 0}
        studied={studied}
        peopleHere={peopleHere}
        onBack={onBack}
        onOpen={openPerson}
      />
      <div {...coachAttr('room.me')}>
        <YourDeskCard
          avatar={avatar}
          doing={doing}
          rank={ownRank}
          total={head?.total ?? 0}
          seconds={ownSeconds}
          shared={isShown}
          onDecorate={() => setSheet('studio')}
          onVisibility={() => wantsShown && setSheet('visibility')}
        />
      </div>
      {!(wantsShown && isShown) && <HiddenFromCrowdBanner wanted={wantsShown} shown={isShown} />}
      <FocusModeButton ref={focusButton} first={isEmpty} doing={doing} onOpen={onOpenFocus} />
      <RoomGames
        visible={isSeen}
        now={now}
        doing={doing}
        onAskFresh={onAskFresh}
        onOpenCitation={onOpenCitation}
        canOpenCitation={canOpenCitation}
      />
      {isTopShown && (
        <>
          {status === 'ok' && (
            <PeopleHereStrip
              items={peopleHere}
              here={head?.here ?? 0}
              serverTime={serverTime}
              now={now}
              onOpen={openPerson}
              onAll={() => setSheet('people')}
            />
          )}
          <ZerivuDesk onAskDraft={onAskFresh} />
          {head?.yesterday && <YesterdayChampions yesterday={head.yesterday} onOpen={openPerson} />}
          <div {...coachAttr('room.board')} className="flex flex-col gap-3">
            <ErrorBoundary place="room_groups">
              <StudyGroupsPanel crowd={crowd} visible={isSeen} now={now} />
            </ErrorBoundary>
            {isRaceShown && (
              <RaceBoard
                ref={raceBoard}
                board={board}
                head={head}
                now={now}
                isEmpty={isEmpty}
                chase={chase}
                ownRank={ownRank}
                avatar={avatar}
                focusMinutes={focus_minutes}
                isHidden={!isShown}
                onOpen={openPerson}
              />
            )}
            {crowd.tab === 'all' && status === 'loading' && <RaceBoardSkeleton />}
            {crowd.tab === 'all' && status === 'failed' && (
              <RaceBoardFailure isTrying={top.isFetching} onRetry={() => void top.refetch()} />
            )}
          </div>
          <YourPlaceBar
            avatar={avatar}
            rank={ownRank}
            seconds={ownSeconds}
            gap={chase && chaseText(chase)}
            shown={isPastButton}
            toward={isRaceShown && ownRank && !ownDesk.inView ? ownDesk.toward : null}
            onJump={jumpToOwnDesk}
            onFocus={onOpenFocus}
          />
        </>
      )}
      <CrowdVisibilitySheet open={sheet === 'visibility'} onClose={closeSheet} />
      <PeopleHereSheet
        open={sheet === 'people'}
        onClose={closeSheet}
        items={peopleHere}
        here={head?.here ?? peopleHere.length}
        serverTime={serverTime}
        now={now}
        onOpen={openPerson}
      />
      <PeerCardSheet
        target={person}
        onClose={() => setPerson(null)}
        onAskFresh={onAskFresh}
        onOpenFocus={onOpenFocus}
      />
      {sheet === 'studio' && (
        <LateAvatarStudio
          view="desk"
          tab={placedWidgets(avatar.widgets).length > 0 ? 'me' : 'widgets'}
          onClose={closeSheet}
        />
      )}
    </div>
  )
}

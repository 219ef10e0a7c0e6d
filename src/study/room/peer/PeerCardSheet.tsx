/*
 * Opens a drawer on one person of the study room and fills it according to how loading their card
 * went. `usePeerCard` reduces the query to one of four views, and the sheet draws the matching
 * body under a header that is there in all of them. The preview in `target` supplies the name and
 * picture until the card arrives. Setting `target` to null closes the drawer, while its last
 * content is kept for the way out. The blocks inside close the sheet through the same `onClose`.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { trackEvent } from '@/core/telemetry/telemetry'
import { ChallengeToDuelButton } from '@/duel/entry/ChallengeToDuelButton'
import { Button } from '@/ui/controls/Button'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { ListNote } from '@/ui/surfaces/ListNote'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { useStudyStore } from '../../data/store/studyStore'
import { CheersPanel } from '../cheers/CheersPanel'
import type { RoomCard } from '../data/roomCard'
import { personName } from '../data/roomPeople'
import { fetchRoomCard, isGoneError, roomCardQueryKey, roomCardRetry } from '../data/roomQueries'
import { HideOrReport } from './HideOrReport'
import { NotInRoomNotice } from './NotInRoomNotice'
import { PeerCardHeader } from './PeerCardHeader'
import { PeerReadingBlock } from './PeerReadingBlock'
import { PeerWeekStats } from './PeerWeekStats'
import type { PeerPreview } from './peerPreview'

interface PeerCardSheetProps {
  /** The person whose card is open. */
  target: PeerPreview | null
  onClose: () => void
  /** Opens the tutor with a question. */
  onAskFresh?: (text: string) => void
  onOpenFocus: () => void
}

/** A person's desk in the study room: what they are doing, their week, and the ways to cheer or join them. */
export function PeerCardSheet({ target, onClose, onAskFresh, onOpenFocus }: PeerCardSheetProps) {
  const isOpen = target !== null
  // Content is drawn from `person` rather than `target`, because `target` is already null while
  // the drawer slides away.
  const person = useLastShown(target)
  const opening = useOpeningKey(isOpen)
  const { card, loadedAt, view, retry } = usePeerCard(person?.presence_id, isOpen)
  const shared = useStudyStore(state => state.preferences.presence_enabled)

  const presenceId = target?.presence_id
  // Depends on the id and not on the object, so a fresh preview of the same person isn't counted
  // as another opening. Closing makes the id undefined, so opening the same person again is
  // counted.
  useEffect(() => {
    if (presenceId) trackEvent('crowd_card_open')
  }, [presenceId])

  // Nobody has been opened yet, so there is no name for the title and nothing to draw.
  if (!person) return null
  const name = personName(person)
  return (
    <StudyDrawer
      open={isOpen}
      onOpenChange={open => open || onClose()}
      title={`میز ${name}`}
      topOffset={38}
      placeholder={<PeerCardSkeleton />}
    >
      {/* Each opening starts at the top, with nothing chosen. */}
      <ScrollColumn key={`${opening} ${person.presence_id}`}>
        <PeerCardHeader
          preview={view === 'gone' ? { ...person, activity: null } : person}
          card={card}
          isLoading={view === 'loading'}
        />
        {view === 'gone' && <NotInRoomNotice name={name} onClose={onClose} />}
        {view === 'failed' && (
          <ListNote
            action={
              <Button variant="secondary" size="sm" onClick={retry}>
                دوباره
              </Button>
            }
          >
            کارتش باز نشد.
          </ListNote>
        )}
        {view === 'loading' && <PeerCardSkeleton />}
        {view === 'card' && card && (
          <>
            <PeerWeekStats card={card} />
            <PeerReadingBlock
              card={card}
              loadedAt={loadedAt}
              onAskFresh={onAskFresh}
              onOpenFocus={onOpenFocus}
              onDone={onClose}
              duel={
                !card.is_self && (
                  <ChallengeToDuelButton
                    tile
                    presenceId={card.presence_id}
                    firstName={card.first_name}
                    avatar={card.avatar}
                    onStarted={onClose}
                  />
                )
              }
            />
            <CheersPanel card={card} shared={shared} />
            {!card.is_self && <HideOrReport presenceId={card.presence_id} name={card.first_name} onDone={onClose} />}
          </>
        )}
      </ScrollColumn>
    </StudyDrawer>
  )
}

const PeerCardSkeleton = () => (
  <div aria-busy className="flex flex-col gap-3.5">
    <Skeleton rounded="lg" className="h-83.5" />
    <Skeleton rounded="lg" className="h-16.5" />
    <Skeleton rounded="lg" className="h-16.5" />
  </div>
)

/**
 * `failed` means that there is no card to fall back on; a failed refresh of a loaded card keeps
 * the view at `card`.
 */
type CardView = 'loading' | 'card' | 'gone' | 'failed'

/**
 * Loads the card of one person and decides what the sheet shows. Before anybody has been opened
 * `isOpen` is false, which disables the query, so the default id isn't requested. Closing disables
 * it too, but what was cached stays readable for the closing drawer.
 */
function usePeerCard(presenceId = '', isOpen: boolean) {
  const query = useQuery({
    ...failsAtOnce,
    queryKey: roomCardQueryKey(presenceId),
    queryFn: () => fetchRoomCard(presenceId),
    enabled: isOpen,
    staleTime: 15_000,
    retry: roomCardRetry,
  })
  // Nobody's card is ever shown under another name, whatever the server answers.
  const card: RoomCard | undefined = query.data?.presence_id === presenceId ? query.data : undefined
  // Kept apart from other failures because it is an answer in itself: the person has left, and
  // there is nothing to try again.
  const isGone = query.isError && isGoneError(query.error)
  // The order matters, since a query keeps its old data when a refetch fails. With a card cached,
  // a 404 must give `gone` although there is still data, whereas a 503 leaves the card up. The
  // same 503 with nothing cached gives `failed`, and no answer at all gives `loading`.
  const current: CardView = isGone ? 'gone' : card ? 'card' : query.isError ? 'failed' : 'loading'
  // A person who was just hidden is gone for this student, but the card that is sliding away doesn't say so.
  const view = useLastShown(isOpen ? current : null) ?? current
  // What is cached of somebody who has left says that they are still here.
  return {
    card: view === 'gone' ? undefined : card,
    loadedAt: query.dataUpdatedAt,
    view,
    // With nothing cached, fetching again clears the error, so the view goes from `failed` back to
    // `loading`.
    retry: () => void query.refetch(),
  }
}

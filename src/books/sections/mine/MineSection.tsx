/*
 * Puts a student's notes, highlights, uploads and podcasts for one book behind four tabs. The
 * component owns the chosen tab, the chosen volume and the upload sheet's open state, and passes
 * filtered lists down to the tab bodies. Notes and marks come from their own hooks, while
 * entryPlaces works out which volume each belongs to. The volume filter applies to notes and
 * highlights only, and the sheet stands outside the tabs so that it survives a change of tab.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useBookPodcasts } from '@/media/podcasts/data/podcastQueries'
import { BookPodcastList } from '@/media/podcasts/hub/BookPodcastList'
import { useBookNotes } from '@/reader/notes/store/useBookNotes'
import { useBookMarks } from '@/study/marks/useBookMarks'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fade } from '@/ui/motion/presets'
import { OpeningNotice } from '../../files/OpeningNotice'
import type { BookPageController } from '../../page/useBookPageController'
import { bookVolumes, isMultiVolume } from '../../store/volumes'
import type { BookResources, ShelfResource } from '../bookResources'
import { type EntryPlace, entryPlaces } from './entryPlaces'
import { HighlightsTab } from './HighlightsTab'
import { NotesTab } from './NotesTab'
import { OwnTab } from './OwnTab'
import { OwnUploadSheet } from './OwnUploadSheet'

type MineTab = 'notes' | 'highlights' | 'own' | 'podcasts'

interface MineSectionProps {
  book: BookRecord
  controller: BookPageController
  /**
   * Used for initial state only, so changing it later does not switch the tab or open the sheet.
   */
  resources: BookResources | null
  /** `own` starts on the uploads, and `upload` also opens their sheet; `podcasts` starts on the podcasts. */
  intent: string | null
  onOpenNote: (noteId: string) => void
  onNewNote: () => void
  onAsk?: (item: ShelfResource) => void
  onAskPodcast?: () => void
}

/**
 * Any intent missing here, and null as well, starts on the notes.
 */
const tabOfIntent: Partial<Record<string, MineTab>> = { upload: 'own', own: 'own', podcasts: 'podcasts' }

/** Lists what the student made around a book: notes, highlights, uploads and podcasts. */
export function MineSection({
  book,
  controller,
  resources,
  intent,
  onOpenNote,
  onNewNote,
  onAsk,
  onAskPodcast,
}: MineSectionProps) {
  const [tab, setTab] = useState<MineTab>(tabOfIntent[intent ?? ''] ?? 'notes')
  // Null stands for all volumes. As it is kept here and not in a tab, the choice carries over
  // between notes and highlights.
  const [volumeId, setVolumeId] = useState<string | null>(null)
  // The sheet needs resources to be mounted, so with the upload intent this stays true until they
  // arrive and the sheet then appears open.
  const [isUploadOpen, setIsUploadOpen] = useState(intent === 'upload')
  const { chapters } = controller.studyProgress
  // Rebuilt on every render, so places follow the chapters and the primary resource as they become
  // known. Until there are resources the primary id is null.
  const places = entryPlaces(book, chapters, resources?.primaryId ?? null)
  const { notes, ready } = useBookNotes(book.id)
  const highlights = places.highlightsOf(useBookMarks(book.id))
  // Needed here for the tab's count; the podcast list below is given only the book's id.
  const { data: podcasts } = useBookPodcasts(book.entityId)

  // Generic so that filtered notes stay notes and filtered marks stay marks for the tab that
  // receives them. A null id lets everything through. The id is a parameter because the chips
  // count each volume, not only the chosen one.
  const inVolume = <Entry extends EntryPlace>(entries: readonly Entry[], id: string | null) =>
    entries.filter(entry => id === null || places.volumeOf(entry) === id)
  // The counts ignore the volume filter: with 7 notes of which 3 are in the chosen volume, the tab
  // still shows 7 and that volume's chip shows 3.
  const tabs = [
    { value: 'notes', label: 'یادداشت', count: countText(notes) },
    { value: 'highlights', label: 'هایلایت', count: countText(highlights) },
    { value: 'own', label: 'جزوه‌هام', count: countText(resources?.own ?? []) },
    { value: 'podcasts', label: 'پادکست', count: countText(podcasts ?? []) },
  ] as const
  // Also decides on the opening notice below, which belongs to the tabs whose entries can lead
  // into the book's text.
  const hasVolumes = tab === 'notes' || tab === 'highlights'
  // Feeds the counts on the volume chips. The other two tabs fall into the highlights case as
  // well, but they draw no chips.
  const listed: readonly EntryPlace[] = tab === 'notes' ? notes : highlights

  // Keying the body by tab makes each switch a new element, and the wait mode lets the old one
  // fade out first. Notes are passed as null until they are ready, so the tab does not claim there
  // are none too early.
  return (
    <>
      {/* Four names with their counts only just fit on a small phone. */}
      <UnderlineTabs tabs={tabs} value={tab} onChange={setTab} className="*:gap-1 *:px-0" />
      <AnimatePresence mode="wait">
        <m.div key={tab} exit={fade.exit} className="flex flex-col gap-3">
          {isMultiVolume(book) && hasVolumes && (
            <ChipRow>
              <FilterChip selected={volumeId === null} onClick={() => setVolumeId(null)}>
                همه
              </FilterChip>
              {bookVolumes(book).map(({ resourceId, label }) => (
                <FilterChip key={resourceId} selected={volumeId === resourceId} onClick={() => setVolumeId(resourceId)}>
                  {label}
                  <span className="ms-1.5 inline-block opacity-60 empty:hidden">
                    {countText(inVolume(listed, resourceId))}
                  </span>
                </FilterChip>
              ))}
            </ChipRow>
          )}
          {tab === 'notes' && (
            <NotesTab
              bookId={book.id}
              notes={ready ? inVolume(notes, volumeId) : null}
              places={places}
              onOpenNote={onOpenNote}
              onNewNote={onNewNote}
            />
          )}
          {tab === 'highlights' && (
            <HighlightsTab
              bookId={book.id}
              highlights={inVolume(highlights, volumeId)}
              places={places}
              resources={resources}
              onRead={controller.handleRead}
            />
          )}
          {tab === 'own' && (
            <OwnTab
              book={book}
              chapters={chapters}
              resources={resources}
              onUpload={() => setIsUploadOpen(true)}
              onAsk={onAsk}
            />
          )}
          {tab === 'podcasts' && <BookPodcastList bookId={book.entityId ?? null} onAsk={onAskPodcast} />}
        </m.div>
      </AnimatePresence>
      {hasVolumes && <OpeningNotice action={controller.heroAction} onCancel={controller.cancelHero} />}
      {resources && (
        <OwnUploadSheet
          open={isUploadOpen}
          onClose={() => setIsUploadOpen(false)}
          book={book}
          chapters={chapters}
          resources={resources}
        />
      )}
    </>
  )
}

/**
 * Returns undefined instead of a zero, so an empty list shows no number, and the span in the
 * volume chip stays empty and is hidden by its class.
 */
const countText = (list: readonly unknown[]) => (list.length ? toPersianDigits(list.length) : undefined)

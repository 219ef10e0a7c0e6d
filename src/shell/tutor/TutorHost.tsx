/*
 * Joins the tutor's panel to the app's state. Pending input comes from the desk store, books from
 * the catalogue and the name from the session, and all of it goes down as properties. The panel
 * answers through the callbacks in `ways`, and those that write to the desk store bring the new
 * values back here on the next render.
 */
import type { ComponentType } from 'react'
import { useSession } from '@/auth/session/sessionQuery'
import { useNavStack } from '@/core/nav/navStack'
import { openWalletSheet } from '@/economy/sheets/appWalletSheet'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import { useTutorDesk } from '@/zerivu/entry/tutorDesk'
import type { TutorFrame, ZerivuProps } from '@/zerivu/entry/tutorProps'
import { exploreLibrary } from '../createScreenActions'
import { openTutorPlace, returnToStudy } from './openTutorPlace'
import { useTutorBooks } from './useTutorBooks'

/**
 * `setState` merges, so each callback below replaces just the field it names.
 */
const { setState: change } = useTutorDesk

/**
 * These callbacks depend on no property or state of the component, so they live outside it and
 * stay the same functions on each render.
 */
const ways = {
  // The page, like `ask` below, is cleared once the panel reports it used, so it isn't handed over
  // again later.
  onPageSpent: () => change({ page: null }),
  onFilesChange: files => change({ files }),
  onDraftChange: draft => change({ draft }),
  onQuoteChange: quote => change({ quote }),
  onAskTaken: () => change({ ask: null }),
  onOpenWallet: openWalletSheet,
  onExploreBooks: () => exploreLibrary(),
  onOpenPlanner: () => returnToStudy('plan'),
  onOpenPlace: openTutorPlace,
  onClose: () => useNavStack.getState().closeAi(),
} satisfies Partial<ZerivuProps>

/** Passes the tutor's panel its pending input (draft, files, page), its books and its navigation callbacks. */
export function TutorHost({ Zerivu, ...frame }: TutorFrame & { Zerivu: ComponentType<ZerivuProps> }) {
  const { page, volumeId, files, draft, quote, newChatKey, lessonKey, ask } = useTutorDesk()
  const catalogue = useLibraryBooks()
  const { isBookSelected, books, topics, ...opens } = useTutorBooks(catalogue.books)
  // A missing name becomes an empty string. Splitting that still gives one empty item, so the
  // `[0]!` below holds.
  const firstName = useSession().data?.user.first_name ?? ''
  return (
    <Zerivu
      {...frame}
      {...ways}
      newChatKey={newChatKey}
      lessonKey={lessonKey}
      ask={ask}
      draft={draft}
      quote={quote}
      studentName={firstName.trim().split(/\s+/)[0]!}
      books={books}
      areBooksKnown={!catalogue.isLoading}
      isBookSelected={isBookSelected}
      topics={topics}
      initialPage={page}
      initialVolume={volumeId}
      initialFiles={files}
      onOpenCitation={opens.openCitation}
      canOpenCitation={opens.canOpenCitation}
      onOpenPrintedPage={opens.openPrintedPage}
    />
  )
}

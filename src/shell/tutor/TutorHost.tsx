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

const { setState: change } = useTutorDesk

const ways = {
  onPageSpent: () => change({ page: null }),
  onFilesChange: files => change({ files }),
  onDraftChange: draft => change({ draft }),
  onQuoteChange: quote => change({ quote }),
  onOpenWallet: openWalletSheet,
  onExploreBooks: () => exploreLibrary(),
  onOpenPlanner: () => returnToStudy('plan'),
  onOpenPlace: openTutorPlace,
  onClose: () => useNavStack.getState().closeAi(),
} satisfies Partial<ZerivuProps>

/** Passes the tutor's panel its pending input (draft, files, page), its books and its navigation callbacks. */
export function TutorHost({ Zerivu, ...frame }: TutorFrame & { Zerivu: ComponentType<ZerivuProps> }) {
  const { page, files, ...desk } = useTutorDesk()
  const { books, topics, canOpenCitation, openCitation, openPrintedPage } = useTutorBooks(useLibraryBooks().books)
  const firstName = useSession().data?.user.first_name ?? ''
  return (
    <Zerivu
      {...frame}
      {...desk}
      {...ways}
      studentName={firstName.trim().split(/\s+/)[0]!}
      books={books}
      topics={topics}
      initialPage={page}
      initialFiles={files}
      onOpenCitation={openCitation}
      canOpenCitation={canOpenCitation}
      onOpenPrintedPage={openPrintedPage}
    />
  )
}

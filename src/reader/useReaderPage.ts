import { useBookPageController } from '@/books/page/useBookPageController'
import { firstVolumeId, hasVolume, printedPageInVolume, resolveVolumeId } from '@/books/store/volumes'
import { afterDrawerBack } from '@/core/history/drawerHistory'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { EntryOf, NoteAttachment } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { trackEvent } from '@/core/telemetry/telemetry'
import { markLearned } from '@/guides/guideStore'
import { openTutorFresh, openTutorWith } from '@/zerivu/entry/tutorDesk'
import { captureToChatFile, type PageCapture } from './pageCapture'
import { useReaderSource } from './useReaderSource'

const nav = useNavStack.getState

/**
 * Builds the reader's props from its entry in the navigation stack. The outline and the progress are those of the
 * entry's book, which may differ from the book page below it.
 */
export function useReaderPage({ book, page, resourceId, attachment, jump }: EntryOf<'reader'>, books: BookRecord[]) {
  const { entity, chapterStructure, studyProgress, files } = useBookPageController(book)
  const { resource, source } = useReaderSource(attachment ? null : entity, book.id, resourceId ?? null)
  const isBookFile = !attachment && (!resource || resource.role === 'primary' || hasVolume(book, resource.id))
  const volumeId = isBookFile ? resolveVolumeId(book, resource?.id) : null

  return {
    book,
    books,
    attachment: attachment ?? null,
    sourceUrl: resource && source.url,
    sourcePending: resource !== null && !source.ready,
    resourceId: resource?.id ?? null,
    sourceLabel: attachment?.name ?? resource?.title ?? null,
    initialPage: attachment ? null : page,
    jumpKey: jump,
    printedPageStart: resource?.printed_page_start ?? null,
    isBookFile,
    ownFile: Boolean(attachment || resource?.own),
    format: resource?.format === 'html' ? ('html' as const) : ('pdf' as const),
    chapters: chapterStructure,
    // Only the book's own pages count as read.
    ...(isBookFile && {
      onPageStudied: (page: number) => studyProgress.studyPage(page, volumeId),
      roundForPage: (page: number) => studyProgress.roundForPage(page, volumeId),
      pageStateFor: (page: number, inVolume?: string | null) => studyProgress.pageState(page, inVolume ?? volumeId),
      onTogglePageRead: (page: number) => studyProgress.togglePageRead(page, volumeId),
      onReadPageAgain: (page: number) => studyProgress.readPageAgain(page, volumeId),
    }),
    volumeOnDevice: (id: string) => id in files,
    ...waysFrom(book),
    // An HTML textbook has no printed pages, so a question about it names none.
    ...questionsAbout(book, isBookFile && resource?.format !== 'html', volumeId),
  }
}

const waysFrom = (book: BookRecord) => ({
  onOpenTextbookPage: (page: number, resourceId?: string | null) =>
    nav().openReaderAt(book, { page, resourceId: resourceId ?? firstVolumeId(book) }),
  onOpenVolume: (resourceId: string, page: number | null) => nav().openReaderAt(book, { page, resourceId }),
  onOpenAttachment: (attachment: NoteAttachment) => nav().openAttachment(book, attachment),
  onSwitchBook: (other: BookRecord) => nav().replaceReaderBook(other),
  onClose: () => nav().back(),
})

/**
 * Builds the callbacks that ask the tutor. The reader uses the file's page numbers and the tutor uses the printed ones,
 * so pages are converted here. Only `onOpenAI` is given a printed number.
 */
function questionsAbout(book: BookRecord, isBookFile: boolean, volumeId: string | null) {
  const printed = (page: number) => (isBookFile ? printedPageInVolume(book, volumeId, page) : null)
  return {
    onOpenAI: (printedPage: number | null) =>
      openTutorFresh(book.id, { page: isBookFile ? printedPage : null, volumeId }),
    onAskAboutQuote(text: string) {
      trackEvent('reader_ask_quote')
      openTutorWith(book.id, text ? { quote: { text, page: null } } : {})
    },
    onAskAboutText(text: string, filePage: number) {
      trackEvent('reader_ask_text')
      markLearned('clip')
      const page = printed(filePage)
      openTutorWith(book.id, { page, volumeId, quote: { text, page, resourceId: page === null ? null : volumeId } })
    },
    onAskAI(capture: PageCapture, filePage: number) {
      trackEvent('reader_ask_capture')
      markLearned('clip')
      const page = printed(filePage)
      afterDrawerBack(async () => {
        const files = [await captureToChatFile(capture, book.id, page ?? filePage, volumeId)]
        openTutorWith(book.id, { page, volumeId, files })
      })
    },
  }
}

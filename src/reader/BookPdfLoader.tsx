import { useState } from 'react'
import { useReaderLightStore, useReaderOpenGuard } from '@/books/status/readerCrash'
import { describeError } from '@/core/api/apiError'
import { reloadIfServed } from '@/core/launch/reloadIfServed'
import { useSourceProgress } from '@/library/data/downloads/useResourceBlobUrl'
import type { OpenPdf } from './kit/openPdf'
import { PdfViewer } from './kit/PdfViewer'
import { ReaderLoadFailed } from './load/ReaderLoadFailed'
import { ReaderLoading } from './load/ReaderLoading'
import { usePdfEngine } from './load/usePdfEngine'
import { ReaderNotesHost } from './notes/ReaderNotesHost'
import { ReaderShell } from './ReaderShell'
import type { ReaderScreenProps } from './readerProps'
import { PrintedPageScope } from './state/printedPages'
import { useStartedEngine } from './warmPdfEngine'
import { ReaderPlaceholder } from './workspace/ReaderPlaceholder'

/** The textbooks that ship with the app, by the id of their book. */
const sampleFiles = new Map([['bio10', '/books/exp-g10-bio-1404.pdf']])

export function BookPdfLoader(props: ReaderScreenProps) {
  const { book, sourcePending, onClose } = props
  const url = props.sourceUrl ?? (sourcePending ? undefined : sampleFiles.get(book.id))
  // The engine starts while the file is still on its way.
  const { engine, failure, isSilent } = usePdfEngine()
  const [isLight] = useState(useReaderLightStore(store => store.light))
  useReaderOpenGuard(url ? book.id : null, isLight)
  const place = useKeptPlace(props)

  if (!url && sourcePending) return <FileLoading onBack={onClose} />
  if (!url) return <BookReader key={book.id} {...props} pdf={null} />
  // The file could not be downloaded. The engine would only find the same after its own download.
  if (url === 'about:invalid') return <ReaderLoadFailed isRemote onRetry={reloadIfServed} onBack={onClose} />
  if (failure) {
    const message = describeError(failure, 'این صفحه باز نشد؛ دوباره امتحان کن.')
    return <ReaderLoadFailed message={message} onRetry={reloadIfServed} onBack={onClose} />
  }
  if (!engine) return <EngineLoading isSilent={isSilent} onBack={onClose} />
  return (
    <PdfViewer
      key={`${book.id} ${url}`}
      engine={engine}
      url={url}
      name={book.title}
      isLight={isLight}
      // A file that is not on the device is downloaded first.
      loading={<ReaderLoading stage={url.startsWith('blob:') ? 'document' : 'file'} onBack={onClose} />}
      failure={isLocked =>
        isLocked ? (
          <ReaderLoadFailed message="این فایل رمز دارد و اینجا باز نمی‌شود. نسخهٔ بدون رمزش را بگیر." onBack={onClose} />
        ) : (
          <ReaderLoadFailed isRemote={!url.startsWith('blob:')} onRetry={reloadIfServed} onBack={onClose} />
        )
      }
    >
      {pdf => <BookReader {...props} {...place} pdf={pdf} />}
    </PdfViewer>
  )
}

// The progress is read here, so that only the card is drawn again when it changes.

const FileLoading = ({ onBack }: { onBack: () => void }) => (
  <ReaderLoading stage="file" {...useSourceProgress()} onBack={onBack} />
)

function EngineLoading(props: { isSilent: boolean; onBack: () => void }) {
  const { received, total } = useStartedEngine()
  return <ReaderLoading stage="engine" received={received} total={total} {...props} />
}

/**
 * A reader that lies under two other screens closes its document. When it is uncovered, it must open where the student
 * was, not on the page that the host asked for at first.
 */
function useKeptPlace({ book, resourceId, initialPage, jumpKey }: ReaderScreenProps) {
  const request = [book.id, resourceId, initialPage, jumpKey].join()
  const [kept, setKept] = useState<{ request: string; page: number } | null>(null)
  return {
    initialPage: kept?.request === request ? kept.page : initialPage,
    onLeavePage: (page: number) => setKept({ request, page }),
  }
}

type BookReaderProps = ReaderScreenProps & { pdf: OpenPdf | null; onLeavePage?: (page: number) => void }

/** Gives the shell, or the placeholder of a book without a file, its notes and its page numbering. */
function BookReader({ pdf, ...props }: BookReaderProps) {
  const { book, resourceId, isBookFile, printedPageStart } = props
  return (
    <ReaderNotesHost book={book} resourceId={resourceId} isBookFile={isBookFile}>
      {notes => (
        <PrintedPageScope
          printedPageStart={printedPageStart}
          volumes={book.volumes}
          resourceId={notes.openVolume?.resourceId ?? null}
        >
          {pdf ? <ReaderShell {...props} {...notes} pdf={pdf} /> : <ReaderPlaceholder {...props} {...notes} />}
        </PrintedPageScope>
      )}
    </ReaderNotesHost>
  )
}

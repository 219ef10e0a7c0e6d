/*
 * Draws the state of the handout store as a drawer. An entry leads to the handout's details, and a
 * link without an entry leads to the link panel; with neither, the drawer is closed. The sheet
 * keeps no open flag of its own, so each way of closing it goes through the store's `close`.
 */
import type { BookRecord } from '@/core/nav/bookRecord'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { OpenerState } from '../../data/downloads/resourceOpener'
import type { HandoutEntry } from '../../data/libraryRecords'
import { useHandoutSheetStore } from '../handoutSheet'
import { HandoutDetail } from './HandoutDetail'
import { HandoutLinkPanel } from './HandoutLinkPanel'

interface HandoutSheetProps {
  books: readonly BookRecord[]
  layer: number
  /**
   * One opener serves all handouts. Its state is passed on just when its resource is the one
   * shown, so another handout's progress or error does not appear here.
   */
  opener: OpenerState
  onRead: (entry: HandoutEntry) => void
  onGetVelmor: () => void
}

export function HandoutSheet({ books, layer, opener, onRead, onGetVelmor }: HandoutSheetProps) {
  const sheet = useHandoutSheetStore()
  const { close } = sheet
  const isOpen = Boolean(sheet.entry ?? sheet.link)
  // Closing empties what `isOpen` is derived from, yet the drawer still needs content while it
  // slides away, so the last open state is drawn. Before the first opening there is none, and the
  // current state stands in.
  const { entry, code, link } = useLastShown(isOpen ? sheet : null) ?? sheet
  return (
    <StudyDrawer
      open={isOpen}
      onOpenChange={next => !next && close()}
      title={entry?.resource.title ?? 'جزوه'}
      layer={layer}
      maxHeight="90%"
    >
      <SheetHeader title="جزوهٔ تعاملی" onClose={close} />
      {entry ? (
        <HandoutDetail
          key={entry.resource.id}
          entry={entry}
          book={books.find(book => book.id === entry.book_ref) ?? null}
          code={code}
          opening={opener.resourceId === entry.resource.id ? opener : null}
          onRead={() => onRead(entry)}
          onGetVelmor={() => {
            close()
            onGetVelmor()
          }}
        />
      ) : (
        link && <HandoutLinkPanel link={link} onClose={close} />
      )}
    </StudyDrawer>
  )
}

import { useShelfStore } from '@/books/store/shelf'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { markLearned } from '@/guides/guideStore'
import { showToast } from '@/ui/toast/toast'
import { useLibraryViewStore } from '../libraryTab'
import { ShelfToast } from './ShelfToast'

const freshWithout = (id: string) => useLibraryViewStore.getState().fresh.filter(other => other !== id)

/** Puts the book on the shelf or takes it off, and offers to take that back. */
export function toggleShelf(book: BookRecord) {
  const { id, title } = book
  const shelf = useShelfStore.getState()
  const action = shelf.ids.includes(id) ? 'remove' : 'add'
  trackEvent(action === 'add' ? 'shelf_add' : 'shelf_remove')
  shelf[action](id)
  if (action === 'add') markLearned('book')

  const key = Date.now()
  useLibraryViewStore.setState({
    fresh: action === 'add' ? [...freshWithout(id), id] : freshWithout(id),
    undo: { id, title, book, action, key },
  })
  // Only the last change can be taken back, so its toast replaces the one before.
  showToast.custom(
    toastId => <ShelfToast key={key} book={book} action={action} toastId={toastId} onUndo={undoShelfToggle} />,
    { id: 'shelf-undo', duration: 5000 },
  )
}

function undoShelfToggle() {
  const { undo } = useLibraryViewStore.getState()
  if (!undo) return
  const shelf = useShelfStore.getState()
  if (undo.action === 'add') shelf.remove(undo.id)
  else shelf.add(undo.id)
  useLibraryViewStore.setState({ undo: null, fresh: freshWithout(undo.id) })
}

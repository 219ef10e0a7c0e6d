import { create } from 'zustand'
import { registerBookGate } from '@/core/nav/bookGate'
import type { BookRecord, BookStatus } from '@/core/nav/bookRecord'

// A book that is being prepared or updated can stand on the shelf but not be opened. The catalogue's latest status
// counts, whichever record of the book a screen holds.

export interface BookLock {
  status: Exclude<BookStatus, 'ready'>
  note: string | null
}

export const bookStatusTexts = {
  preparing: {
    label: 'در حال آماده‌سازی',
    badge: 'به‌زودی',
    title: 'این کتاب در حال آماده‌سازی است',
    body: 'داریم صفحه‌ها و فصل‌هایش را آماده می‌کنیم. به‌زودی همینجا باز می‌شود.',
  },
  updating: {
    label: 'در حال به‌روزرسانی',
    badge: 'به‌روزرسانی',
    title: 'این کتاب دارد به‌روز می‌شود',
    body: 'تا کارش تمام شود باز نمی‌شود. نشانه‌ها و یادداشت‌هایت سر جایشان می‌مانند و بعد از به‌روزرسانی همینجا هستند.',
  },
}

/** The colour tells the two apart. */
export const bookStatusTones = { preparing: 'violet', updating: 'info' } as const

interface KnownStatus {
  status: BookStatus
  note: string | null
}

interface BookStatusStore {
  known: Readonly<Record<string, KnownStatus>>
  /** The book whose status is being explained. */
  notice: BookRecord | null
  sync: (books: readonly BookRecord[]) => void
  showNotice: (book: BookRecord) => void
  closeNotice: () => void
}

const statusOf = ({ status = 'ready', statusNote }: BookRecord): KnownStatus => ({ status, note: statusNote || null })

export const useBookStatusStore = create<BookStatusStore>()((set, get) => ({
  known: {},
  notice: null,
  sync: books => {
    const { known } = get()
    const changed = books
      .map(book => [book.id, statusOf(book)] as const)
      .filter(([id, { status, note }]) => known[id]?.status !== status || known[id].note !== note)
    if (changed.length) set({ known: { ...known, ...Object.fromEntries(changed) } })
  },
  showNotice: notice => set({ notice }),
  closeNotice: () => set({ notice: null }),
}))

export const syncBookStatuses = (books: readonly BookRecord[]) => useBookStatusStore.getState().sync(books)

const bookLockOf = (status?: BookStatus, note?: string | null): BookLock | null =>
  status && status !== 'ready' ? { status, note: note || null } : null

/** False for a book that may be shown and shelved, but not proposed or counted as ready, because it can't be opened. */
export const canOpenBook = ({ status }: { status?: BookStatus }) => bookLockOf(status) === null

function lockOf(book: BookRecord, known: KnownStatus | undefined) {
  const { status, note } = known ?? statusOf(book)
  return bookLockOf(status, note)
}

export function useBookLock(book: BookRecord | null): BookLock | null {
  const known = useBookStatusStore(store => (book ? store.known[book.id] : undefined))
  return book && lockOf(book, known)
}

/** True for a book that can't be opened; the student is then told why. */
export function showBookLockNotice(book: BookRecord): boolean {
  const { known, showNotice } = useBookStatusStore.getState()
  const isLocked = lockOf(book, known[book.id]) !== null
  if (isLocked) showNotice(book)
  return isLocked
}

registerBookGate(showBookLockNotice)

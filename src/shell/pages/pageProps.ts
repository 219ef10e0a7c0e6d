import type { BookRecord } from '@/core/nav/bookRecord'
import type { EntryOf, NavKind } from '@/core/nav/navEntry'
import type { ScreenActions } from '../screenActions'

/** What each page is given. Pages of a book make their own controller of it. */
export interface PageProps<Kind extends NavKind = NavKind> {
  entry: EntryOf<Kind>
  /** Of the page's entry, or of the book page that it stands on. */
  book: BookRecord | null
  books: BookRecord[]
  actions: ScreenActions
}

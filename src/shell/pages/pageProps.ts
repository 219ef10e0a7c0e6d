import type { BookRecord } from '@/core/nav/bookRecord'
import type { EntryOf, NavKind } from '@/core/nav/navEntry'
import type { ScreenActions } from '../screenActions'

/** The properties that every page receives. A book's pages build their own controller from them. */
export interface PageProps<Kind extends NavKind = NavKind> {
  entry: EntryOf<Kind>
  /** The book of the page's entry or, for a book section, of the book page below it. */
  book: BookRecord | null
  books: BookRecord[]
  actions: ScreenActions
}

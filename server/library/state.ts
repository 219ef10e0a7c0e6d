import type { CatalogBook } from '@/library/data/libraryRecords'

declare module '../core/state' {
  interface ServerState {
    library: {
      /** Codes that open a handout once. */
      codes: Record<string, { resource: string; used_by: string | null }>
      /** The statuses that control calls have set, by book id. */
      statuses: Record<number, Pick<CatalogBook, 'status' | 'status_note'>>
      /** The versions that control calls have set, by resource id. */
      versions: Record<string, string>
      lists_large_book: boolean
    }
  }
  interface Account {
    library: AccountLibrary
  }
}

interface AccountLibrary {
  /** Slugs of the student's books, in their order. */
  shelf: string[]
  /** Handouts that the student has opened for good. */
  unlocked: string[]
  own: OwnFile[]
  /** For tests of bad networks: after so many bytes a file stops coming, and its connection stays open. */
  stall_after: number | null
}

/** A file that the student added to a book. */
export interface OwnFile {
  id: string
  book: string
  title: string
  file_name: string
  format: 'pdf' | 'html'
  pages: number | null
  bytes: number
  version: string
  /** In base64. */
  content: string
}

// A book as the screens use it. It stands here because the navigation stack carries it; the library makes it.

export type BookStatus = 'ready' | 'preparing' | 'updating'

/** One file of a book. */
export interface BookVolume {
  resourceId: string
  label: string
  title: string
  pages: number
  printedPageStart: number | null
  byteSize: number | null
  versionId: string | null
  /** In a collection: the book that this volume stands for. */
  memberBookId: string | null
}

/** A place of the school system where the book is taught. */
export interface BookPlacement {
  gradeLevelId: number | null
  branchId: number | null
  fieldId: number | null
  groupId: number | null
  majorId: number | null
  gradeId: number
  gradeNumber: number
}

export interface BookRecord {
  id: string
  title: string
  shortTitle?: string
  titleLatin: string
  author: string
  category: string
  progress: number
  palette: readonly [string, string, string]
  sigil: string
  pages: number
  chapters: number
  rating: number
  resources: { notes: number; audio: number; video: number; pdf: number }
  streak: number
  // Present in records made from the catalogue.
  entityId?: number
  coverImage?: string
  printedPageStart?: number | null
  placements?: BookPlacement[]
  kindLabel?: string
  publishYear?: number | null
  volumes?: BookVolume[]
  collections?: string[]
  status?: BookStatus
  statusNote?: string | null
}

// A book as the screens use it. The library builds these records; the type is in core because entries of the navigation
// stack contain it.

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
  /** In a collection, this is the id of the member book that the volume belongs to. */
  memberBookId: string | null
}

/** The pages of one lesson: volume, first and last page. */
export type LessonSpan = [volume: string, from: number, to: number]

/** A grade and branch of the school system in which the book is taught. */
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
  /** Those of its files, with cover and contents. */
  pages: number
  chapters: number
  rating: number
  resources: { notes: number; audio: number; video: number; pdf: number }
  streak: number
  // The fields below are set in records that were built from the catalogue.
  entityId?: number
  coverImage?: string
  printedPageStart?: number | null
  placements?: BookPlacement[]
  kindLabel?: string
  publishYear?: number | null
  volumes?: BookVolume[]
  lessons?: LessonSpan[]
  collections?: string[]
  status?: BookStatus
  statusNote?: string | null
}

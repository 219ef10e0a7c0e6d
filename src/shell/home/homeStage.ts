/**
 * How far the student has come. `fresh` means that nothing has been read and the shelf is empty. `started` means that
 * there is a book to continue, though it may still be loading. `unknown` means that the shelf looks empty but has not
 * loaded yet.
 */
type HomeStage = 'unknown' | 'fresh' | 'started'

interface Known {
  hasLastRead: boolean
  shelfBooks: number
  /** The number of book ids on the shelf, including those that are missing from the catalogue. */
  shelfIds: number
  hasRead: boolean
  /** True until the catalogue has loaded. */
  booksPending: boolean
  shelfKnown: boolean
}

export function homeStage(known: Known): HomeStage {
  if (known.hasLastRead || known.shelfBooks > 0) return 'started'
  if (known.booksPending && (known.shelfIds > 0 || known.hasRead)) return 'started'
  return known.shelfKnown ? 'fresh' : 'unknown'
}

/** A page of a file that an answer points to. */
export interface Citation {
  resourceId: string | null
  filePage: number | null
}

type WithResources = { resources?: readonly { id: string }[] }

/** A file may belong to several books. Returns the first one that passes `accept`, or else the first one. */
export function findBookOfResource<Book extends WithResources>(
  books: readonly Book[],
  resourceId: string | null,
  accept: (book: Book) => boolean = () => true,
): Book | null {
  if (!resourceId) return null
  const holders = books.filter(book => book.resources?.some(({ id }) => id === resourceId))
  return holders.find(accept) ?? holders[0] ?? null
}

export const canOpenCitation = (books: readonly WithResources[], { resourceId, filePage }: Citation) =>
  filePage !== null && findBookOfResource(books, resourceId) !== null

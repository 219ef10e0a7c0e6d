import { type CatalogBook, catalogBookSchema } from './libraryRecords'

type Given = { id: number } & Record<string, unknown>

/** A book as the server sends it, with what the test cares for. */
export const makeBook = (book: Given): CatalogBook => catalogBookSchema.parse({ label: `کتاب ${book.id}`, ...book })

export const makeFile = (id: string, more: object = {}) => ({
  id,
  title: id,
  kind: 'textbook',
  kind_label: 'کتاب درسی',
  role: 'primary',
  role_label: 'کتاب',
  version_id: 'catalog:1',
  byte_size: 4,
  ...more,
})

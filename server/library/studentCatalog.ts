import type { CatalogBook, CatalogResource, HandoutEntry } from '@/library/data/libraryRecords'
import { catalogResourceSchema } from '@/library/data/libraryRecords'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { catalogOf } from './catalogChanges'
import { roles } from './extras'
import type { OwnFile } from './state'

const typeOf = { pdf: 'application/pdf', html: 'text/html; charset=utf-8' }

export const ownResource = (file: OwnFile): CatalogResource =>
  catalogResourceSchema.parse({
    id: file.id,
    title: file.title,
    role: 'supplement',
    ...roles.supplement,
    own: true,
    page_count: file.pages,
    byte_size: file.bytes,
    version_id: `own:${file.version}`,
    format: file.format,
    content_type: typeOf[file.format],
    file_name: file.file_name,
  })

/** The book with what is the student's: which handouts are open, and their own files. */
export function bookFor({ library }: Account, book: CatalogBook): CatalogBook {
  const resources = book.resources.map(resource => {
    if (!resource.handout) return resource
    const owned = library.unlocked.includes(resource.id)
    return { ...resource, owned, locked: !owned && resource.handout.price_velmor > 0 }
  })
  const own = library.own.filter(file => file.book === book.slug).map(ownResource)
  return { ...book, resources: [...resources, ...own] }
}

/** Returns all handouts. Those about books that the student is taught come first. */
export function handoutsFor(server: ApiServer, student: Account): HandoutEntry[] {
  const isTaught = ({ placements }: CatalogBook) =>
    placements.some(({ major_id }) => major_id === null || major_id === student.profile.major_id)
  const books = catalogOf(server).toSorted((a, b) => Number(isTaught(b)) - Number(isTaught(a)))
  return books.flatMap(book =>
    bookFor(student, book)
      .resources.filter(resource => resource.handout)
      .map(resource => ({
        resource,
        book_id: book.id,
        book_ref: book.slug ?? String(book.id),
        book_label: book.label,
        book_short_label: book.short_label,
        grades: book.grades,
        topic_label: book.topics.find(topic => topic.id === resource.topic_id)?.label ?? null,
      })),
  )
}

/** A resource that the student can see, under whatever book it stands. */
export function findResource(server: ApiServer, student: Account, id: string): CatalogResource | undefined {
  for (const book of catalogOf(server)) {
    const found = bookFor(student, book).resources.find(resource => resource.id === id)
    if (found) return found
  }
}

import { readReadingPosition } from '@/books/store/positions'
import { primaryResourceOf, primaryVolumesOf } from '@/library/data/bookRecords'
import { useResourceBlobUrl } from '@/library/data/downloads/useResourceBlobUrl'
import type { CatalogBook, CatalogResource } from '@/library/data/libraryRecords'

/** The file that the reader shows for its book, and where it is loaded from. */
export function useReaderSource(entity: CatalogBook | null, bookId: string, resourceId: string | null) {
  const resource = entity && pickReaderResource(entity, resourceId, readReadingPosition(bookId)?.resourceId ?? null)
  return { resource, source: useResourceBlobUrl(resource, entity?.id ?? 0) }
}

/** Returns the requested resource, or else the volume that was read last, or else the book's primary resource. */
function pickReaderResource(
  entity: CatalogBook,
  wanted: string | null,
  readLast: string | null,
): CatalogResource | null {
  return (
    entity.resources.find(resource => resource.id === wanted) ??
    primaryVolumesOf(entity).find(volume => volume.id === readLast) ??
    primaryResourceOf(entity)
  )
}

import type { CatalogResource, LibraryQuota, ResourceFormat } from '@/library/data/libraryRecords'
import type { OfflineFileEntry } from '@/library/data/offlineFiles'
import { isStaleCopy } from '@/library/data/offlineFiles'
import type { ShelfLook } from '../page/shelfLook'

/** A resource of the book, together with what the device has of it. */
export interface ShelfResource {
  id: string
  title: string
  kindLabel: string
  pages: number | null
  bytes: number | null
  /** True once the tutor has read it. */
  indexed: boolean
  downloaded: boolean
  stale: boolean
  format: ResourceFormat
  /** The chapter or goftar that it belongs to. */
  topicId: string | null
  handout: { price: number; locked: boolean; questions: number; place: string | null } | null
}

export interface ResourceShelf extends ShelfLook {
  items: ShelfResource[]
}

/** The file that is being fetched. `percent` is null while its size is unknown. */
export interface ResourceActivity {
  resourceId: string | null
  kind: 'opening' | 'downloading'
  percent: number | null
}

/** What the sections of a book get to list, open and save its resources. */
export interface BookResources {
  primaryId: string | null
  loading: boolean
  failed: boolean
  shelves: ResourceShelf[]
  own: ShelfResource[]
  activity: ResourceActivity | null
  error: string | null
  open: (resourceId: string) => void
  download: (resourceId: string) => void
  removeDownload: (resourceId: string) => void
  /** Rejects if the server did not delete the file. */
  deleteOwn: (resourceId: string) => Promise<void>
  /** Resolves to the id of the new resource, and rejects if the upload failed. */
  upload: (notes: { title: string; file: File }) => Promise<string>
  uploading: boolean
  quota: LibraryQuota | null
}

export const toShelfResource = (resource: CatalogResource, saved: OfflineFileEntry | undefined): ShelfResource => ({
  id: resource.id,
  title: resource.title,
  kindLabel: resource.kind_label,
  pages: resource.page_count,
  bytes: resource.byte_size,
  indexed: resource.indexed,
  downloaded: saved !== undefined,
  stale: isStaleCopy(saved, resource.version_id),
  format: resource.format,
  topicId: resource.topic_id,
  handout: resource.handout && {
    price: resource.handout.price_velmor,
    locked: resource.locked,
    questions: resource.handout.question_count,
    place: resource.handout.chapter_label,
  },
})

/*
 * Gathers what the book page needs to list, open, download, upload and delete a book's files.
 * Catalogue data, the controller's file states and the state of running downloads are merged into
 * one `BookResources` object. Its actions look a resource up by id first where they need its
 * details, and pass the work to the reader, the handout sheet, the downloader or the browser.
 */
import { useState } from 'react'
import { openInAppBrowser } from '@/core/android/inAppBrowser'
import { isNativePlatform } from '@/core/android/platform'
import { primaryResourceOf } from '@/library/data/bookRecords'
import type { OpenerState } from '@/library/data/downloads/resourceOpener'
import { type SingleDownloadState, startFileDownload, useFileDownload } from '@/library/data/downloads/singleDownload'
import { toHandoutEntry } from '@/library/data/handoutEntries'
import { fetchResourceLink } from '@/library/data/libraryApi'
import { useLibraryQuota } from '@/library/data/libraryQueries'
import type { CatalogResource } from '@/library/data/libraryRecords'
import { deleteSavedFile } from '@/library/data/offlineFiles'
import { useDeleteOwnResource, useUploadOwnNotes } from '@/library/data/ownNotes'
import { resourceCategoriesOf } from '@/library/data/resourceShelves'
import { useLibraryBook } from '@/library/data/useLibraryBook'
import { openHandoutSheet } from '@/library/handouts/handoutSheet'
import { downloadPercent } from '../files/fileTexts'
import { shelfLookOf } from '../page/shelfLook'
import type { BookPageController } from '../page/useBookPageController'
import { markResourceSeen } from '../store/resourceMarks'
import { type BookResources, type ResourceActivity, toShelfResource } from './bookResources'
import { isReaderFormat } from './resourceFormats'

/** Returns null for a book that is not in the catalogue. */
export function useBookResources(controller: BookPageController, bookRef: string): BookResources | null {
  const { entity, files, opener } = controller
  const download = useFileDownload()
  const detail = useLibraryBook(bookRef)
  const quota = useLibraryQuota()
  const upload = useUploadOwnNotes(bookRef)
  const deletion = useDeleteOwnResource(bookRef)
  const [linkError, setLinkError] = useState<string | null>(null)
  // This comes after all the hooks, so their order stays the same when the entity appears or goes
  // away between renders.
  if (!entity) return null

  // On a bad line the book itself may take minutes to arrive, and the catalogue has its files too.
  const book = detail.book ?? entity
  const find = (id: string | null) => book.resources.find(resource => resource.id === id)
  const toItem = (resource: CatalogResource) => toShelfResource(resource, files[resource.id])
  // Computed before `open` is defined, because `open` reads it to ignore a request for the reader
  // while another file is being opened.
  const activity = activityOf(opener, download.progress)

  // The lock is checked before the format, so a locked file leads to the handout sheet whatever
  // its type. Files that the reader can't show need a link from the server first, and are marked
  // as seen only once that link has been opened. A failure anywhere in that chain shows the same
  // message.
  function open(id: string) {
    const resource = find(id)
    if (!resource) return
    setLinkError(null)
    if (resource.locked) openHandoutSheet(toHandoutEntry(book, resource))
    else if (!isReaderFormat(resource.format)) {
      fetchResourceLink(id)
        .then(link => openExternalLink(link.url))
        .then(() => markResourceSeen(bookRef, id))
        .catch(() => setLinkError('دریافت فایل انجام نشد؛ اتصال را بررسی کن.'))
    } else if (activity?.kind !== 'opening') controller.openResourceInReader(resource)
  }

  // Of the errors, the opener's comes first, then that of a download, then that of a link. A
  // download error counts only if its resource is found in this book, since the download state is
  // not tied to one book.
  return {
    primaryId: primaryResourceOf(book)?.id ?? null,
    loading: detail.isLoading,
    // A refetch that fails leaves the last answer in place, and the list can still be shown.
    failed: !detail.book && detail.error !== null,
    shelves: resourceCategoriesOf(book).map(shelf => ({
      ...shelfLookOf(shelf),
      items: shelf.resources.map(toItem),
    })),
    own: book.resources.filter(resource => resource.own).map(toItem),
    activity,
    error: opener?.error ?? (download.error && find(download.error.resourceId) && download.error.message) ?? linkError,
    open,
    download: id => {
      const resource = find(id)
      if (resource) void startFileDownload(resource, entity.id)
    },
    removeDownload: id => void deleteSavedFile(id),
    deleteOwn: deletion.mutateAsync,
    // Resolves to the id of the new resource, which the upload sheet needs to store the chapter.
    upload: notes => upload.mutateAsync(notes).then(({ resource }) => resource.id),
    uploading: upload.isPending,
    quota: quota.data ?? null,
  }
}

/**
 * Opening a file wins over a separate download when both are under way, so one activity is
 * reported at a time. In other opener phases the download is reported, or null if there is none.
 */
function activityOf(opener: OpenerState | null, download: SingleDownloadState | null): ResourceActivity | null {
  if (opener?.phase === 'downloading' || opener?.phase === 'opening') {
    return { resourceId: opener.resourceId, kind: 'opening', percent: downloadPercent(opener) }
  }
  return download && { resourceId: download.resourceId, kind: 'downloading', percent: downloadPercent(download) }
}

async function openExternalLink(address: string) {
  // A relative address is resolved against the current page. One that can't be parsed throws, and
  // as the function is async, the caller gets that as a rejection.
  const url = new URL(address, location.href)
  // The address comes from the server, and a javascript: one would run as the app.
  if (!/^https?:$/.test(url.protocol)) throw new Error('The link is not a web address.')
  // In the native app the link opens in the in-app browser, while on the web it replaces the
  // current page.
  if (isNativePlatform()) await openInAppBrowser(url.href)
  else location.assign(url)
}

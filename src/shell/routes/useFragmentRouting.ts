import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useLayoutEffect, useState } from 'react'
import { closeTopDrawer } from '@/core/history/drawerHistory'
import { whenDrawerHistoryIdle } from '@/core/history/pageHistory'
import { takeOpenHash } from '@/core/links/openHash'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { NavEntry } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { toBookRecords } from '@/library/data/bookRecords'
import { catalogQuery } from '@/library/data/libraryQueries'
import { openHandoutLink } from '@/library/handouts/handoutSheet'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { fragmentStudyView, type PendingBookLink, parseFragmentRoute, parseHandoutLink } from './fragmentRoute'
import { openStudyView } from './openStudyView'

const nav = useNavStack.getState

/**
 * Opens the screens named by the URL's fragment, and later those passed to `handOffOpenHash`. Only the root screen
 * calls it. It returns false until the initial stack is set, which happens before the first paint, so that the caller
 * doesn't mount a default screen only to replace it.
 */
export function useFragmentRouting(books: readonly BookRecord[]) {
  const cache = useQueryClient()
  const [pending, setPending] = useState<{ link: PendingBookLink; stack: NavEntry[] } | null>(null)
  const [isOpened, setOpened] = useState(false)

  const open = useLatestCallback((fragment: string) => {
    const route = parseFragmentRoute(fragment, books)
    // A sheet would stay open over the new screens, or under the tutor.
    while (closeTopDrawer()) {}
    if (route.stack.at(-1)?.kind === 'occasion') keepGiftSource(fragment)
    nav().initStack(route.stack)
    setPending(route.pending && { link: route.pending, stack: nav().stack })
    const view = fragmentStudyView(fragment)
    if (view) openStudyView(view)
    const handout = parseHandoutLink(fragment)
    // The handout's sheet waits until the history entries of the sheets that this link has closed are gone.
    if (handout) whenDrawerHistoryIdle(() => void openHandoutLink(cache, handout.resourceId, handout.code))
  })

  useLayoutEffect(() => {
    open(location.hash)
    setOpened(true)
    const take = () => {
      const fragment = takeOpenHash()
      if (fragment !== null) open(fragment)
    }
    take()
    window.addEventListener('velmor:open-hash', take)
    return () => window.removeEventListener('velmor:open-hash', take)
  }, [open])

  useEffect(() => {
    if (!pending) return
    const book = books.find(known => known.id === pending.link.ref)
    if (!book) return
    // A student who has gone elsewhere in the meantime is not pulled back.
    if (nav().stack === pending.stack) openPending(pending.link, book)
    setPending(null)
  }, [pending, books])

  // The book may be newer than the catalogue that the device has, so only a fresh one can say that it doesn't exist.
  useEffect(() => {
    if (!pending) return
    cache.fetchQuery({ ...catalogQuery, staleTime: 0 }).then(
      fresh => {
        const exists = toBookRecords(fresh).some(known => known.id === pending.link.ref)
        if (!exists) setPending(current => (current === pending ? null : current))
      },
      () => {},
    )
  }, [pending, cache])

  return isOpened
}

/** The occasion page can't read its link's query itself, because setting the stack removes that from the address. */
function keepGiftSource(fragment: string) {
  import('@/economy/occasions/occasionSource').then(
    file => file.captureOccasionSource(`${location.origin}/${fragment}`),
    // The source only serves statistics, and the gift opens without it.
    () => {},
  )
}

function openPending({ deep, section, at }: PendingBookLink, book: BookRecord) {
  if (!nav().openBook(book)) return
  if (deep === 'read') nav().openReaderAt(book, at ?? { page: null, resourceId: null })
  else if (deep === 'ai') nav().openAi(book.id)
  else if (section) nav().openBookSection(section.section, section.chapterId)
}

import type { QueryClient } from '@tanstack/react-query'
import { create } from 'zustand'
import { catalogCopy } from '../data/catalogCopy'
import { handoutsOf } from '../data/handoutEntries'
import { handoutsQuery } from '../data/libraryQueries'
import type { HandoutEntry } from '../data/libraryRecords'
import { isHandoutReadable } from './handoutRules'

/** A link to a handout that is being looked up, or that led nowhere. */
export interface HandoutLinkState {
  resourceId: string
  code: string | null
  status: 'loading' | 'missing' | 'failed'
}

interface HandoutSheetState {
  entry: HandoutEntry | null
  /** The code that came with the entry's link. */
  code: string | null
  link: HandoutLinkState | null
  /** A request to read a handout, which `HandoutSheetHost` takes. */
  reading: HandoutEntry | null
  open: (entry: HandoutEntry, code?: string | null) => void
  read: (entry: HandoutEntry) => void
  close: () => void
  doneReading: () => void
}

export const useHandoutSheetStore = create<HandoutSheetState>()(set => ({
  entry: null,
  code: null,
  link: null,
  reading: null,
  open: (entry, code = null) => set({ entry, code, link: null }),
  read: reading => set({ reading }),
  close: () => set({ entry: null, code: null, link: null }),
  doneReading: () => set({ reading: null }),
}))

const sheet = useHandoutSheetStore.getState

export const openHandoutSheet = (entry: HandoutEntry) => sheet().open(entry)

/** Opens a readable handout in the reader, and shows the sheet of a locked one. */
export const openHandout = (entry: HandoutEntry) =>
  isHandoutReadable(entry) ? sheet().read(entry) : sheet().open(entry)

export async function openHandoutLink(cache: QueryClient, resourceId: string, code: string | null = null) {
  const link: HandoutLinkState = { resourceId, code, status: 'loading' }
  useHandoutSheetStore.setState({ entry: null, code: null, link })
  const handouts = await cache.fetchQuery({ ...handoutsQuery, retry: 2 }).catch(() => null)
  // Without the server, only what is the student's already can be opened.
  const known = handouts ?? handoutsOf((await catalogCopy())?.books ?? []).filter(isHandoutReadable)
  // The student closed the sheet or followed another link while this one was loading.
  if (sheet().link !== link) return
  const entry = known.find(({ resource }) => resource.id === resourceId)
  if (entry) sheet().open(entry, code)
  else useHandoutSheetStore.setState({ link: { ...link, status: handouts ? 'missing' : 'failed' } })
}

import type { QueryClient } from '@tanstack/react-query'
import { syncReading } from '@/books/store/readingSync'
import { pullShelf } from '@/books/store/shelf'
import type { PulseSection, SectionChangeHandler, SectionChangeSource } from '@/core/bus/invalidationBus'
import { fetchFeatureFlags } from '@/core/flags/featureFlags'
import { invalidateAfarin } from '@/economy/afarinQuery'
import { invalidateInviteNews } from '@/economy/inviteQuery'
import { invalidateStudyShop } from '@/economy/studyShop'
import { invalidateWallet } from '@/economy/walletQuery'
import { fetchGuide } from '@/guides/guideStore'
import { invalidateLibrary } from '@/library/data/libraryQueries'
import { fetchAnnouncement } from '@/notices/news/newsStore'
import { syncStudyNow } from '@/study/data/sync/studySync'

type PulseHandler = (client: QueryClient, source: SectionChangeSource) => void

/**
 * Says what to refetch when a section has changed. The shelf, the reading data and the guide are stored on the device,
 * so they ignore this window's own changes: those are there already, and pulling them would only make open windows
 * trigger each other.
 */
export const pulseHandlers: Partial<Record<PulseSection, PulseHandler>> = {
  wallet: (client, source) => {
    void invalidateWallet(client)
    if (source === 'server') void invalidateInviteNews(client)
  },
  afarin: client => {
    void invalidateAfarin(client)
    void invalidateStudyShop(client)
  },
  shelf: (_, source) => {
    if (source !== 'local') void pullShelf()
  },
  reading: (_, source) => {
    if (source !== 'local') void syncReading()
  },
  study: client => void syncStudyNow(client),
  shop: client => void invalidateStudyShop(client),
  catalog: client => {
    void invalidateLibrary(client)
    void pullShelf()
  },
  guide: (_, source) => {
    if (source === 'local') return
    void fetchGuide()
    void fetchAnnouncement()
  },
  flags: () => void fetchFeatureFlags('account'),
}

/** Returns the invalidation bus's listener, which passes each changed section to its handler. */
export const handleSectionChanges =
  (client: QueryClient): SectionChangeHandler =>
  (sections, source) => {
    for (const section of sections) pulseHandlers[section]?.(client, source)
  }

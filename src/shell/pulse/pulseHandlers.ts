import type { QueryClient } from '@tanstack/react-query'
import { syncReading } from '@/books/store/readingSync'
import { pullShelf } from '@/books/store/shelf'
import type { PulseSection, SectionChangeHandler, SectionChangeSource } from '@/core/bus/invalidationBus'
import { fetchFeatureFlags } from '@/core/flags/featureFlags'
import { invalidateDuels } from '@/duel/data/invalidateDuels'
import { invalidateAfarin } from '@/economy/afarinQuery'
import { invalidateInviteNews } from '@/economy/inviteQuery'
import { invalidateStudyShop } from '@/economy/studyShop'
import { invalidateWallet } from '@/economy/walletQuery'
import { invalidateMyExams } from '@/exams/data/examQueries'
import { fetchGuide } from '@/guides/guideStore'
import { invalidateLibrary } from '@/library/data/libraryQueries'
import { invalidateFocusVideos } from '@/media/focus/videos/videosKey'
import { invalidateFocusTracks } from '@/media/music/tracks/tracksKey'
import { invalidateOfficialPodcasts } from '@/media/podcasts/data/officialKey'
import { fetchAnnouncement } from '@/notices/news/newsStore'
import { syncStudyNow } from '@/study/data/sync/studyEngine'
import { invalidateRoomCheers } from '@/study/room/data/invalidateRoomCheers'
import { invalidateHomeWidget } from '@/widget/data/homeWidgetKey'

type PulseHandler = (client: QueryClient, source: SectionChangeSource) => void

/**
 * Says what to refetch when a section has changed. The shelf, the reading data and the guide are stored on the device,
 * so they ignore this window's own changes: those are there already, and pulling them would only make open windows
 * trigger each other.
 */
const pulseHandlers: Record<PulseSection, PulseHandler> = {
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
  // The exams count what was read and which tasks are done.
  reading: (client, source) => {
    if (source !== 'local') void syncReading()
    if (source === 'server') void invalidateMyExams(client)
  },
  study: (client, source) => {
    void syncStudyNow(client)
    if (source === 'server') void invalidateMyExams(client)
  },
  shop: client => {
    void invalidateStudyShop(client)
    void invalidateFocusTracks(client)
    void invalidateFocusVideos(client)
  },
  music: client => {
    void invalidateFocusTracks(client)
    void invalidateFocusVideos(client)
    void invalidateOfficialPodcasts(client)
  },
  catalog: client => {
    void invalidateLibrary(client)
    void pullShelf()
  },
  guide: (_, source) => {
    if (source === 'local') return
    void fetchGuide()
    void fetchAnnouncement()
  },
  play: client => {
    void invalidateDuels(client)
    invalidateRoomCheers(client)
  },
  flags: () => void fetchFeatureFlags('account'),
  home_widget: client => void invalidateHomeWidget(client),
}

/** Returns the invalidation bus's listener, which passes each changed section to its handler. */
export const handleSectionChanges =
  (client: QueryClient): SectionChangeHandler =>
  (sections, source) => {
    for (const section of sections) pulseHandlers[section](client, source)
  }

import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { setSectionChangeHandler } from '@/core/bus/invalidationBus'
import { openFromOutside } from '@/core/history/router'
import { fetchGuide, setGuideOwner } from '@/guides/guideStore'
import { listenForLiveNotices } from '@/notices/live/liveNotices'
import { pollLiveNotices } from '@/notices/live/pollLiveNotices'
import { fetchAnnouncement, setNewsOwner } from '@/notices/news/newsStore'
import { initNotices } from '@/notices/notices'
import { useStudyStore } from '@/study/data/store/studyStore'
import { watchClientCommands } from './clientCommands'
import { handleSectionChanges } from './pulseHandlers'
import { startServerPulse } from './serverPulse'

/** Listens to the server while the root screen is mounted: for changed data, notices, commands and news. */
export function useServerLink(userId: string | null) {
  const client = useQueryClient()
  useEffect(() => setSectionChangeHandler(handleSectionChanges(client)), [client])

  const isTimerRunning = useStudyStore(({ timer }) => timer.status === 'running')
  useEffect(() => startServerPulse(isTimerRunning), [isTimerRunning])

  useEffect(() => {
    if (!userId) return
    setGuideOwner(userId)
    void fetchGuide()
    setNewsOwner(userId)
    void fetchAnnouncement()
    initNotices(userId, openFromOutside)
    const ends = [watchClientCommands(), listenForLiveNotices(), pollLiveNotices()]
    return () => {
      for (const end of ends) end()
    }
  }, [userId])
}

import { flushReadingOutbox, loadReadingOutbox } from '@/books/store/readingOutbox'
import { whenSessionClaimed } from '@/core/owner/accountOwner'
import { registerPreLogoutHook, registerWipeHook } from '@/core/owner/wipe'
import { registerUnsentCount } from '@/core/session/logout'
import { wipeOfflineLibrary } from '@/library/data/offlineFiles'
import { dropNoticeDevice, resetNotices } from '@/notices/notices'
import { claimOwedInviteGift } from '@/onboarding/flow/inviteGift'
import { readOutbox } from '@/study/data/device/studyDatabase'
import { createIdleTimer } from '@/study/data/records/timer'
import { resetNativeTimer } from '@/study/data/timer/nativeTimer'
import { countUnsentMarks, flushMarksOutbox } from '@/study/marks/marksSync'
import { unsubscribePush } from '@/study/shared/notifications'

// What sends study data is heavy, and the root screen fetches it when it has been drawn.
const loadStudySync = () => import('@/study/data/sync/studySync')

// Hooks run in the order of these lines; an area that joins takes its place among them.

// What the areas do when the student's data leaves the device: timer, home widget, music, push, notices, offline files.
registerWipeHook(scopes => {
  if (scopes.has('study')) return resetNativeTimer(createIdleTimer())
})
registerWipeHook(unsubscribePush)
registerWipeHook(resetNotices)
registerWipeHook(scopes => {
  if (scopes.has('library')) return wipeOfflineLibrary()
})

// What is still sent before a sign-out: study outbox, notice device, marks outbox, reading outbox.
registerPreLogoutHook(async () => (await loadStudySync()).sendAllStudyEvents())
registerPreLogoutHook(dropNoticeDevice)
registerPreLogoutHook(flushMarksOutbox)
registerPreLogoutHook(flushReadingOutbox)

// What would be lost; the student is asked about it.
registerUnsentCount(async () => {
  const sync = await loadStudySync().catch(() => null)
  return sync ? sync.countUnsentStudyEvents() : (await readOutbox()).length
})
registerUnsentCount(countUnsentMarks)
registerUnsentCount(() => loadReadingOutbox().length)

window.addEventListener('online', flushMarksOutbox)
void flushMarksOutbox()

void whenSessionClaimed().then(claimOwedInviteGift)

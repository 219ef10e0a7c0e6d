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
import { countMarksOutbox } from '@/study/marks/marksDatabase'
import { unsubscribePush } from '@/study/shared/webPush'
import { clearHomeWidget } from '@/widget/homeWidget'

// These stay out of the first screen's script. The root screen loads them in the background.
const loadMusic = () => import('@/media/music/store/musicStore')
const loadStudySync = () => import('@/study/data/sync/sendOutbox')
const loadMarksSync = () => import('@/study/marks/marksSync')

// Hooks run in the order in which they are registered, so the position of a new one matters.

// Wipe hooks run when the student's data is removed from the device. Their order is: timer, home widget, music, push,
// notices, offline files.
registerWipeHook(scopes => {
  if (scopes.has('study')) return resetNativeTimer(createIdleTimer())
})
registerWipeHook(scopes => {
  if (scopes.has('study')) return clearHomeWidget()
})
registerWipeHook(async () => (await loadMusic()).stopMusic())
registerWipeHook(unsubscribePush)
registerWipeHook(resetNotices)
registerWipeHook(scopes => {
  if (scopes.has('library')) return wipeOfflineLibrary()
})

// These hooks run before a sign-out, while the session can still reach the server.
registerPreLogoutHook(async () => (await loadStudySync()).sendAllStudyEvents())
registerPreLogoutHook(dropNoticeDevice)
registerPreLogoutHook(async () => (await loadMarksSync()).flushMarksOutbox())
registerPreLogoutHook(flushReadingOutbox)

// These count the unsent changes that a sign-out would lose, so that the student can be asked first.
registerUnsentCount(async () => {
  const sync = await loadStudySync().catch(() => null)
  return sync ? sync.countUnsentStudyEvents() : (await readOutbox()).length
})
registerUnsentCount(async () => {
  const sync = await loadMarksSync().catch(() => null)
  return sync ? sync.countUnsentMarks() : countMarksOutbox()
})
registerUnsentCount(async () => {
  await flushReadingOutbox()
  return loadReadingOutbox().length
})

void whenSessionClaimed().then(claimOwedInviteGift)

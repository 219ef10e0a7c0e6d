import { toPersianDigits } from '@/core/format/persian'
import { countUnsentEvents } from '@/core/session/logout'
import { wait } from '@/core/time/wait'
import { countUsedPages } from '@/reader/html/frame/frameStorage'
import { countHtmlMarks } from '@/reader/html/htmlMarks'
import { countNotes } from '@/reader/notes/store/notesStore'
import { studyOverflow } from '@/study/data/device/studyConnection'
import { useStudyStore } from '@/study/data/store/studyStore'
import { readThreadEntries } from '@/zerivu/chat/recentThreads'

/** What a sign-out would delete for good. */
interface SignOutLoss {
  /** Changes that have not reached the server. Null when the network was too slow to find out, or the device too full. */
  changes: number | null
  /** Notes in books, which only this device has. */
  notes: number
  /** Marks in handouts. Unlike those in books, they are only on this device. */
  handoutMarks: number
  /** Handouts in which the student has answered or written something. That is only on this device, too. */
  usedHandouts: number
  /** Conversations with the tutor. The list of them is only on this device, too. */
  conversations: number
}

/** Counting tries to send everything first, which may take minutes on a bad network. */
const longestCountMs = 8000

export async function findSignOutLoss(): Promise<SignOutLoss> {
  const [changes, notes, handoutMarks, usedHandouts] = await Promise.all([
    Promise.race([countUnsentEvents(), wait(longestCountMs).then(() => null)]),
    countNotes(),
    countHtmlMarks(),
    countUsedPages(),
  ])
  // What a database holds that can't be opened can't be counted, whether the device is full or the database is broken.
  const isUnread = studyOverflow.isAlone() || !useStudyStore.getState().storageAvailable
  const conversations = readThreadEntries().length
  return { changes: isUnread ? null : changes, notes, handoutMarks, usedHandouts, conversations }
}

/** Names the loss, a line for each kind. There are none when a sign-out loses nothing. */
export function describeSignOutLoss(loss: SignOutLoss): string[] {
  const { changes, notes, handoutMarks, usedHandouts, conversations } = loss
  const lines: string[] = []
  if (changes === null) lines.push('هنوز همهٔ تغییرهات به سرور نرسیده؛ الان خارج شی، پاک می‌شن.')
  else if (changes > 0) {
    lines.push(`${toPersianDigits(changes)} تغییر هنوز به سرور نرسیده؛ الان خارج شی، پاک می‌شه.`)
  }
  if (notes > 0) {
    lines.push(`${toPersianDigits(notes)} یادداشتِ کتاب‌هات فقط روی همین دستگاهه و با خروج پاک می‌شه.`)
  }
  if (handoutMarks > 0) {
    lines.push(`${toPersianDigits(handoutMarks)} نشانهٔ جزوه‌هات فقط روی همین دستگاهه و با خروج پاک می‌شه.`)
  }
  if (usedHandouts > 0) {
    lines.push(`کارهات توی ${toPersianDigits(usedHandouts)} جزوه فقط روی همین دستگاهه و با خروج پاک می‌شه.`)
  }
  if (conversations > 0) {
    lines.push(`${toPersianDigits(conversations)} گفت‌وگوت با dazo فقط روی همین دستگاهه و با خروج پاک می‌شه.`)
  }
  return lines
}

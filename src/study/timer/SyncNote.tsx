import { useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { isOpenElsewhere } from '@/core/lock/pageLock'
import { useScreenSeen } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AnimatePresence, m } from '@/ui/motion/m'
import type { useStudyToday } from '../data/days/today'

type StudyToday = ReturnType<typeof useStudyToday>
type SyncState = Pick<StudyToday, 'storageAvailable' | 'storageBusy' | 'storageFull' | 'syncStalled' | 'pendingCount'>

function noteOf(sync: SyncState, hasOtherWindow: boolean): { icon: IconName; color: string; text: string } | null {
  const changes = `${toPersianDigits(sync.pendingCount)} تغییر`
  if (!sync.storageAvailable) {
    const loss = sync.pendingCount > 0 ? ` ${changes} فرستاده نشده و با بستن برنامه از دست می‌رود.` : ''
    return { icon: 'slash', color: 'text-danger', text: `ذخیرهٔ آفلاین در این مرورگر در دسترس نیست.${loss}` }
  }
  if (sync.storageFull)
    return {
      icon: 'slash',
      color: 'text-danger',
      text: `حافظهٔ دستگاه پر است و ${changes} هنوز فرستاده نشده. تا وصل شدن اینترنت برنامه را نبند، یا کمی جا خالی کن.`,
    }
  if (sync.storageBusy)
    return {
      icon: 'cloud',
      color: 'text-gold-text',
      text: hasOtherWindow
        ? 'ولمور جای دیگری هم باز است و ذخیره را نگه داشته؛ تایمر کار می‌کند و تغییرها بعداً ذخیره می‌شوند. تب‌های دیگر ولمور را ببند.'
        : 'ذخیره‌سازی دستگاه کند شده؛ تایمر کار می‌کند و تغییرها بعداً ذخیره می‌شوند.',
    }
  if (!sync.syncStalled) return null
  return {
    icon: 'cloud',
    color: 'text-gold-text',
    text: `${changes} روی دستگاه مانده و خودکار همگام می‌شود.`,
  }
}

/** Whether another window may hold the storage. Asks again when the student returns, who may have closed it meanwhile. */
function useOtherWindow(isBusy: boolean) {
  const isAsked = useScreenSeen() && isBusy
  const [isThere, setIsThere] = useState(false)
  useEffect(() => {
    if (isAsked) void isOpenElsewhere().then(setIsThere)
  }, [isAsked])
  return isThere
}

/**
 * Tells the student what is not stored or not sent yet. It stands above the tabs of the study page. It often comes right
 * after a tap on the timer, whose buttons must not move away under her thumb. So its first line takes no room of its own:
 * there is enough between the page's title and the labels of the tabs.
 */
export function SyncNote(sync: SyncState) {
  const note = noteOf(sync, useOtherWindow(sync.storageBusy))
  return (
    <div className="-mt-1.25 -mb-2.75 min-h-4">
      <AnimatePresence initial={false}>
        {note && (
          <m.div
            key="note"
            initial={{ height: 0, opacity: 0 }}
            animate={{ height: 'auto', opacity: 1 }}
            exit={{ height: 0, opacity: 0 }}
            className="overflow-clip"
          >
            <p role="status" className="flex items-start gap-1.5 text-[11px] text-mut leading-4">
              <Icon name={note.icon} size={13} className={mergeClassNames('mt-0.5 shrink-0', note.color)} />
              {note.text}
            </p>
          </m.div>
        )}
      </AnimatePresence>
    </div>
  )
}

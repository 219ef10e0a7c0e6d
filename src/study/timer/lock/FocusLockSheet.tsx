import { memo } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast } from '@/ui/toast/toast'
import { openFocusLockSettings, startFocusLock, stopFocusLock, useFocusLockStore } from '../../data/timer/focusLock'
import { LockProgress } from './LockProgress'
import { LockRuleItem } from './LockRuleItem'
import { type FocusLockView, timesText } from './useFocusLockView'

interface FocusLockSheetProps {
  open: boolean
  onClose: () => void
  view: FocusLockView
}

export function FocusLockSheet(props: FocusLockSheetProps) {
  const { open, onClose } = props
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="قفل تمرکز" layer={240}>
      <LockRules {...props} />
    </StudyDrawer>
  )
}

// While the sheet closes it keeps what it showed.
const LockRules = memo(
  function LockRules({ onClose, view }: FocusLockSheetProps) {
    const { on, live, full, times, settingOff } = view
    const more = <strong className="font-extrabold text-gold-text">{timesText(times)}</strong>
    return (
      <>
        <SheetHeader
          title={on ? 'قفل روشنه' : 'قفل تمرکز'}
          subtitle={on ? 'تا آخر این دور فقط داخل ولموری' : `دقیقه‌های قفل، ${timesText(times)} آفرین`}
          onClose={onClose}
        />
        <div className="flex min-h-0 flex-col gap-4 overflow-y-auto px-4.5 pt-1 pb-4">
          {on && live && full < 100 && <LockProgress view={view} />}
          <ul className="flex flex-col gap-3">
            <LockRuleItem icon="clock">هر دقیقه‌ای که قفله، {more} آفرین داره.</LockRuleItem>
            {full < 100 && (
              <LockRuleItem icon="target">
                {`اگه دست‌کم ${toPersianDigits(full)}٪ دور قفل بمونه، `}
                <strong className="font-extrabold text-gold-text">{`کل دور ${timesText(times)}`}</strong>
                {' می‌شه؛ حتی اگه وسط دور قفل کرده باشی.'}
              </LockRuleItem>
            )}
            <LockRuleItem icon="home">
              داخل ولمور هر جا بخوای می‌ری؛ فقط بیرون رفتن از اپ بسته‌ست. آخر دور، قفل خودش باز می‌شه.
            </LockRuleItem>
            {!on && (
              <LockRuleItem icon="check">
                بعد از «قفل کن»، اندروید می‌پرسه «این برنامه سنجاق بشه؟»؛ تأییدش کن.
              </LockRuleItem>
            )}
          </ul>
          {settingOff && (
            <p className="flex gap-2.5 rounded-vm-lg bg-gold-quiet p-3.5 text-[12.5px] text-gold-text leading-relaxed">
              <Icon name="alert" size={18} className="mt-0.5 shrink-0" />
              «سنجاق کردن برنامه» در تنظیمات گوشیت خاموشه؛ از تنظیمات (معمولاً بخش «امنیت») روشنش کن و دوباره «قفل کن» رو
              بزن.
            </p>
          )}
          <p className="text-[11.5px] text-faint leading-relaxed">
            خروج اضطراری: دکمه‌های «برگشت» و «برنامه‌های اخیر» رو با هم نگه دار (با حرکت دست: از پایین صفحه بکش بالا و نگه
            دار). بقیهٔ دور آفرین عادی داره.
          </p>
        </div>
        <footer className="flex shrink-0 gap-2.5 border-line border-t px-4.5 pt-3 pb-4">
          <LockActions onClose={onClose} view={view} />
        </footer>
      </>
    )
  },
  (_, next) => !next.open,
)

function LockActions({ onClose, view: { on, settingOff, sessionId } }: Omit<FocusLockSheetProps, 'open'>) {
  async function lock() {
    await startFocusLock(sessionId)
    // Otherwise the sheet has to say what is missing.
    if (!useFocusLockStore.getState().settingOff) onClose()
  }

  function unlock() {
    onClose()
    void stopFocusLock()
    showToast('قفل برداشته شد', { id: 'focus-lock', description: 'بقیهٔ این دور آفرین عادی داره.' })
  }

  if (on)
    return (
      <>
        <Button variant="gold" size="lg" className="flex-1" onClick={onClose}>
          قفل بمونه
        </Button>
        <Button isFinal variant="secondary" size="lg" className="flex-1" onClick={unlock}>
          برداشتن قفل
        </Button>
      </>
    )
  if (settingOff)
    return (
      <Button variant="gold" size="lg" block icon={<Icon name="settings" size={19} />} onClick={openFocusLockSettings}>
        باز کردن تنظیمات
      </Button>
    )
  // It can be pressed while the lock is awaited too: the student may have declined the system's question.
  return (
    <Button variant="gold" size="lg" block icon={<Icon name="lock" size={19} />} onClick={lock}>
      قفل کن
    </Button>
  )
}

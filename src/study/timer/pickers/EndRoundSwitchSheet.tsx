/*
 * Asks for a yes before the running round is ended for other work. It does none of the ending
 * itself: confirming and cancelling both go to the caller, who also says when the work is under
 * way.
 */
import { Button } from '@/ui/controls/Button'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'

interface EndRoundSwitchSheetProps {
  open: boolean
  busy: boolean
  onConfirm: () => void
  onCancel: () => void
}

/** Asked before a round gives way to one on something else. */
export function EndRoundSwitchSheet({ open, busy, onConfirm, onCancel }: EndRoundSwitchSheetProps) {
  // Dismissing the drawer or using its header counts as cancelling. While busy, the confirm button
  // is disabled against a second tap, but cancelling stays possible.
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onCancel()} title="تغییر کار" layer={250} maxHeight="50%">
      <SheetHeader title="دور فعلی را تمام کنیم؟" onClose={onCancel} />
      <div className="flex flex-col gap-2 overflow-y-auto px-4.5 pb-5">
        <p className="pb-3 text-[13.5px] text-mut leading-relaxed">
          زمانی که تا اینجا خواندی ذخیره می‌شود؛ بعد کار تازه آماده می‌شود.
        </p>
        <Button size="lg" block isFinal disabled={busy} onClick={onConfirm}>
          {busy ? 'در حال آماده‌سازی…' : 'پایان دور و تغییر کار'}
        </Button>
        <Button variant="ghost" size="lg" block onClick={onCancel}>
          ادامهٔ همین دور
        </Button>
      </div>
    </StudyDrawer>
  )
}

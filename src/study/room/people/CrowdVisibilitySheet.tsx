import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { usePresenceSetting } from './usePresenceSetting'

/** Tells what the others see of the student, who may hide here. */
export function CrowdVisibilitySheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { isSaving, save } = usePresenceSetting()
  const hide = () => save(false, onClose)
  return (
    <StudyDrawer open={open} onOpenChange={isOpen => isOpen || onClose()} title="نمایش در جمع مطالعه">
      <div dir="rtl" className="flex flex-col gap-4 px-4.5 pt-2 pb-[max(20px,var(--study-safe-area-bottom))]">
        <div className="flex items-start gap-3">
          <span className="grid size-11 shrink-0 place-items-center rounded-vm-lg bg-brand-quiet text-brand-text">
            <Icon name="users" size={21} />
          </span>
          <p className="text-[13.5px] text-ink leading-[1.9]">
            میزت کنار بقیه‌ست و دقیقه‌هات تو جدول امروز حساب می‌شه؛ دیدن هم انگیزه می‌ده. فقط اسم کوچیک، آواتار و دقیقه‌هات
            دیده می‌شه، نه شماره یا فامیلیت.
          </p>
        </div>
        <Button size="lg" block onClick={onClose}>
          بمونم تو جمع
        </Button>
        <div className="flex flex-col items-center gap-1 text-center">
          <Button variant="ghost" size="sm" disabled={isSaving} onClick={hide}>
            {isSaving ? 'در حال ذخیره…' : 'پنهان شدن از جمع'}
          </Button>
          <p className="text-pretty text-[11.5px] text-faint leading-[1.8]">
            پنهان که باشی، تو جدول امروز رتبه نمی‌گیری و جایزهٔ نیمه‌شب هم بهت نمی‌رسه.
          </p>
        </div>
      </div>
    </StudyDrawer>
  )
}

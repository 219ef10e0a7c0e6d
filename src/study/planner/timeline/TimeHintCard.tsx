/*
 * Tells the student that the clock button beside a task gives it a time. The heading asks whether
 * she would like that for today, and on another day says that it is optional. It holds no state,
 * so the caller must stop rendering it after `onClose`.
 */
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'

export const TimeHintCard = ({ isToday, onClose }: { isToday: boolean; onClose: () => void }) => (
  <aside className="flex items-center gap-2.5 rounded-vm-lg border border-line-strong border-dashed py-1.5 ps-3 pe-1">
    <Icon name="clock" size={18} className="shrink-0 text-brand-text" />
    <p className="flex-1 text-[12px] text-mut leading-relaxed">
      <strong className="font-extrabold text-ink">
        {isToday ? 'دوست داری روزت ساعت‌دار باشه؟' : 'ساعت‌دار کردن اختیاریه.'}
      </strong>
      {' با دکمهٔ '}
      <Icon name="clock" size={13} className="inline" />
      {' کنار هر کار یه ساعت بهش بده.'}
    </p>
    <IconButton label="نشون نده" tone="plain" size={36} round className="text-faint" onClick={onClose}>
      <Icon name="x" size={15} />
    </IconButton>
  </aside>
)

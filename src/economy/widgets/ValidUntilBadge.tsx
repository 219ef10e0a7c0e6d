import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

export function ValidUntilBadge({ until, className }: { until: string; className?: string }) {
  return (
    <span
      className={mergeClassNames(
        'inline-flex items-center gap-2.5 rounded-vm-lg bg-brand-quiet py-2 ps-2.5 pe-4 text-start text-brand-text',
        className,
      )}
    >
      <span className="grid size-8 shrink-0 place-items-center rounded-full bg-brand-mark/15">
        <Icon name="cal" size={16} strokeWidth={2.2} />
      </span>
      <span>
        <b className="block font-extrabold text-[13px]">معتبر تا {until}</b>
        <span className="block text-[11.5px] text-mut">هدیه‌ها اول از همه خرج می‌شن</span>
      </span>
    </span>
  )
}

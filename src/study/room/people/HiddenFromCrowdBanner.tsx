import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { usePresenceSetting } from './usePresenceSetting'

/** Tells a hidden student what it costs them, and offers the way back. */
export function HiddenFromCrowdBanner() {
  const { isSaving, save } = usePresenceSetting()
  return (
    <section
      aria-label="نمایش در جمع مطالعه"
      className="flex items-center gap-3 rounded-vm-xl bg-gold-quiet p-3.5 inset-ring inset-ring-gold/35"
    >
      <Icon name="lock" size={19} className="shrink-0 text-gold-text" />
      <div className="min-w-0 flex-1">
        <p className="font-extrabold text-[13.5px] text-ink">تو جمع نیستی</p>
        <p className="text-[11.5px] text-mut leading-relaxed">کسی میزت رو نمی‌بینه و تو جدول امروز رتبه نمی‌گیری.</p>
      </div>
      <Button variant="gold" size="sm" pill disabled={isSaving} onClick={() => save(true, 'برگشتی به جمع مطالعه')}>
        برگرد به جمع
      </Button>
    </section>
  )
}

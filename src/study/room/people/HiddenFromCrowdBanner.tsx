import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { usePresenceSetting } from './usePresenceSetting'

const notes = {
  hidden: {
    title: 'تو جمع نیستی',
    line: 'کسی میزت رو نمی‌بینه و تو جدول امروز رتبه نمی‌گیری.',
    action: 'برگرد به جمع',
  },
  leaving: {
    title: 'هنوز تو جمعی',
    line: 'وصل که شدی، دیگه کسی میزت رو نمی‌بینه.',
    action: 'بمونم تو جمع',
  },
  returning: {
    title: 'هنوز برنگشتی به جمع',
    line: 'وصل که شدی، بقیه میزت رو می‌بینن.',
    action: null,
  },
}

interface HiddenFromCrowdBannerProps {
  /** What the student wants. */
  wanted: boolean
  /** Whether the others see the student's desk. */
  shown: boolean
}

/** Tells a hidden student what it costs them, and offers the way back. A change counts once the server has heard of it. */
export function HiddenFromCrowdBanner({ wanted, shown }: HiddenFromCrowdBannerProps) {
  const { isSaving, save } = usePresenceSetting()
  const current = wanted ? 'returning' : shown ? 'leaving' : 'hidden'
  // On a good line a change is sent before the note about it could be read.
  const { title, line, action } = notes[useLastShown(isSaving ? null : current) ?? current]
  return (
    <section
      aria-label="نمایش در جمع مطالعه"
      className="flex items-center gap-3 rounded-vm-xl bg-gold-quiet p-3.5 inset-ring inset-ring-gold/35"
    >
      <Icon name="lock" size={19} className="shrink-0 text-gold-text" />
      <div className="min-w-0 flex-1">
        <p className="font-extrabold text-[13.5px] text-ink">{title}</p>
        <p className="text-[11.5px] text-mut leading-relaxed">{line}</p>
      </div>
      {action && (
        <Button variant="gold" size="sm" pill disabled={isSaving} onClick={() => save(true)}>
          {action}
        </Button>
      )}
    </section>
  )
}

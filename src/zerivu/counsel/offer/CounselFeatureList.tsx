import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

const features: { icon: IconName; title: string; line: string }[] = [
  {
    icon: 'cal',
    title: 'برنامهٔ روزبه‌روز',
    line: 'از روی درس‌خوندن خودت می‌چینه و با یه لمس می‌ریزه تو «برنامه»',
  },
  {
    icon: 'target',
    title: 'با هدف خودت',
    line: 'امتحان نهایی، کنکور یا امتحان همین هفته؛ برنامه رو برای همون می‌چینه',
  },
  {
    icon: 'exam',
    title: 'آزمون آزمایشی‌ات',
    line: 'قلمچی، گاج، ماز…: بودجه و روزهای مونده رو می‌دونه و تا روز آزمون پخشش می‌کنه',
  },
  {
    icon: 'chart',
    title: 'تحلیل کارنامه',
    line: 'عکس کارنامه‌ات رو بفرست؛ می‌گه کدوم درس با کمترین کار بیشترین نمره رو می‌ده',
  },
]

/** What the counsellor does. */
export function CounselFeatureList() {
  const hasExams = useFeatureFlag('exam_prep')
  return (
    <ul className="flex flex-col gap-2.5">
      {features
        .filter(({ icon }) => hasExams || icon !== 'exam')
        .map(({ icon, title, line }) => (
          <li key={icon} className="flex items-start gap-2.5">
            <span className="grid size-7 shrink-0 place-items-center rounded-vm-sm bg-ember-quiet text-ember-text">
              <Icon name={icon} size={14} />
            </span>
            <span className="min-w-0">
              <b className="block font-extrabold text-[13px] text-ink">{title}</b>
              <span className="block text-[12px] text-mut leading-5">{line}</span>
            </span>
          </li>
        ))}
    </ul>
  )
}

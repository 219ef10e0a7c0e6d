import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import type { IconName } from '@/ui/icons/iconArt'

/** What the tutor goes by when it plans for an exam. */
export interface ExamPlanCriteria {
  pages: number
  /** Null for a sitting without a day. */
  daysLeft: number | null
  /** The subject with the most questions that is still to be read. */
  top: string | null
  /** The minutes that the student has studied per day lately. */
  daily: number | null
  /** The minutes per day that the budget takes. */
  needed: number
  target: number | null
  exams: number
}

interface CriterionItem {
  icon: IconName
  title: string
  line: string
  isWarning?: boolean
}

const heavyFactor = 1.5

export function criteriaItems({ pages, daysLeft, top, daily, needed, target, exams }: ExamPlanCriteria) {
  const items: (CriterionItem | false)[] = [
    {
      icon: 'book',
      title: 'صفحه‌های نخونده',
      line: `${toPersianDigits(pages)} صفحه مونده؛ صفحه‌هایی که خوندی یا تو برنامه‌ان دوباره نمیان.`,
    },
    {
      icon: 'cal',
      title: 'روزهای مونده',
      line:
        daysLeft === null
          ? 'تاریخ آزمون که اعلام بشه، روزها بر اساسش چیده می‌شن.'
          : `${toPersianDigits(daysLeft)} روز تا آزمون؛ روز قبلش فقط مرور و یه آزمون تمرینی.`,
    },
    {
      icon: 'target',
      title: 'سهم سؤال',
      line: `درس‌هایی که سؤال بیشتری دارن زودتر میان${top === null ? '' : `؛ الان ${top} جلوتره`}.`,
    },
    {
      icon: 'timer',
      title: 'وقت واقعی تو',
      line: daily
        ? `هفتهٔ پیش روزی حدود ${formatMinutesLong(daily)} خوندی؛ برنامه از همین شروع می‌شه و کم‌کم تا یه‌چهارم بیشتر.`
        : 'از وقتی که واقعاً می‌خونی شروع می‌کنه، نه یه برنامهٔ خیالی.',
    },
    Boolean(daily && needed > heavyFactor * daily) && {
      icon: 'timer',
      title: 'بودجه سنگینه',
      line: `این بودجه روزی حدود ${formatMinutesLong(needed)} می‌خواد؛ dazo درس‌های کم‌سؤال رو تستی و مروری می‌کنه و صادقانه می‌گه.`,
      isWarning: true,
    },
    {
      icon: 'chart',
      title: 'هدفت',
      line:
        target === null
          ? 'هنوز هدف نذاشتی؛ از «ویرایش» بذار تا برنامه دقیق‌تر بشه.'
          : `${toPersianDigits(target)}٪؛ هرچی بالاتر، سهم تست و مرور بیشتر.`,
    },
    exams > 1 && {
      icon: 'layers',
      title: `${toPersianDigits(exams)} آزمون با هم`,
      line: 'آزمون نزدیک‌تر اول؛ صفحه‌های مشترک یه بار و برای آزمون زودتر.',
    },
    {
      icon: 'shuffle',
      title: 'ترکیب هر روز',
      line: 'دو سه درس قاطی، سخت‌ترین اول وقت، بعد هر تیکه تستِ همون تیکه.',
    },
  ]
  return items.filter(item => item !== false)
}

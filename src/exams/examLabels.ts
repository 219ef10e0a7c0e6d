/*
 * Holds the wording, icons and colours with which exams are shown, and turns sittings and sections
 * into short labels. The constants are plain lookup tables, keyed by the values in the exam
 * records. The label functions read only their arguments, and they test the special cases first,
 * so the order of their checks matters.
 */
import { spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { IconName } from '@/ui/icons/iconArt'
import type { CustomExam, ExamSection, ExamSitting, MyExam } from './data/examRecords'
import { isCustomExam, isExamOver } from './followedExams'

export const defaultExamColor = '#ff8a3d'

export const examKinds = [
  { key: 'school', label: 'مدرسه' },
  { key: 'final', label: 'نهایی' },
  { key: 'konkur', label: 'کنکور' },
  { key: 'other', label: 'دیگه' },
] as const

/**
 * The `Record` type makes the compiler ask for a style when a kind is added to the records.
 */
export const examKindStyles: Record<CustomExam['kind'], { icon: IconName; color: string }> = {
  school: { icon: 'exam', color: '#4f8cff' },
  final: { icon: 'cap', color: '#9b6bff' },
  konkur: { icon: 'target', color: '#ff8a3d' },
  other: { icon: 'pen', color: '#2bb3a3' },
}

export const examFormats = [
  { key: 'descriptive', label: 'تشریحی' },
  { key: 'test', label: 'تستی' },
  { key: 'mixed', label: 'هر دو' },
] as const

export const examPaceLabels = {
  ahead: { label: 'جلویی', chip: 'bg-brand-quiet text-brand-text', tone: 'brand' },
  on_time: { label: 'به‌موقعی', chip: 'bg-info/14 text-info', tone: 'info' },
  behind: { label: 'عقبی', chip: 'bg-ember/14 text-ember-text', tone: 'ember' },
} as const

export function examDaysLeftLabel({ days_left, day_note }: Pick<ExamSitting, 'days_left' | 'day_note'>) {
  // A missing count has to be caught first: null is neither below 0 nor equal to 0 or 1, so it
  // would end up as text in the last label.
  if (days_left === null) return day_note ?? 'تاریخش هنوز اعلام نشده'
  if (days_left < 0) return 'برگزار شد'
  if (days_left === 0) return 'امروز'
  return days_left === 1 ? 'فردا' : `${toPersianDigits(days_left)} روز مونده`
}

/** For an exam with no sitting ahead. An organiser will announce another one, the student won't. */
export const noSittingLabel = (exam: MyExam, unannounced = 'آزمون بعدی هنوز اعلام نشده') =>
  isCustomExam(exam) && isExamOver(exam) ? 'برگزار شد' : unannounced

export function examSectionScopeLabel({ whole_book, ranges }: Pick<ExamSection, 'whole_book' | 'ranges'>) {
  if (whole_book) return 'کل کتاب'
  // The ranges are joined before the digits are converted, so one call covers them all. Without
  // ranges the label is empty rather than a lone «ص».
  const pages = ranges.map(({ from, to }) => spanText(from, to))
  return pages.length ? toPersianDigits(`ص ${pages.join('، ')}`) : ''
}

export const savingText = 'دارم ذخیره می‌کنم…'
export const examCallFailed = 'نشد؛ اینترنت رو چک کن و دوباره بزن.'

/** For an own exam of which the student doesn't know yet what it covers. */
export const pagesLaterText =
  'اشکالی نداره؛ روز امتحان و شمارش معکوس ثبت می‌شه. هر وقت معلمت گفت، از «ویرایش» صفحه‌ها یا فصل‌ها رو اضافه کن.'

import type { Account } from '../core/state'
import { type Fits, fitsStudent, subjects, upperGrades } from './subjects'

// What the tutor wants to know of a student, and the answers it offers.

export interface Dimension {
  id: string
  group: 'goal' | 'time' | 'subjects' | 'plan'
  title: string
  question: string
  why: string
  /** An answer without `fits` is for everybody. */
  options: readonly { id: string; label: string; fits?: Fits }[]
  /** The most options that may be picked. */
  most: number
  /** What the tutor does with the answer. */
  effect: string
}

export const groupTitles = { goal: 'هدفت', time: 'وقتت', subjects: 'درس‌هات', plan: 'شکل برنامه' }

export const dimensions: readonly Dimension[] = [
  {
    id: 'goal.focus',
    group: 'goal',
    title: 'هدف اصلی',
    question: 'از درس خوندن امسالت بیشتر چی می‌خوای؟',
    why: 'تا بدونم تست مهم‌تره یا تشریحی.',
    most: 1,
    options: [
      { id: 'konkur', label: 'آمادگی کنکور', fits: upperGrades },
      { id: 'finals', label: 'نمرهٔ امتحان نهایی' },
      { id: 'understand', label: 'فهمیدن عمیق درس‌ها' },
      { id: 'catch_up', label: 'جبران عقب‌موندگی' },
    ],
    effect: 'مثال‌ها و سؤال‌هام رو با همین هدف انتخاب می‌کنم.',
  },
  {
    id: 'goal.deadline',
    group: 'goal',
    title: 'مهلت هدف',
    question: 'تا کی می‌خوای به این هدف برسی؟',
    why: 'سرعت برنامه به همین بستگی داره.',
    most: 1,
    options: [
      { id: 'month', label: 'همین یک ماه' },
      { id: 'term', label: 'تا آخر این ترم' },
      { id: 'year', label: 'تا آخر سال' },
    ],
    effect: 'برنامه‌هات رو با همین مهلت می‌چینم.',
  },
  {
    id: 'habit.daily_hours',
    group: 'time',
    title: 'ساعت مطالعه',
    question: 'روزی چند ساعت واقعاً می‌تونی بخونی؟',
    why: 'برنامه‌ای که جا نشه، به درد نمی‌خوره.',
    most: 1,
    options: [
      { id: 'h1', label: 'حدود ۱ ساعت' },
      { id: 'h2', label: 'حدود ۲ ساعت' },
      { id: 'h4', label: '۳ تا ۴ ساعت' },
      { id: 'h6', label: '۵ ساعت یا بیشتر' },
    ],
    effect: 'بیشتر از این ساعت برات برنامه نمی‌چینم.',
  },
  {
    id: 'habit.study_days',
    group: 'time',
    title: 'روزهای مطالعه',
    question: 'کدوم روزها درس می‌خونی؟',
    why: 'روزهای دیگه رو برات خالی می‌ذارم.',
    most: 7,
    options: [
      { id: 'sat', label: 'شنبه' },
      { id: 'sun', label: 'یکشنبه' },
      { id: 'mon', label: 'دوشنبه' },
      { id: 'tue', label: 'سه‌شنبه' },
      { id: 'wed', label: 'چهارشنبه' },
      { id: 'thu', label: 'پنجشنبه' },
      { id: 'fri', label: 'جمعه' },
    ],
    effect: 'فقط همین روزها برات کار می‌ذارم.',
  },
  {
    id: 'habit.free_time',
    group: 'time',
    title: 'وقت آزاد',
    question: 'کدوم وقت روز آزادتری؟',
    why: 'درس سخت رو می‌ذارم همون‌جا.',
    most: 2,
    options: [
      { id: 'morning', label: 'صبح زود' },
      { id: 'noon', label: 'ظهر' },
      { id: 'evening', label: 'عصر' },
      { id: 'night', label: 'شب' },
    ],
    effect: 'درس‌های سخت رو می‌ذارم برای همین وقت.',
  },
  {
    id: 'subject.weak',
    group: 'subjects',
    title: 'درس‌های سخت',
    question: 'کدوم درس‌ها برات سخت‌ترن؟',
    why: 'این‌ها رو آروم‌تر توضیح می‌دم.',
    most: 3,
    options: subjects,
    effect: 'این درس‌ها رو آروم‌تر و با مثال بیشتر می‌گم.',
  },
  {
    id: 'subject.strong',
    group: 'subjects',
    title: 'درس‌های قوی',
    question: 'تو کدوم درس‌ها قوی‌تری؟',
    why: 'با همین‌ها برات مثال می‌زنم.',
    most: 3,
    options: subjects,
    effect: 'تو این درس‌ها یه‌راست می‌رم سراغ سؤال سخت.',
  },
  {
    id: 'habit.focus_span',
    group: 'plan',
    title: 'طول هر نشست',
    question: 'چند دقیقه پشت‌سرهم می‌تونی تمرکز کنی؟',
    why: 'اندازهٔ هر کار برنامه همینه.',
    most: 1,
    options: [
      { id: 'm25', label: '۲۵ دقیقه' },
      { id: 'm50', label: '۵۰ دقیقه' },
      { id: 'm90', label: '۹۰ دقیقه' },
    ],
    effect: 'هر کار برنامه‌ت رو به همین اندازه می‌چینم.',
  },
  {
    id: 'habit.plan_style',
    group: 'plan',
    title: 'شکل برنامه',
    question: 'برنامه‌ت چه شکلی باشه؟',
    why: 'بعضی‌ها ساعت می‌خوان، بعضی‌ها فقط فهرست.',
    most: 1,
    options: [
      { id: 'hourly', label: 'ساعت به ساعت' },
      { id: 'list', label: 'فهرست کارهای روز' },
      { id: 'free', label: 'آزاد، فقط هدف هفته' },
    ],
    effect: 'برنامهٔ بعدی رو همین شکلی می‌بینی.',
  },
  {
    id: 'habit.start_hour',
    group: 'plan',
    title: 'ساعت شروع',
    question: 'معمولاً از چه ساعتی شروع می‌کنی؟',
    why: 'کارهای روز از همین ساعت چیده می‌شن.',
    most: 1,
    options: [
      { id: '7', label: '۷ صبح' },
      { id: '9', label: '۹ صبح' },
      { id: '15', label: '۳ عصر' },
      { id: '17', label: '۵ عصر' },
      { id: '20', label: '۸ شب' },
    ],
    effect: 'کار اول روزت از همین ساعت شروع می‌شه.',
  },
]

export const findDimension = (id: string) => dimensions.find(dimension => dimension.id === id)

/** Returns the answers that fit the student's grade and major. */
export const optionsFor = (student: Account, { options }: Dimension) =>
  options.filter(option => fitsStudent(student, option)).map(({ id, label }) => ({ id, label }))

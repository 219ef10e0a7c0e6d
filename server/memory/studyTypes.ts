import type { StudyType } from '@/zerivu/memory/data/memoryRecords'

/** The options that speak for a type, written as dimension and option. */
type Signs = readonly `${string}=${string}`[]

export const studyTypes: readonly (StudyType & { signs: Signs })[] = [
  {
    id: 'sprinter',
    name: 'دوندهٔ سرعت',
    tagline: 'کوتاه می‌خونی، ولی با تمام انرژی',
    icon: 'bolt',
    tone: 'ember',
    superpower: 'زود راه می‌افتی و یه نشست کوتاهت اندازهٔ دو ساعت دیگرانه.',
    watch: 'زود خسته می‌شی؛ استراحت بین نشست‌ها رو جدی بگیر.',
    zerivu: ['جواب‌ها رو کوتاه و مرحله‌ای می‌گم', 'برنامه‌ت رو با نشست‌های ۲۵ دقیقه‌ای می‌چینم'],
    signs: ['habit.focus_span=m25', 'habit.daily_hours=h1', 'habit.plan_style=list', 'goal.deadline=month'],
  },
  {
    id: 'architect',
    name: 'معمار برنامه',
    tagline: 'اول نقشه، بعد درس',
    icon: 'cal',
    tone: 'info',
    superpower: 'می‌دونی هر روز قراره چی بخونی و کمتر چیزی جا می‌مونه.',
    watch: 'اگه یه روز برنامه به هم خورد، از همون‌جا ادامه بده؛ از اول نچین.',
    zerivu: ['کارها رو با ساعت بهت می‌دم', 'آخر هفته با هم می‌بینیم چی جا مونده'],
    signs: ['habit.plan_style=hourly', 'habit.focus_span=m50', 'goal.focus=finals', 'goal.deadline=term'],
  },
  {
    id: 'marathon',
    name: 'دوندهٔ ماراتن',
    tagline: 'آروم و پیوسته، تا تهش',
    icon: 'target',
    tone: 'gold',
    superpower: 'طولانی و عمیق می‌خونی و وسط راه ول نمی‌کنی.',
    watch: 'زیاد خوندن همیشه بهتر خوندن نیست؛ آخر هر نشست یه سؤال حل کن.',
    zerivu: ['بعد از هر فصل ازت تست می‌گیرم', 'مرورها رو خودم تو برنامه‌ت می‌ذارم'],
    signs: [
      'habit.daily_hours=h6',
      'habit.daily_hours=h4',
      'habit.focus_span=m90',
      'goal.focus=konkur',
      'goal.deadline=year',
    ],
  },
  {
    id: 'explorer',
    name: 'کنجکاو',
    tagline: 'تا نفهمی چرا، ول نمی‌کنی',
    icon: 'bulb',
    tone: 'violet',
    superpower: 'چیزی رو که فهمیدی، دیگه یادت نمی‌ره.',
    watch: 'ممکنه تو یه مبحث گیر کنی؛ برای هر درس یه سقف زمانی بذار.',
    zerivu: ['اول می‌گم چرا، بعد فرمول رو', 'مثال‌هام رو از زندگی روزمره می‌زنم'],
    signs: ['goal.focus=understand', 'goal.focus=catch_up', 'habit.plan_style=free', 'habit.daily_hours=h2'],
  },
]

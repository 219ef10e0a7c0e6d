import type { IconName } from '@/ui/icons/iconArt'

/** A small task that teaches the student one feature of the app. */
export interface LearnLesson {
  id: string
  icon: IconName
  title: string
  body: string
  /** The label of the button that opens the place where the lesson is done. */
  cta: string
  /** The day on which the lesson was added. */
  since: string
  /** A prerequisite, and the toast that is shown while it isn't met. */
  needs?: { id: string; note: string }
  /** The reward rule under which the lesson earns afarin. */
  rewardRule?: string
}

/** The lessons of the learning path, in their order. */
export const learnLessons: LearnLesson[] = [
  {
    id: 'guide',
    icon: 'help',
    title: 'یه راهنما ببین',
    body: 'یکی از راهنماهای ولمور رو تا آخر ببین؛ هر کدوم که تموم بشه، آفرین هدیه می‌گیری.',
    cta: 'راهنماها رو ببین',
    since: '2026-11-19',
  },
  {
    id: 'ask',
    icon: 'chat',
    title: 'از dazo بپرس',
    body: 'هر سؤال درسی داری بپرس؛ از کتاب خودت جواب می‌ده و صفحه‌ش رو هم نشون می‌ده.',
    cta: 'یه سؤال بپرس',
    since: '2026-10-14',
  },
  {
    id: 'clip',
    icon: 'crop',
    title: 'از کتاب برش بزن و بپرس',
    body: 'تو کتاب «برش» رو بزن، دور یه سؤال یا شکل بکش و بزن «از dazo بپرس».',
    cta: 'باز کردن کتاب',
    since: '2026-10-14',
    needs: { id: 'book', note: 'اول یه کتاب بردار، بعد از صفحه‌ش برش بزن و بپرس.' },
  },
  {
    id: 'quiz',
    icon: 'quiz',
    title: 'ازت آزمونک بگیره',
    body: 'بگو «ازم آزمونک بگیر»؛ همونجا جواب می‌دی و هر جواب درست آفرین داره.',
    cta: 'آزمونک بگیر',
    since: '2026-10-14',
    rewardRule: 'quiz_correct',
  },
  {
    id: 'focus',
    icon: 'timer',
    title: 'یه دور تمرکز',
    body: 'تایمر رو روشن کن؛ دقیقه‌هات تو جدول اتاق مطالعه حساب می‌شه و بقیه کنارت می‌خونن.',
    cta: 'شروع تمرکز',
    since: '2026-10-14',
    rewardRule: 'focus_full',
  },
]

import type { Announcement } from '@/notices/news/announcement'
import type { Reminder } from '@/notices/reminders'

/** Fires 22 hours after the student's last visit, but never at night. */
export const studyReminder: Reminder = {
  id: 'come-back',
  title: 'امروز هم یه دور کوتاه؟',
  body: 'بیست دقیقه تمرکز هم شعله‌ت رو روشن نگه می‌داره.',
  url: '/#/study',
  after_hours: 22,
  quiet: [22, 8],
}

export const newBooks = (starts_at: string): Announcement => ({
  id: 1,
  key: 'news:books-1',
  kind: 'book',
  title: 'دو کتاب تازه توی کتابخونه',
  body: 'علوم و ریاضی هفتم هم رسیدن؛ یه نگاه بنداز.',
  media: 'book',
  icon: 'sparkle',
  books: ['sci-7', 'math-7'],
  action: { kind: 'app', label: 'دیدن کتابخونه', target: '#/library' },
  dismiss_label: 'باشه',
  repeat: 'once',
  starts_at,
})

import { type CostQuotes, defaultCosts } from '@/economy/economyRecords'

/** "fast" gives a short answer, "deep" a full one with the book's figures. */
export type AnswerSpeed = 'fast' | 'deep'

/** In a lesson the tutor answers from the book. As a counsellor it plans, and needs no book. */
export type TutorMode = 'lesson' | 'counsel'

/** What the tutor charges, in velmor, as long as the wallet's own prices are not there. */
export const tutorDefaultCosts: CostQuotes = { ...defaultCosts, quiz_by_count: { 5: 15, 10: 25 } }

/** Questions that begin a conversation with the counsellor. The first one is the main button of its welcome. */
export const counselStarters = [
  {
    id: 'plan',
    label: 'برنامهٔ این هفته',
    hint: 'روز به روز',
    icon: 'cal',
    text: 'برنامهٔ این هفته‌ام رو با توجه به وضعیتم بچین.',
  },
  {
    id: 'today',
    label: 'امروز چی بخونم؟',
    hint: 'از کجا شروع کنم',
    icon: 'target',
    text: 'امروز چی بخونم و از کجا شروع کنم؟',
  },
  {
    id: 'report',
    label: 'تحلیل کارنامه',
    hint: 'عکسش رو بفرست',
    icon: 'chart',
    text: 'کارنامهٔ آزمونم رو می‌خوام تحلیل کنی. عکسش رو می‌فرستم.',
  },
  {
    id: 'stress',
    label: 'استرس دارم',
    hint: 'یه کم حرف بزنیم',
    icon: 'heart',
    text: 'استرس دارم و نمی‌تونم تمرکز کنم.',
  },
] as const

/** Plans for longer than a week. */
export const counselHorizons = [
  { id: 'h2w', label: 'دو هفته', text: 'برای دو هفتهٔ آینده‌ام روز به روز برنامه بچین؛ هر دو هفته دقیق.' },
  { id: 'h1m', label: 'یک ماه', text: 'برای یک ماه آینده‌ام برنامه بچین؛ دو هفتهٔ اول روز به روز و بقیه هفته به هفته.' },
  {
    id: 'h1y',
    label: 'تا آخر سال',
    text: 'برای امسال تا آخر سال تحصیلی یه نقشهٔ راه بچین؛ ماه به ماه، و دو هفتهٔ اول رو روز به روز.',
  },
] as const

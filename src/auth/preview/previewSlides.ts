interface PreviewBook {
  name: string
  cover: string
}

interface SlideBase {
  id: string
  label: string
  /** What the student writes. */
  ask: string
}

export type PreviewSlide = SlideBase &
  (
    | { kind: 'answer'; book: PreviewBook; page: number; answer: string }
    | {
        kind: 'quiz'
        book: PreviewBook
        chapter: string
        question: string
        options: string[]
        /** Index of the right option. */
        correct: number
        /** In afarin. */
        reward: number
      }
    | { kind: 'podcast'; book: PreviewBook; chapter: string; title: string; minutes: number; hosts: string[] }
    | { kind: 'photo'; sheet: string; answer: string }
  )

const cover = (id: string) => `/images/preview/cover-${id}.webp`

/** What the tutor does, told by four short conversations. */
export const previewSlides: PreviewSlide[] = [
  {
    kind: 'answer',
    id: 'answer',
    label: 'جواب از کتاب',
    book: { name: 'شیمی دهم', cover: cover('chem-10') },
    page: 5,
    ask: 'چرا ایزوتوپ‌های منیزیم خواص شیمیایی یکسانی دارن ولی جرمشون فرق داره؟',
    answer:
      'چون رفتار شیمیایی هر اتم رو عدد اتمیش (Z) تعیین می‌کنه، نه جرمش. ایزوتوپ‌ها Z یکسان دارن و فقط تعداد نوترون‌هاشون فرق داره.',
  },
  {
    kind: 'quiz',
    id: 'quiz',
    label: 'آزمونک',
    book: { name: 'زیست یازدهم', cover: cover('bio-11') },
    chapter: 'فصل ۱، تنظیم عصبی',
    ask: 'از فصل ۱ یه آزمونک ۵ سؤالی بساز',
    question: 'ما چند جفت عصب نخاعی داریم؟',
    options: ['۱۲ جفت', '۲۱ جفت', '۳۱ جفت', '۴۳ جفت'],
    correct: 2,
    reward: 20,
  },
  {
    kind: 'podcast',
    id: 'podcast',
    label: 'پادکست',
    book: { name: 'زیست دهم', cover: cover('bio-10') },
    chapter: 'فصل ۲، گوارش و جذب مواد',
    ask: 'از فصل گوارش یه پادکست بساز',
    title: 'گوارش و جذب مواد، خیلی ساده',
    minutes: 5,
    hosts: ['/images/preview/host-professor.webp', '/images/preview/host-storyteller.webp'],
  },
  {
    kind: 'photo',
    id: 'photo',
    label: 'عکس سؤال',
    ask: 'این سؤال رو برام حل کن',
    sheet: 'عنصری با عدد اتمی ۱۱ در کدام دوره و گروه جدول تناوبی قرار دارد؟',
    answer: '۱۱ الکترون یعنی سه لایه و فقط یه الکترون توی لایهٔ آخر؛ پس دورهٔ ۳ و گروه ۱. همون سدیمه، یه فلز قلیایی.',
  },
]

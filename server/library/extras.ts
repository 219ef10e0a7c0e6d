import type { ResourceFormat } from '@/library/data/libraryRecords'

/** A file beside the volumes of a book. */
export interface Extra {
  id: string
  /** The book, by its slug. */
  book: string
  file: string
  title: string
  description?: string
  format: ResourceFormat
  content_type: string
  role: 'supplement' | 'question_set' | 'teacher_guide'
  category?: 'notes' | 'questions' | 'videos'
  /** The text of the volume that the chapter is in; without it, the book's own. */
  volume?: string
  /** The chapter, and the lesson in it, counted from 1. */
  chapter?: number
  lesson?: number
  /** For a handout. */
  price?: number
}

export const categories = [
  { id: 'notes', slug: 'notes', label: 'جزوه و خلاصه', icon: 'doc', tone: 'ember', sort_order: 1 },
  { id: 'questions', slug: 'questions', label: 'سؤال و تمرین', icon: 'exam', tone: 'violet', sort_order: 2 },
  { id: 'videos', slug: 'videos', label: 'ویدیو، صدا و تصویر', icon: 'video', tone: 'info', sort_order: 3 },
]

export const roles = {
  primary: { kind: 'textbook', kind_label: 'کتاب درسی', role_label: 'کتاب' },
  supplement: { kind: 'supplement', kind_label: 'جزوه', role_label: 'کمک‌درسی' },
  question_set: { kind: 'question_set', kind_label: 'مجموعه سؤال', role_label: 'سؤال' },
  teacher_guide: { kind: 'teacher_guide', kind_label: 'راهنمای معلم', role_label: 'راهنما' },
}

const handout = (book: string, volume: string, chapter: number, title: string, price: number): Extra => ({
  id: `${volume}-handout-${chapter}`,
  book,
  volume,
  file: `${volume}-handout-${chapter}.html`,
  title,
  description: 'متن کوتاه، سؤال با جواب فوری و کارت مرور.',
  format: 'html',
  content_type: 'text/html; charset=utf-8',
  role: 'supplement',
  category: 'notes',
  chapter,
  price,
})

export const extras: Extra[] = [
  handout('bio-11', 'bio-11', 1, 'زبان یاخته‌ها در یک نشست', 30),
  handout('bio-11', 'bio-11', 2, 'حس‌ها در یک نشست', 0),
  handout('bio-11', 'bio-11', 5, 'ایمنی در یک نشست', 45),
  handout('phys-11', 'phys-11-1', 1, 'بار الکتریکی در یک نشست', 30),
  handout('phys-11', 'phys-11-2', 1, 'مغناطیس در یک نشست', 45),
  {
    id: 'bio-11-summary',
    book: 'bio-11',
    file: 'bio-11-summary.pdf',
    title: 'خلاصهٔ همهٔ فصل‌ها',
    format: 'pdf',
    content_type: 'application/pdf',
    role: 'supplement',
    category: 'notes',
  },
  {
    id: 'bio-11-exam',
    book: 'bio-11',
    file: 'bio-11-exam.pdf',
    title: 'آزمون جامع با پاسخ',
    format: 'pdf',
    content_type: 'application/pdf',
    role: 'question_set',
    category: 'questions',
  },
  {
    id: 'bio-11-impulse',
    book: 'bio-11',
    file: 'bio-11-impulse.mp4',
    title: 'سفر یک پیام عصبی',
    format: 'video',
    content_type: 'video/mp4',
    role: 'supplement',
    category: 'videos',
    chapter: 1,
    lesson: 1,
  },
  {
    id: 'bio-11-tones',
    book: 'bio-11',
    file: 'bio-11-tones.wav',
    title: 'از بم تا زیر: گوش تو تا کجا می‌شنود؟',
    format: 'audio',
    content_type: 'audio/wav',
    role: 'supplement',
    category: 'videos',
    chapter: 2,
    lesson: 2,
  },
  {
    id: 'bio-11-eye',
    book: 'bio-11',
    file: 'bio-11-eye.webp',
    title: 'نقشهٔ چشم',
    format: 'image',
    content_type: 'image/webp',
    role: 'supplement',
    category: 'videos',
    chapter: 2,
    lesson: 1,
  },
  {
    id: 'bio-11-sleep',
    book: 'bio-11',
    file: 'bio-11-sleep.csv',
    title: 'برگهٔ دفتر خواب',
    format: 'file',
    content_type: 'text/csv; charset=utf-8',
    role: 'supplement',
    category: 'notes',
    chapter: 4,
    lesson: 3,
  },
  {
    id: 'sky-9-guide',
    book: 'sky-9',
    file: 'sky-9-guide.pdf',
    title: 'راهنمای معلم آسمان شب',
    format: 'pdf',
    content_type: 'application/pdf',
    role: 'teacher_guide',
  },
]

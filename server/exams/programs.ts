import type { ExamChoice } from '@/exams/data/examRecords'

/** A line of a programme's budget. Its n-th sitting covers the n-th chapter of the book. */
export interface SampleSection {
  subject: string
  /** Absent for a book that the library doesn't have. */
  book?: string
  questions?: number
  /** The length of a budget without a book. */
  pages?: number
  text?: string
  required?: false
  /** The section counts only for students who picked this option. */
  option?: string
}

export interface SampleSitting {
  /** Counted from the first day. Null while the day is not announced. */
  inDays: number | null
  /** How many days the sitting spans. */
  days?: number
  note?: string
}

export interface SampleProgram {
  id: string
  provider: string
  /** The school year takes the place of {year}. */
  title: string
  color: string
  grades: number[]
  majors?: string[]
  eligibility?: string
  choices?: ExamChoice[]
  sittings: SampleSitting[]
  sections: SampleSection[]
  minutes: number
}

const biology = { subject: 'زیست', book: 'bio-11', questions: 30 }
const physics = { subject: 'فیزیک', book: 'phys-11', questions: 25 }
const chemistry = { subject: 'شیمی', book: 'chem-11', questions: 20 }
const maths = { subject: 'ریاضی', book: 'math-11', questions: 20 }

export const samplePrograms: SampleProgram[] = [
  {
    id: 'sepidar-11',
    provider: 'سپیدار',
    title: 'برنامهٔ آزمون‌های پیشروی سپیدار {year} — همراه با تحلیل هر مرحله (یازدهم تجربی)',
    color: '#4f8cff',
    grades: [11],
    majors: ['tajrobi'],
    choices: [
      { key: 'hour', label: 'نوبت آزمون', rule: 'one', options: ['صبح', 'عصر'] },
      { key: 'base', label: 'درس‌های اصلی', rule: 'all', options: ['زیست', 'فیزیک', 'شیمی', 'ریاضی'] },
    ],
    sittings: [{ inDays: -9 }, { inDays: 5 }, { inDays: 19 }, { inDays: 33 }],
    sections: [biology, physics, chemistry, maths],
    minutes: 120,
  },
  {
    id: 'sepidar-jam-11',
    provider: 'سپیدار',
    title: 'آزمون‌های جامع سپیدار {year}؛ ویژه یازدهم',
    color: '#4f8cff',
    grades: [11],
    eligibility: 'فقط برای کسانی که در دست‌کم دو مرحله از آزمون‌های پیشروی شرکت کرده‌اند.',
    sittings: [
      { inDays: 24, days: 2 },
      { inDays: null, note: 'نیمهٔ دوم بهار' },
    ],
    sections: [biology, physics, chemistry, maths],
    minutes: 180,
  },
  {
    id: 'sepidar-12',
    provider: 'سپیدار',
    title: 'برنامهٔ آزمون‌های پیشروی سپیدار {year} (دوازدهم ریاضی)',
    color: '#4f8cff',
    grades: [12],
    majors: ['riazi'],
    sittings: [{ inDays: 6 }, { inDays: 20 }],
    sections: [{ subject: 'حسابان', book: 'math-12', questions: 35 }],
    minutes: 100,
  },
  {
    id: 'rahnavard-11',
    provider: 'رهنورد',
    title: 'سنجش ماهانهٔ رهنورد در سال {year} (یازدهم)',
    color: '#e0559b',
    grades: [11],
    choices: [
      {
        key: 'more',
        label: 'درس‌های انتخابی',
        rule: 'some',
        options: ['زمین‌شناسی', 'زبان انگلیسی'],
      },
    ],
    sittings: [{ inDays: 12 }, { inDays: 40 }],
    sections: [
      { ...biology, questions: 25 },
      { ...maths, questions: 15 },
      { subject: 'زمین‌شناسی', pages: 16, questions: 10, text: 'فصل اول و دوم', option: 'زمین‌شناسی' },
      {
        subject: 'زبان انگلیسی',
        pages: 18,
        questions: 15,
        text: 'درس اول و دوم، واژه‌ها و متن',
        option: 'زبان انگلیسی',
      },
    ],
    minutes: 75,
  },
  {
    id: 'niloobarg-jomeh',
    provider: 'نیلوبرگ',
    title: 'آزمون‌های هفتگی نیلوبرگ {year}',
    color: '#2bb3a3',
    grades: [10, 11],
    sittings: [{ inDays: 3 }, { inDays: 10 }, { inDays: 17 }],
    sections: [
      chemistry,
      { subject: 'فارسی', pages: 24, questions: 15, text: 'ستایش تا پایان درس سوم' },
      { subject: 'هوش و استعداد', questions: 10, text: 'بدون منبع؛ الگوها و استدلال', required: false },
    ],
    minutes: 60,
  },
  {
    id: 'kavan-tabestan',
    provider: 'کاوان',
    title: 'آزمون‌های پایان نیمسال کاوان',
    color: '#f2a03d',
    grades: [11, 12],
    sittings: [{ inDays: 0 }, { inDays: 15, days: 3 }],
    sections: [physics, maths],
    minutes: 90,
  },
  {
    id: 'kavan-12',
    provider: 'کاوان',
    title: 'شبیه‌ساز کنکور کاوان {year} (دوازدهم)',
    color: '#f2a03d',
    grades: [12],
    sittings: [{ inDays: null }],
    sections: [{ subject: 'ریاضی', book: 'math-12', questions: 30 }],
    minutes: 150,
  },
]

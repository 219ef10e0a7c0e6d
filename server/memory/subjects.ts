import type { Account } from '../core/state'
import { grades, majorIdOf } from '../onboarding/catalog'

/** Says who a subject or a goal is for. */
export type Fits = (grade: number, majorId: number | null) => boolean

interface Subject {
  id: string
  label: string
  /** Found in the names of its books. */
  words: RegExp
  fits: Fits
}

const humanities = ['ensani', 'maaref'].map(majorIdOf)

const everybody: Fits = () => true
const lowerGrades: Fits = grade => grade < 10
export const upperGrades: Fits = grade => grade >= 10
const inHumanities: Fits = (grade, major) => upperGrades(grade, major) && humanities.includes(major ?? 0)
const inSciences: Fits = (grade, major) => upperGrades(grade, major) && !humanities.includes(major ?? 0)
const sinceSeventh: Fits = grade => grade >= 7

export const subjects: readonly Subject[] = [
  { id: 'maths', label: 'ریاضی', words: /ریاضی|هندسه|حسابان|آمار/, fits: everybody },
  { id: 'science', label: 'علوم', words: /علوم/, fits: lowerGrades },
  { id: 'physics', label: 'فیزیک', words: /فیزیک/, fits: inSciences },
  { id: 'chemistry', label: 'شیمی', words: /شیمی/, fits: inSciences },
  {
    id: 'biology',
    label: 'زیست‌شناسی',
    words: /زیست/,
    fits: (grade, major) => inSciences(grade, major) && major !== majorIdOf('riazi'),
  },
  { id: 'persian', label: 'فارسی', words: /فارسی|ادبیات/, fits: everybody },
  { id: 'literature', label: 'علوم و فنون ادبی', words: /فنون ادبی/, fits: inHumanities },
  { id: 'arabic', label: 'عربی', words: /عربی/, fits: sinceSeventh },
  { id: 'religion', label: 'دین و زندگی', words: /دین/, fits: upperGrades },
  { id: 'koran', label: 'دینی و قرآن', words: /دینی|قرآن|(هدیه|پیام)‌های آسمان/, fits: lowerGrades },
  { id: 'society', label: 'مطالعات اجتماعی', words: /اجتماعی/, fits: lowerGrades },
  { id: 'english', label: 'زبان انگلیسی', words: /زبان/, fits: sinceSeventh },
  { id: 'history', label: 'تاریخ', words: /تاریخ/, fits: inHumanities },
  { id: 'geography', label: 'جغرافیا', words: /جغرافی/, fits: inHumanities },
  { id: 'philosophy', label: 'فلسفه و منطق', words: /فلسفه|منطق/, fits: inHumanities },
  { id: 'sociology', label: 'جامعه‌شناسی', words: /جامعه/, fits: inHumanities },
  { id: 'psychology', label: 'روان‌شناسی', words: /روان/, fits: inHumanities },
  { id: 'economics', label: 'اقتصاد', words: /اقتصاد/, fits: inHumanities },
]

/** Whoever has left school prepares for the same as the last grade. */
export function fitsStudent({ profile }: Account, { fits = everybody }: { fits?: Fits }) {
  const grade = grades.find(({ id }) => id === profile.grade_id)?.number ?? 12
  return fits(grade, profile.major_id)
}

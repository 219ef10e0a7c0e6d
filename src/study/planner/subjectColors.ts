import type { CSSProperties } from 'react'
import { isHexColor } from '@/ui/theme/colors'
import { savePreferences } from '../data/store/studyActions'
import { useStudyStore } from '../data/store/studyStore'

// A task has no subject field. Its subject is recognised from its title or book, so that all work on one subject has
// the same colour everywhere.

interface Subject {
  key: string
  label: string
  words: string[]
  color: string
}

/** The subjects are tried in this order. */
const subjectTable: Subject[] = [
  { key: 'bio', label: 'زیست', words: ['زیست'], color: '#3fbf6b' },
  { key: 'chem', label: 'شیمی', words: ['شیمی'], color: '#4f8cff' },
  { key: 'physics', label: 'فیزیک', words: ['فیزیک'], color: '#9b6bff' },
  { key: 'math', label: 'ریاضی', words: ['ریاضی', 'حسابان', 'هندسه', 'آمار', 'گسسته', 'حساب'], color: '#ff8a3d' },
  { key: 'arabic', label: 'عربی', words: ['عربی'], color: '#2bb3a3' },
  { key: 'religion', label: 'دینی', words: ['دین', 'قرآن', 'معارف'], color: '#ffc24d' },
  { key: 'english', label: 'زبان', words: ['زبان', 'انگلیسی'], color: '#5ec8ff' },
  { key: 'lit', label: 'فارسی', words: ['فارسی', 'ادبیات', 'نگارش', 'املا', 'انشا'], color: '#ff6b9a' },
  { key: 'earth', label: 'زمین', words: ['زمین'], color: '#c48a55' },
  {
    key: 'social',
    label: 'انسانی',
    words: ['تاریخ', 'جغرافی', 'جغرافیا', 'جامعه', 'فلسفه', 'منطق', 'اقتصاد', 'روان'],
    color: '#e0a36b',
  },
]

const fallbackSubjectColor = '#9aa4b2'

/** The colours from which the student can pick. */
export const subjectPalette = [
  '#3fbf6b',
  '#4f8cff',
  '#9b6bff',
  '#ff8a3d',
  '#2bb3a3',
  '#ffc24d',
  '#5ec8ff',
  '#ff6b9a',
  '#c48a55',
  '#e5484d',
  '#b8f03c',
  fallbackSubjectColor,
]

// What may be written to a word without a space, also several of them: «ریاضیات», «شیمیمو», «روانشناسی».
const endings = 'ی|ای|ء|ات|ها|شناسی|و|م|ت|ش|مون|تون|شون|مان|تان|شان'

/** Many other words begin like a subject («دینامیک», «املاح», «زمینه») or contain one («مدینه»). */
const subjectPatterns = subjectTable.map(subject => ({
  subject,
  pattern: new RegExp(`(?:^|[^\\p{L}\\p{M}])(?:${subject.words.join('|')})(?:${endings})*\\p{M}*(?!\\p{L})`, 'u'),
}))

type Text = string | null | undefined

/** The first text that names a subject decides. */
export function findSubject(...texts: Text[]): Subject | null {
  for (const text of texts) {
    const subject = text && subjectPatterns.find(({ pattern }) => pattern.test(text))?.subject
    if (subject) return subject
  }
  return null
}

export function subjectColorOf(key: Text, choices: Record<string, string>) {
  if (!key) return fallbackSubjectColor
  return choices[key] ?? subjectTable.find(subject => subject.key === key)?.color ?? fallbackSubjectColor
}

export function useSubjectColor(...texts: Text[]) {
  const subject = findSubject(...texts)
  const color = useStudyStore(state => subjectColorOf(subject?.key, state.preferences.subject_colors))
  return { subject, color }
}

/** Null brings back the subject's default colour. */
export function setSubjectColor(key: string, color: string | null) {
  const { preferences } = useStudyStore.getState()
  const { [key]: _replaced, ...others } = preferences.subject_colors
  return savePreferences({ ...preferences, subject_colors: color ? { ...others, [key]: color } : others })
}

export function subjectTintStyle(color: string): CSSProperties | undefined {
  if (!isHexColor(color)) return undefined
  return {
    background: `linear-gradient(to right, transparent, ${color}14), var(--vm-surf)`,
    boxShadow: `inset 0 0 0 1px ${color}38`,
  }
}

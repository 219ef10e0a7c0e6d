import type { CostQuotes } from '@/economy/economyRecords'
import type { IconName } from '@/ui/icons/iconArt'

/** Something the tutor can be asked for with one tap. */
export interface QuickCommand {
  id: string
  label: string
  hint: string
  /** The question that is sent or written into the composer. */
  text: string
  icon: IconName
  /** Absent for an ordinary question. */
  action?: 'quiz' | 'podcast'
  /** The length of a quiz. */
  questions?: number
}

export const quickCommands: readonly QuickCommand[] = [
  {
    id: 'explain',
    label: 'توضیح بده',
    hint: 'این قسمت رو ساده باز کن',
    text: 'این قسمت رو ساده و مرحله‌به‌مرحله توضیح بده.',
    icon: 'chat',
  },
  {
    id: 'summary',
    label: 'خلاصه کن',
    hint: 'نکته‌های اصلی در چند خط',
    text: 'مهم‌ترین نکته‌های این بخش رو خلاصه کن.',
    icon: 'list',
  },
  {
    id: 'quiz',
    label: 'آزمونک بساز',
    hint: '۵ سؤال برای سنجیدن خودم',
    text: 'آزمونک بساز',
    icon: 'badge',
    action: 'quiz',
    questions: 5,
  },
  {
    id: 'quiz-long',
    label: 'آزمونک ۱۰ سؤالی',
    hint: 'یه دور کامل از این بخش',
    text: 'آزمونک ۱۰ سؤالی بساز',
    icon: 'badge',
    action: 'quiz',
    questions: 10,
  },
  {
    id: 'test',
    label: 'سؤال تستی',
    hint: 'تست کنکوری با پاسخ تشریحی',
    text: 'یک سؤال تستی در حد کنکور از این بخش بده و پاسخ تشریحی‌اش رو بنویس.',
    icon: 'check',
  },
  {
    id: 'podcast',
    label: 'پادکست بساز',
    hint: 'دو مجری، از روی همین بخش',
    text: 'یه پادکست از همین بخش برام بساز',
    icon: 'headphones',
    action: 'podcast',
  },
]

/** The commands that suit a quoted passage. */
export const quotedCommands = quickCommands.filter(({ id }) => ['explain', 'summary', 'test'].includes(id))

/** The actions sheet has room for icons that say more than those of the slash menu. */
export const commandIcons: Readonly<Record<string, IconName>> = {
  explain: 'simplify',
  summary: 'summary',
  quiz: 'quiz',
  'quiz-long': 'quiz',
  test: 'exam',
  podcast: 'headphones',
}

export function commandCost({ action, questions }: Pick<QuickCommand, 'action' | 'questions'>, costs: CostQuotes) {
  if (action === 'podcast') return costs.podcast
  return questions ? (costs.quiz_by_count[questions] ?? costs.quiz) : costs.chat
}

import type { AfarinWay } from '../../economyRecords'

/** The groups in their order, each with the rule and the kind whose icon it shows. */
const afarinWayGroups = [
  { id: 'read', title: 'خوندن کتاب', rule: 'read_goftar', kind: 'read' },
  { id: 'focus', title: 'تمرکز', rule: 'focus_full', kind: 'focus' },
  { id: 'quiz', title: 'آزمونک و dazo', rule: 'quiz_correct', kind: 'quiz' },
  { id: 'duel', title: 'دوئل', rule: 'duel_win', kind: 'quiz' },
  { id: 'streak', title: 'هر روز بخون', rule: 'streak_7', kind: 'streak' },
  { id: 'invite', title: 'دوستات رو بیار', rule: 'invite', kind: 'invite' },
  { id: 'welcome', title: 'شروع', rule: 'profile_complete', kind: 'welcome' },
]

export const afarinWayLabels: Partial<Record<string, string>> = {
  read_goftar: 'هر گفتار',
  focus_full: 'پومودورو',
  focus_countdown: 'تایمر ۲۵ دقیقه',
  focus_stopwatch: 'کرنومتر ۲۵ دقیقه',
  quiz_correct: 'جواب درست',
  quiz_perfect: 'آزمونک بی‌غلط',
  essay: 'جواب تشریحی',
  break_question: 'سؤال استراحت',
  duel_win: 'برد',
  duel_draw: 'مساوی',
  streak_7: '۷ روز پشت‌سرهم',
  streak_30: '۳۰ روز پشت‌سرهم',
  invite: 'دعوت دوست',
  profile_complete: 'پروفایل کامل',
}

/** The days in a row that a streak rule asks for. */
export const streakTargets: Partial<Record<string, number>> = { streak_7: 7, streak_30: 30 }

function groupIdOf({ rule, kind }: AfarinWay) {
  if (rule.startsWith('duel_')) return 'duel'
  return afarinWayGroups.some(group => group.id === kind) ? kind : 'welcome'
}

/** Returns the groups that have ways, each with its own. */
export const groupAfarinWays = (ways: AfarinWay[]) =>
  afarinWayGroups
    .map(group => ({ ...group, ways: ways.filter(way => groupIdOf(way) === group.id) }))
    .filter(group => group.ways.length > 0)

// What things cost and earn. The ledger charges and grants by these numbers, and GET /economy tells them.

export const freeAllowance = { cap: 60, step: 10, interval_seconds: 4 * 3600, start_full: true }

export const costs = {
  chat: 10,
  chat_deep: 15,
  image_chat: 15,
  quiz: 15,
  essay_grade: 3,
  podcast: 40,
  counsel: 10,
}

export const quizByCount = { 5: 15, 10: 25, 15: 35 }
export const podcastBySeconds = { 30: 40, 60: 60 }

export const conversion = { afarin_per_velmor: 10, weekly_cap: 50 }

export const invite = { inviter_velmor: 50, invitee_velmor: 50, activation_questions: 3, activation_days: 1 }

export const afarinDailyCap = 150

interface RewardRule {
  kind: 'read' | 'focus' | 'quiz' | 'invite' | 'streak' | 'welcome' | 'board'
  label: string
  amount: number
  /** Counts towards the day's cap. */
  studying?: true
  /** Told among the ways to earn, with this line. */
  way?: string
}

export const rewardRules = {
  read_goftar: {
    kind: 'read',
    label: 'خوندن گفتار',
    amount: 5,
    studying: true,
    way: 'هر گفتاری که تا ته بخونی',
  },
  focus_full: { kind: 'focus', label: 'دور تمرکز', amount: 10, studying: true, way: 'یک دور کامل پومودورو' },
  focus_countdown: { kind: 'focus', label: 'تایمر', amount: 8, studying: true, way: 'هر ۲۵ دقیقه با تایمر' },
  focus_stopwatch: { kind: 'focus', label: 'کرنومتر', amount: 8, studying: true, way: 'هر ۲۵ دقیقه با کرنومتر' },
  quiz_correct: { kind: 'quiz', label: 'جواب درست', amount: 2, studying: true, way: 'هر جواب درست در آزمونک' },
  quiz_perfect: { kind: 'quiz', label: 'آزمونک بی‌غلط', amount: 10, studying: true, way: 'همهٔ جواب‌ها درست' },
  essay: { kind: 'quiz', label: 'جواب تشریحی', amount: 5, studying: true, way: 'جواب تشریحی خوب' },
  break_question: { kind: 'quiz', label: 'سؤال استراحت', amount: 3, studying: true, way: 'یک سؤال وسط استراحت' },
  duel_win: { kind: 'quiz', label: 'برد در دوئل', amount: 15, studying: true, way: 'بردن یک دوئل' },
  duel_draw: { kind: 'quiz', label: 'مساوی در دوئل', amount: 5, studying: true, way: 'مساوی در یک دوئل' },
  streak_7: { kind: 'streak', label: '۷ روز پیاپی', amount: 50, way: 'هفت روز پشت‌سرهم درس بخون' },
  streak_30: { kind: 'streak', label: '۳۰ روز پیاپی', amount: 200, way: 'سی روز پشت‌سرهم درس بخون' },
  profile_complete: { kind: 'welcome', label: 'پروفایل کامل', amount: 50, way: 'پروفایلت رو کامل کن' },
  welcome: { kind: 'welcome', label: 'خوش اومدی', amount: 200 },
  guide: { kind: 'welcome', label: 'راهنما', amount: 30 },
  know_me: { kind: 'welcome', label: 'آشنایی با dazo', amount: 5 },
  home_widget: { kind: 'welcome', label: 'ویجت', amount: 50 },
  campaign: { kind: 'welcome', label: 'هدیهٔ ثبت‌نام', amount: 0 },
  invite: { kind: 'invite', label: 'دعوت دوست', amount: 0 },
  invited: { kind: 'invite', label: 'هدیهٔ دعوت', amount: 0 },
  board_1: { kind: 'board', label: 'نفر اول لیگ', amount: 100 },
  board_2: { kind: 'board', label: 'نفر دوم لیگ', amount: 60 },
  board_3: { kind: 'board', label: 'نفر سوم لیگ', amount: 30 },
  challenge: { kind: 'board', label: 'چالش روز', amount: 0 },
  group_goal: { kind: 'board', label: 'هدف هفتهٔ گروه', amount: 0 },
} as const satisfies Record<string, RewardRule>
export type Rule = keyof typeof rewardRules
export const ruleOf = (rule: Rule): RewardRule => rewardRules[rule]

/** What new students get when their profile stands, beside the afarin of the rule `welcome`. */
export const welcomeVelmor = 50

/** Days that velmor of a source keeps; of any other source it never expires. */
export const expiryDays: Partial<Record<string, number>> = {
  invite: 30,
  invited: 30,
  campaign: 30,
  grant: 14,
}

/** Settings that the app reads by name. */
export const economySettings = {
  'velmor.welcome_gift': welcomeVelmor,
  'afarin.break_question.daily_max': 10,
  'focus_quiz.free_daily': 1,
  ...Object.fromEntries(Object.entries(expiryDays).map(([source, days]) => [`velmor.expiry_days.${source}`, days])),
  ...Object.fromEntries(Object.entries(rewardRules).map(([rule, { amount }]) => [`afarin.reward.${rule}`, amount])),
}

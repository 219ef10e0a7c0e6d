import { toPersianDigits } from '@/core/format/persian'

/** What a round was about, as the cards call it. */
export type QuizScope = 'فصل' | 'کتاب'

export const quizScope = (topical: boolean): QuizScope => (topical ? 'فصل' : 'کتاب')

export const freeQuizTitle = (count: number, topical: boolean) =>
  `${toPersianDigits(count)} سؤال از همین ${quizScope(topical)} بزنیم؟`

export function quizScoreLine({ correct, total }: { correct: number; total: number }) {
  if (total > 0 && correct >= total) return 'همه رو درست زدی!'
  if (correct === 0) return 'این بار نشد، ولی مرورش کردی'
  return toPersianDigits(`${correct} از ${total} درست`)
}

export const flameDaysTitle = (days: number) =>
  days > 1 ? `شعله‌ت ${toPersianDigits(days)} روزه شد` : 'اولین روز شعله‌ت!'

/** `freeDaily` is how many free quizzes a day brings. */
export const tomorrowTexts = (days: number, freeDaily: number) => ({
  streak: `فردا بیای می‌شه ${toPersianDigits(Math.max(1, days) + 1)} روز پشت‌سرهم`,
  quiz: freeDaily > 0 ? 'یه آزمونک رایگان تازه هم منتظرته' : null,
})

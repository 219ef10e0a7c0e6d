import { toPersianDigits } from '@/core/format/persian'
import type { QuizTypeScore } from '../quizRecords'

export function reportTitle(percent: number, studentName: string) {
  const name = studentName ? ` ${studentName}` : ''
  if (percent >= 90) return `عالی بود${name}!`
  if (percent >= 60) return `خوب بود${name}!`
  if (percent >= 30) return `داری راه می‌فتی${name}!`
  return `اشکال نداره${name}؛ دوباره بریم`
}

const quarters = ['', '¼', '½', '¾']

/** Returns the score of one kind of question. A part of a single question reads best as a fraction. */
export function typeScoreLabel({ score, total }: Pick<QuizTypeScore, 'score' | 'total'>) {
  if (total === 1 && score > 0 && score < 1) {
    return quarters[Math.round(4 * score)] || toPersianDigits(score.toFixed(1))
  }
  return toPersianDigits(`${Number(score.toFixed(1))}/${total}`)
}

import { toPersianDigits } from '@/core/format/persian'
import type { DuelDetail, DuelSummary } from '../data/duelRecords'

type Turn = Pick<DuelDetail, 'turnRounds' | 'canDecline' | 'me' | 'opponent' | 'questions'>

/** What the student reads when it is their turn. */
export function turnTexts({ turnRounds, canDecline, me, opponent, questions }: Turn) {
  const [first = 1, second = 2] = turnRounds
  const isDouble = turnRounds.length > 1
  const title = isDouble ? 'دو دور منتظرته' : `دور ${first} آماده‌ست`
  // Whoever left in the middle of a round finds only its other questions.
  const left = Math.min(3 * Math.max(1, turnRounds.length), 3 * (turnRounds.at(-1) ?? 3) - me.played)
  // A question that was opened here comes back by itself, so this one was opened on another device.
  const isOpen = questions.some(({ question, me }) => question && !me)
  const start = me.played === 0 ? 'شروع دور ۱' : isDouble ? `دور ${first} و ${second}` : `دور ${first}`
  return {
    title: canDecline ? `${opponent.firstName} دعوتت کرده!` : toPersianDigits(title),
    line: isOpen
      ? 'یه سؤال باز مونده و ساعتش از همون موقع شروع شده.'
      : isDouble
        ? 'اول دور حریف رو جواب بده، بعد دور تازه رو باز کن.'
        : 'ساعت هر سؤال با باز شدنش شروع می‌شه.',
    questions: toPersianDigits(`${left} سؤال`),
    start: canDecline ? 'قبول و شروع' : toPersianDigits(start),
  }
}

export function questionTimeText({
  questionSeconds,
  trueFalseSeconds,
}: Pick<DuelSummary, 'questionSeconds' | 'trueFalseSeconds'>) {
  const differs = trueFalseSeconds && trueFalseSeconds !== questionSeconds
  return toPersianDigits(`هر سؤال ${differs ? `${trueFalseSeconds}–` : ''}${questionSeconds} ثانیه`)
}

/** What happens once the opponent has played. */
export const waitingLine = ({ me }: Pick<DuelSummary, 'me'>) =>
  me.played < 9
    ? 'بهش خبر دادیم؛ تا بازی کنه، نوبت تو می‌شه و خبرت می‌کنیم.'
    : 'بهش خبر دادیم؛ تا بازی کنه، نتیجه معلوم می‌شه و خبرت می‌کنیم.'

/** The line under the result of a duel that is over. */
export function endingLine({ status, forfeit, result }: Pick<DuelSummary, 'status' | 'forfeit' | 'result'>) {
  if (status === 'expired') return 'هیچ‌کدوم تو وقتش بازی نکردید.'
  if (status === 'declined') return 'این دعوت قبول نشد.'
  if (forfeit === 'me') return 'دفعهٔ بعد تو ۲۴ ساعت نوبتت رو بزن.'
  if (result === 'win') return 'عالی بود! سؤال‌ها رو پایین مرور کن.'
  if (result === 'draw') return 'دقیقاً هم‌امتیاز شدید.'
  return 'دفعهٔ بعد! غلط‌ها رو پایین مرور کن و از dazo بپرس چرا.'
}

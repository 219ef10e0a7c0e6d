import { hasPersianText } from '@/core/api/apiError'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { minuteMs } from '@/core/time/durations'
import type { DuelSummary } from './duelRecords'

interface FailedCall {
  status?: unknown
  body?: { error?: { message?: unknown } } | null
}

/** Returns the text of any failed call of a duel. */
export function duelErrorText(error: unknown) {
  const { status, body } = Object(error) as FailedCall
  if (status === 0) return 'برای دوئل اینترنت لازمه؛ وصل که شدی دوباره بزن.'
  const message = body?.error?.message
  if (hasPersianText(message)) return message
  if (typeof status === 'number' && status >= 500) {
    return 'dazo الان نمی‌تونه سؤال بسازه؛ چند دقیقهٔ دیگه دوباره امتحان کن.'
  }
  return 'یه مشکلی پیش اومد؛ دوباره امتحان کن.'
}

/** The book and the chapter, as far as they are known. */
export const duelPlaceLabel = ({ bookLabel, scopeLabel }: Pick<DuelSummary, 'bookLabel' | 'scopeLabel'>) =>
  joinParts([bookLabel, scopeLabel], ' › ')

/** Returns null without a deadline. */
export function duelTimeLeftText(deadline: string | null, now: number) {
  const leftMs = Date.parse(deadline ?? '') - now
  if (Number.isNaN(leftMs)) return null
  if (leftMs <= 60_000) return 'چند لحظه مونده'
  const minutes = Math.floor(leftMs / minuteMs)
  return minutes < 60
    ? `${toPersianDigits(minutes)} دقیقه مونده`
    : `${toPersianDigits(Math.floor(minutes / 60))} ساعت مونده`
}

/** Returns '' for a duel without a result. */
export function duelResultLabel({ status, forfeit, result }: Pick<DuelSummary, 'status' | 'forfeit' | 'result'>) {
  if (status === 'expired') return 'منقضی شد'
  if (status === 'declined') return 'رد شد'
  if (forfeit === 'me') return 'وقت نوبتت تموم شد'
  if (result === 'win') return forfeit === 'opponent' ? 'بردی (حریف نیومد)' : 'بردی!'
  if (result === 'lose') return 'باختی'
  return result === 'draw' ? 'مساوی' : ''
}

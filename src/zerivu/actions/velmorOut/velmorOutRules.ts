import { toPersianDigits, twoDigits } from '@/core/format/persian'
import { splitSeconds } from '@/core/time/durations'
import type { CostQuotes, Wallet } from '@/economy/economyRecords'
import { type ChatMessage, photosOf } from '../../chat/messages'

/** How much the card converts at once, in velmor. */
export const convertedVelmor = 10

/** Returns why afarin can't be converted now, or null. */
export function conversionBlock(wallet: Pick<Wallet, 'conversion' | 'afarin'> | undefined) {
  if (!wallet?.conversion) return null
  const needed = convertedVelmor * wallet.conversion.rate
  if (wallet.conversion.remaining < convertedVelmor) return 'سقف تبدیل این هفته پر شده؛ شنبه دوباره باز می‌شود.'
  if (wallet.afarin >= needed) return null
  return toPersianDigits(`برای تبدیل ${needed} آفرین لازمه؛ الان ${wallet.afarin} داری.`)
}

/**
 * Returns what a question that was refused for its price costs with a fast answer, or null if that is no cheaper. Only the
 * price of a plain question depends on the speed.
 */
export function fasterPrice(
  question: ChatMessage | undefined,
  needed: number,
  { chat, chat_deep }: Pick<CostQuotes, 'chat' | 'chat_deep'>,
) {
  const { speed, droppedPhotos, pick } = question?.metadata ?? {}
  const isPlain = question && !photosOf(question).length && !droppedPhotos && !pick
  // A podcast is refused under the question that asked for it, and costs more than any answer.
  return isPlain && speed === 'deep' && needed <= chat_deep && chat < needed ? chat : null
}

/** Days in Persian digits from two days on, else a clock in Latin digits. */
export function refillCountdown(left: number) {
  if (left >= 172_800) return `${toPersianDigits(Math.ceil(left / 86_400))} روز`
  const { hours, minutes, seconds } = splitSeconds(left)
  return `${hours}:${twoDigits(minutes)}:${twoDigits(seconds)}`
}

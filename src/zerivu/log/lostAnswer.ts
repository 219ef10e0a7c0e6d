import { describeError, hasPersianText } from '@/core/api/apiError'
import type { ChatMessage } from '../chat/messages'

const lostText = 'ارتباط قطع شد؛ دوباره امتحان کن تا از همینجا ادامه بدیم.'

/** Stands in for an answer that didn't come. */
export const lostAnswer = (error: unknown): ChatMessage => ({
  id: 'error',
  role: 'assistant',
  parts: [{ type: 'data-error', data: { message: lostAnswerText(error), charged: 0, reason: 'lost' } }],
})

/** A refusal may bring the server's own words in its body. Nobody is shown raw JSON or a page of HTML. */
export function lostAnswerText(error: unknown) {
  if (!(error instanceof Error) || !/^\s*[{<]/.test(error.message)) return describeError(error, lostText)
  try {
    const { detail, message, error: cause } = JSON.parse(error.message)
    return [detail, message, cause?.message].find(hasPersianText) ?? lostText
  } catch {
    return lostText
  }
}

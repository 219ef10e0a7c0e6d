import { ApiError } from '@/core/api/apiError'
import { trackImportantEvent } from '@/core/telemetry/telemetry'

/** Says why an answer was not graded. An answer that the server has received but could not judge is no try. */
export function describeLostAnswer(error: unknown) {
  trackImportantEvent('quiz_answer_failed')
  if (error instanceof ApiError && error.status === 422) return error.message
  return 'جوابت ثبت نشد؛ اینترنت رو چک کن و دوباره بزن.'
}

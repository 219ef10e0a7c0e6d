import { trackEvent } from '@/core/telemetry/telemetry'
import { clearPendingDuelCode, readPendingDuelCode } from '@/economy/pendingCodes'

/**
 * Removes the code of a duel link from the device, once the student has used or refused the invitation. Any other code
 * is left, because by now another link may have brought its own.
 */
export function settleDuelLink(code: string | undefined) {
  if (!code || readPendingDuelCode() !== code) return
  clearPendingDuelCode()
  trackEvent('duel_link_opened')
}

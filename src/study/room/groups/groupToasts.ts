import { describeError } from '@/core/api/apiError'
import { trackEvent } from '@/core/telemetry/telemetry'
import { showToast } from '@/ui/toast/toast'
import type { GroupReply } from '../data/groups'

export function showGroupJoined({ group: { emoji, name } }: GroupReply) {
  trackEvent('group_invite_joined')
  showToast.success(`${emoji} اومدی تو گروه «${name}»`)
}

/** Says why a call on a group failed. The fallback stands in for a failure without a text of its own. */
export const showGroupFailure = (error: unknown, fallback = 'نشد؛ دوباره امتحان کن.') =>
  showToast.error(describeError(error, fallback))

import { parseUrl } from '@/core/links/parseUrl'
import { settings } from '@/core/settings'
import { trackEvent } from '@/core/telemetry/telemetry'
import { shareContent } from '@/ui/device/share'
import { showToast } from '@/ui/toast/toast'
import { amountRangeText } from '../occasionTexts'
import type { OccasionInfo } from '../occasionTimes'

/** Returns the address of the gift page. It carries the sharer's invite code, so a friend's sign-up counts for them. */
export function giftLink(inviteLink?: string | null) {
  const invite = inviteLink ? parseUrl(inviteLink) : null
  const code = invite?.searchParams.get('ref')
  const ref = code ? `ref=${encodeURIComponent(code)}&` : ''
  return `${invite?.origin ?? settings.webAddress}/gift?${ref}src=share`
}

export async function shareOccasion(occasion: OccasionInfo, inviteLink?: string | null) {
  trackEvent('occasion_share')
  const emoji = occasion.theme === 'halloween' ? '🎃' : '🎁'
  const result = await shareContent({
    title: occasion.title,
    dialogTitle: 'به دوستت هدیه بده',
    text: `${emoji} ${occasion.title}: بین ${amountRangeText(occasion)} هدیه! بازش کن ببین چقدر برات افتاده 👇`,
    url: giftLink(inviteLink),
  })
  if (result === 'copied') showToast.success('لینک هدیه کپی شد؛ برای دوستات بفرستش', { id: 'occasion-link-copied' })
}

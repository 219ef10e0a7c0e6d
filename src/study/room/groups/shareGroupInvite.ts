/*
 * Offers the group's invitation through the device's sharing, with the code in the text besides
 * the link, and returns the outcome to the caller.
 */
import { trackEvent } from '@/core/telemetry/telemetry'
import { shareContent } from '@/ui/device/share'
import { formatGroupCode, type StudyGroup } from '../data/groups'

export async function shareGroupInvite({ emoji, name, link, invite_code }: StudyGroup) {
  const result = await shareContent({
    title: 'ولمور',
    text: `${emoji} بیا تو گروه مطالعهٔ «${name}» تو ولمور؛ با هم درس بخونیم و هدف هفته رو بزنیم.\nکد گروه: ${formatGroupCode(invite_code)}`,
    url: link,
    dialogTitle: 'دعوت به گروه مطالعه',
  })
  // Other outcomes are returned as well but not counted as an invitation.
  if (result === 'shared' || result === 'copied') trackEvent('group_invite_shared')
  return result
}

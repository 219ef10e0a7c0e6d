import { readPendingDuelCode, readPendingGroupCode, readPendingInviteCode } from '@/economy/pendingCodes'
import type { CampaignOffer } from '../authRecords'
import { readPendingCampaign } from './campaignCode'
import { readToldGiftCodes } from './toldGifts'

export const isGiftWorthTelling = (offer: CampaignOffer | null): offer is CampaignOffer =>
  offer !== null && !offer.silent && (offer.kind === 'invite' || offer.velmor > 0 || offer.afarin > 0)

/** The code of a gift link that a signed-in student has not been told about yet. */
export function findUntoldGiftCode(ownInviteCode: string | undefined): string | null {
  const told = readToldGiftCodes()
  const untold = (code: string | null) => (code && !told.has(code.toLowerCase()) ? code : null)
  const campaign = readPendingCampaign()
  if (campaign) return untold(campaign)
  // A link with one of these codes invites to a group or a duel, and is not about a gift.
  if (readPendingDuelCode() || readPendingGroupCode()) return null
  const invite = untold(readPendingInviteCode())
  return invite?.toLowerCase() === ownInviteCode?.toLowerCase() ? null : invite
}

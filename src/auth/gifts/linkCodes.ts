import {
  capturePendingCodes,
  readPendingDuelCode,
  readPendingGroupCode,
  readPendingInviteCode,
  readQuery,
} from '@/economy/pendingCodes'
import { normalizeCampaignCode, storePendingCampaign } from './campaignCode'
import { markGiftCodesTold } from './toldGifts'

/** Keeps the codes that the link which opened the app carries. */
export function captureLinkCodes(address: string = location.href) {
  capturePendingCodes(address)
  const query = readQuery(address)
  const invite = query.has('ref') ? readPendingInviteCode() : null
  // A student who is invited to a group or a duel isn't told about a gift as well.
  if (invite && (query.has('group') || query.has('duel'))) markGiftCodesTold([invite])
  const campaign = normalizeCampaignCode(query.get('c') ?? query.get('campaign'))
  // The newer link counts.
  if (campaign || invite) storePendingCampaign(campaign)
}

/** Takes kept invitations out of the page's URL. Otherwise a reload would bring back one that the student declined. */
export function dropKeptInvitations() {
  const address = new URL(location.href)
  const { searchParams } = address
  if (searchParams.has('group') && readPendingGroupCode()) searchParams.delete('group')
  if (searchParams.has('duel') && readPendingDuelCode()) searchParams.delete('duel')
  if (address.href !== location.href) history.replaceState(history.state, '', address)
}

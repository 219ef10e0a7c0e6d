import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { readPendingInviteCode, storePendingInviteCode } from '@/economy/pendingCodes'
import { campaignOfferQuery, useCampaignOffer } from '../authApi'
import type { CampaignOffer } from '../authRecords'
import { readPendingCampaign, storePendingCampaign } from './campaignCode'

/** The campaign and the invite code that wait for the next sign-up, and the one gift of theirs to show. */
export function useGiftCodes() {
  const client = useQueryClient()
  const [campaign, setCampaign] = useState(readPendingCampaign)
  const [invite, setInvite] = useState(readPendingInviteCode)
  const campaignLookup = useCampaignOffer(campaign)
  const inviteLookup = useCampaignOffer(invite)
  const campaignOffer = campaign ? campaignLookup.data : undefined
  const inviteOffer = invite ? inviteLookup.data : undefined

  useEffect(() => settleStores(campaignOffer, inviteOffer), [campaignOffer, inviteOffer])
  useTellShown(campaignOffer && !campaignOffer.silent && `campaign_offer_shown ${campaign}`)
  useTellShown(inviteOffer && `invite_offer_shown ${invite}`)

  const shownCampaign = campaignOffer?.kind === 'campaign' && !campaignOffer.silent ? campaignOffer : null
  const shownInvite = [campaignOffer, inviteOffer].find(offer => offer?.kind === 'invite') ?? null

  return {
    /** A code is being looked up; nothing is known to show yet. */
    isLooking: (campaign !== null && campaignLookup.isPending) || (invite !== null && inviteLookup.isPending),
    gift: shownCampaign ?? shownInvite,
    /** Takes an offer that the student has typed the code of. */
    accept(code: string, offer: CampaignOffer) {
      if (offer.kind === 'invite') {
        trackEvent('invite_code_entered')
        client.setQueryData(campaignOfferQuery(offer.slug).queryKey, offer)
        storePendingInviteCode(offer.slug)
        setInvite(offer.slug)
        if (campaignOffer?.silent) return
        storePendingCampaign(null)
        setCampaign(null)
      } else {
        trackEvent('campaign_code_entered')
        storePendingCampaign(code)
        setCampaign(code)
        storePendingInviteCode(null)
        setInvite(null)
      }
    },
    /** Takes away the gift that is shown. */
    remove() {
      if (shownCampaign) {
        trackEvent('campaign_code_removed')
        storePendingCampaign(null)
        setCampaign(null)
        setInvite(readPendingInviteCode())
      } else {
        trackEvent('invite_code_removed')
        storePendingInviteCode(null)
        setInvite(null)
        if (campaignOffer?.kind === 'invite') setCampaign(null)
      }
    },
  }
}

type Lookup = CampaignOffer | null | undefined

/** Puts each code where it belongs. Null is an unknown code; undefined is none, or one that could not be looked up. */
function settleStores(campaign: Lookup, invite: Lookup) {
  if (campaign === null || campaign?.kind === 'invite') storePendingCampaign(null)
  if (campaign?.kind === 'invite') storePendingInviteCode(campaign.slug)
  else if (invite === null || invite?.kind === 'campaign') storePendingInviteCode(null)
  // One gift is shown and counts.
  else if (invite && campaign && !campaign.silent) storePendingInviteCode(null)
}

/** Sends the event before the space, once for the code after it. */
function useTellShown(eventAndCode: string | false | null | undefined) {
  const told = useRef(new Set<string>())
  useEffect(() => {
    if (!eventAndCode || told.current.has(eventAndCode)) return
    told.current.add(eventAndCode)
    trackEvent(eventAndCode.split(' ')[0]!)
  }, [eventAndCode])
}

import type { QueryClient } from '@tanstack/react-query'
import { readPendingInviteCode } from '@/economy/pendingCodes'
import { walletQuery } from '@/economy/walletQuery'

/** The balance is only reported roughly. */
function balanceBucket(velmor: number) {
  if (velmor <= 0) return '0'
  if (velmor <= 20) return '1-20'
  return velmor <= 80 ? '21-80' : '80+'
}

export function walletTag(client: QueryClient) {
  const wallet = client.getQueryData(walletQuery.queryKey)
  return wallet && balanceBucket(wallet.total)
}

export const hasPendingInvite = () => readPendingInviteCode() !== null

/** Tells how the student came to the app: by a campaign, or by a friend's invitation. */
export function acquisitionTag(client: QueryClient, wasInvited: boolean) {
  const offers = client
    .getQueriesData<{ kind?: unknown; slug?: unknown } | null>({ queryKey: ['campaign-offer'] })
    .flatMap(([, offer]) => offer ?? [])
  const campaign = offers.find(({ kind, slug }) => kind !== 'invite' && /^[a-z0-9][a-z0-9_-]{0,63}$/.test(String(slug)))
  if (campaign) return String(campaign.slug)
  return wasInvited || offers.some(({ kind }) => kind === 'invite') ? 'invite' : undefined
}

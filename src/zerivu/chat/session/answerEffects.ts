/*
 * Carries out the side effects of an answer's data parts as they arrive: it has wallet and memory
 * data refreshed, follows a podcast and counts usage events. A cost takes its own path through
 * takeCost, which lowers the cached wallet before it reports the charge.
 */
import type { QueryClient } from '@tanstack/react-query'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { deductWalletLocally } from '@/economy/walletQuery'
import { podcastSchema } from '@/media/podcasts/data/podcastRecords'
import { watchPodcast } from '@/media/podcasts/data/watchStore'
import { refetchUnlitDay } from '@/study/data/sync/bootstrapQuery'
import { invalidateMemory } from '../../memory/data/memoryQueries'
import type { ChatDataChunk } from '../answerStream'

const usageEvents: Partial<Record<string, string>> = {
  'data-velmor-out': 'ai_velmor_out',
  'data-podcast': 'podcast_request',
  'data-podcast-setup': 'podcast_setup_shown',
  'data-clarify': 'ai_clarify_shown',
  'data-pick': 'ai_pick_shown',
}

/** Does what a data part asks for on its arrival. `onCharged` is called with an amount above 0. */
export function takeDataPart({ type, data }: ChatDataChunk, cache: QueryClient, onCharged: (amount: number) => void) {
  if (type === 'data-cost') return takeCost(data, cache, onCharged)
  if (type === 'data-velmor-out') notifyLocalChange('wallet')
  if (type === 'data-reportMemory') void invalidateMemory(cache)
  if (type === 'data-error') trackImportantEvent('ai_error')
  const podcast = type === 'data-podcast' && podcastSchema.safeParse(data).data
  // Data that doesn't fit the schema leaves nothing to watch, but the request is still counted as
  // an event below.
  if (podcast) watchPodcast(podcast)
  const event = usageEvents[type]
  if (event) trackEvent(event)
}

function takeCost(data: unknown, cache: QueryClient, onCharged: (amount: number) => void) {
  const { charged, replay } = Object(data) as { charged?: unknown; replay?: unknown }
  // A replayed answer was charged when it was first asked for.
  if (replay === true) return notifyLocalChange('wallet')
  // 12.6 counts as 13 and -5 as 0. A missing charge, or one sent as a string, is no finite number
  // and counts as 0.
  const amount = Number.isFinite(charged) ? Math.max(0, Math.round(charged as number)) : 0
  deductWalletLocally(cache, amount)
  if (amount === 0) return
  onCharged(amount)
  refetchUnlitDay(cache)
}

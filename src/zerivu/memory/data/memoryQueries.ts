import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { applyRewards } from '@/economy/rewards'
import type { TutorMode } from '../../chat/tutorTables'
import {
  confirmMemoryTrait,
  fetchKnowMeCards,
  fetchMemoryFacts,
  fetchMemoryProfile,
  forgetAllMemory,
  forgetMemoryFact,
  forgetMemoryTrait,
  type MemorySurface,
  saveMemoryIntake,
  saveMemorySettings,
  setMemoryTrait,
  skipMemoryTrait,
} from './memoryApi'
import type { MemoryReply } from './memoryRecords'

// The facts' own key is the start of all others, so it has to be invalidated exactly where only they have changed.
const factsKey = ['me', 'memory']
const profileKey = [...factsKey, 'profile']
const cardsKey = [...factsKey, 'cards']

export const useMemoryFacts = () => useQuery({ ...failsAtOnce, queryKey: factsKey, queryFn: fetchMemoryFacts })

export const useMemoryProfile = () =>
  useQuery({ ...failsAtOnce, queryKey: profileKey, queryFn: fetchMemoryProfile, staleTime: 30_000 })

export const useKnowMeCards = (surface: MemorySurface, mode: TutorMode | undefined, limit: number, enabled: boolean) =>
  useQuery({
    ...failsAtOnce,
    queryKey: [...cardsKey, surface, mode ?? '', limit],
    queryFn: () => fetchKnowMeCards(surface, mode, limit),
    staleTime: surface === 'deck' ? 0 : 300_000,
    enabled,
  })

/** Wraps a change of the memory. Settings leave the cards as they are. */
function useMemoryMutation<Variables>(call: (variables: Variables) => Promise<MemoryReply>, refreshCards = true) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (variables: Variables) => call(variables),
    networkMode: 'always',
    onMutate: () => Date.now(),
    onSuccess({ rewards }, _, sentAt) {
      if (rewards.length > 0) applyRewards(rewards, undefined, sentAt)
      void cache.invalidateQueries({ queryKey: profileKey })
      void cache.invalidateQueries({ queryKey: factsKey, exact: true })
      if (refreshCards) void cache.invalidateQueries({ queryKey: cardsKey })
    },
  })
}

export const useSetMemoryTrait = () => useMemoryMutation(setMemoryTrait)
export const useConfirmMemoryTrait = () => useMemoryMutation(confirmMemoryTrait)
export const useSkipMemoryTrait = () => useMemoryMutation(skipMemoryTrait)
export const useForgetMemoryTrait = () => useMemoryMutation(forgetMemoryTrait)
export const useMemoryIntake = () => useMemoryMutation(saveMemoryIntake)
export const useMemorySettings = () => useMemoryMutation(saveMemorySettings, false)

const invalidateMemory = (cache: QueryClient) => void cache.invalidateQueries({ queryKey: factsKey })

export function useForgetMemoryFact() {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (id: string) => forgetMemoryFact(id),
    networkMode: 'always',
    onSuccess: () => invalidateMemory(cache),
  })
}

export function useForgetAllMemory() {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: () => forgetAllMemory(),
    networkMode: 'always',
    onSuccess: () => invalidateMemory(cache),
  })
}

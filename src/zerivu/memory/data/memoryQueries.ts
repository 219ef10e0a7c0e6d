import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { applyRewards } from '@/economy/rewards'
import { showToast } from '@/ui/toast/toast'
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

/** Has all that is shown of the memory fetched anew. */
export const invalidateMemory = (cache: QueryClient) => cache.invalidateQueries({ queryKey: factsKey })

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

// The hooks tell of a failure themselves, because the callbacks of `mutate` are dropped when the student leaves meanwhile.
const sayFailure = (text: string) => () => void showToast.error(text, { id: 'memory-failure' })
const sayUnsaved = sayFailure('ذخیره نشد؛ یه بار دیگه بزن.')
const sayUnforgotten = sayFailure('پاک نشد؛ یه بار دیگه بزن.')

interface MemoryMutationOptions {
  refreshCards?: boolean
  /** For a screen that shows a failure in its own place. */
  onError?: () => void
}

/** Wraps a change of the memory. Settings leave the cards as they are. */
function useMemoryMutation<Variables>(
  call: (variables: Variables) => Promise<MemoryReply>,
  { refreshCards = true, onError = sayUnsaved }: MemoryMutationOptions = {},
) {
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
    onError: () => onError(),
  })
}

export const useSetMemoryTrait = (onError?: () => void) => useMemoryMutation(setMemoryTrait, { onError })
export const useConfirmMemoryTrait = (onError?: () => void) => useMemoryMutation(confirmMemoryTrait, { onError })
export const useSkipMemoryTrait = (onError?: () => void) => useMemoryMutation(skipMemoryTrait, { onError })
export const useForgetMemoryTrait = () => useMemoryMutation(forgetMemoryTrait, { onError: sayUnforgotten })
export const useMemoryIntake = () => useMemoryMutation(saveMemoryIntake, { onError: () => {} })
export const useMemorySettings = () => useMemoryMutation(saveMemorySettings, { refreshCards: false })

function useForgetting<Variables>(call: (variables: Variables) => Promise<void>) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (variables: Variables) => call(variables),
    networkMode: 'always',
    onSuccess: () => void invalidateMemory(cache),
    onError: sayUnforgotten,
  })
}

export const useForgetMemoryFact = () => useForgetting(forgetMemoryFact)
export const useForgetAllMemory = () => useForgetting<void>(forgetAllMemory)

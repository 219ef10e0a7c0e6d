import { type QueryClient, queryOptions, skipToken, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { useLoadState } from '@/core/api/useLoadState'
import { getAccountOwner } from '@/core/owner/accountOwner'
import { useTodayKey } from '@/study/data/days/today'
import { countDownExams } from '../followedExams'
import { fetchCustomExam, fetchExamPrograms, fetchMyExams } from './examApi'
import type { MyExamList } from './examRecords'
import { readMyExamsCache, writeMyExamsCache } from './myExamsCache'

const myExamsQuery = queryOptions({
  queryKey: ['exams', 'mine'],
  async queryFn({ signal }) {
    const list = await fetchMyExams()
    // A fetch is cancelled by a change or a sign-out. Its answer is then outdated and must not reach the device.
    if (!signal.aborted) writeMyExamsCache(list)
    return list
  },
  staleTime: 60_000,
  // The device's copy counts as very old, so it is shown at once and refetched at once.
  initialData: readMyExamsCache,
  initialDataUpdatedAt: 0,
})
const { queryKey } = myExamsQuery

/**
 * The list is missing if it could neither be loaded nor read from the device: nobody may then call it empty. There is no
 * data while it is disabled, so that the device's copy can't show exams whose feature is turned off.
 */
export function useMyExams(enabled = true) {
  const today = useTodayKey()
  const query = useQuery({
    ...myExamsQuery,
    select: list => countDownExams(list, today),
    enabled,
  })
  // Once a try has failed, the next one must not bring back the skeleton.
  const load = useLoadState({ ...query, isError: query.errorUpdateCount > 0 })
  const isMissing = enabled && load === 'offline'
  return { data: enabled ? query.data : undefined, isMissing, refetch: query.refetch }
}

export const useExamPrograms = (enabled = true) =>
  useQuery({
    queryKey: ['exams', 'programs'],
    queryFn: fetchExamPrograms,
    staleTime: 300_000,
    enabled,
    ...failsAtOnce,
  })

/** Fetches an own exam for the editor; nothing without an id. */
export const useCustomExam = (id: string | null) =>
  useQuery({
    queryKey: ['exams', 'custom', id],
    queryFn: id === null ? skipToken : () => fetchCustomExam(id),
    staleTime: 0,
    ...failsAtOnce,
  })

/** Wraps a request that changes the student's exams. Its answer replaces the list on every screen. */
export function useMyExamsMutation<Variables>(request: (variables: Variables) => Promise<MyExamList>) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (variables: Variables) => request(variables),
    // One after another. Otherwise an answer that comes late could bring back an exam that was removed meanwhile.
    scope: { id: 'my-exams' },
    // Without a network the request should fail at once. By default it would wait, with its button disabled.
    networkMode: 'always',
    async onMutate() {
      await cache.cancelQueries({ queryKey })
      return { owner: getAccountOwner() }
    },
    async onSuccess(list, _variables, started) {
      // A fetch that began during the request may still carry the old list.
      await cache.cancelQueries({ queryKey })
      if (started?.owner !== getAccountOwner()) return
      writeMyExamsCache(list)
      cache.setQueryData(queryKey, list)
    },
    // Only the answer may have been lost. And the fetch that was cancelled for this change has to be made after all.
    onError: () => void invalidateMyExams(cache),
  })
}

export const invalidateMyExams = (cache: QueryClient) => cache.invalidateQueries({ queryKey })

export function useInvalidateMyExams() {
  const cache = useQueryClient()
  return () => void invalidateMyExams(cache)
}

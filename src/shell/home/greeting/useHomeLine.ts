/*
 * Gets the greeting's line for one input key, from the kept copy if there is one and otherwise by
 * a single request without retries.
 */
import { useQuery } from '@tanstack/react-query'
import { fetchHomeLine, type HomeLineInput, readKeptLine } from '@/zerivu/homeLine'

export function useHomeLine(input: HomeLineInput, enabled: boolean) {
  const { data, dataUpdatedAt, isError, isPaused } = useQuery({
    queryKey: ['home', 'line', input.key],
    queryFn: () => fetchHomeLine(input),
    initialData: () => readKeptLine(input.key) ?? undefined,
    initialDataUpdatedAt: 0,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: Number.POSITIVE_INFINITY,
    retry: false,
    refetchInterval: false,
    refetchOnWindowFocus: false,
    enabled,
  })
  // The time 0 marks a kept line, which the infinite `staleTime` still treats as fresh. Being
  // offline pauses the query and counts as failed.
  return { data, failed: isError || isPaused, fromCache: data !== undefined && dataUpdatedAt === 0 }
}

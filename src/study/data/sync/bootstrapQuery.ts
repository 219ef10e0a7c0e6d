import { type QueryClient, queryOptions, replaceEqualDeep } from '@tanstack/react-query'
import { apiFetch } from '@/core/api/apiFetch'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { tehranDayKey } from '../days/calendar'
import { bootstrapSchema } from '../records/replies'
import { isOvertaken } from './overtaken'

export async function fetchStudyBootstrap() {
  return bootstrapSchema.parse(await apiFetch('/api/v1/study/bootstrap'))
}

/** `structuralSharing` is also called with the results of `select`, which may have no `server_time`. */
const serverTimeOf = (reply: unknown) => (reply as { server_time?: string } | null | undefined)?.server_time

/**
 * Fetches all of the student's study data from the server. Sync replies are written into the same cache entry, so a
 * slow fetch can arrive after newer data. `structuralSharing` then keeps the newer data.
 */
export const studyBootstrapQuery = queryOptions({
  queryKey: ['study', 'bootstrap'],
  queryFn: fetchStudyBootstrap,
  staleTime: 30_000,
  // The engine refetches it when the network is back, and on a slow line each copy takes seconds.
  refetchOnReconnect: false,
  structuralSharing: (known, arrived) =>
    isOvertaken(serverTimeOf(arrived), serverTimeOf(known)) ? known : replaceEqualDeep(known, arrived),
})

/**
 * Has the data fetched again after the student got something to study from the tutor, since that lights the day's
 * flame. Once the day is lit nothing would change, and on a slow line each copy takes seconds.
 */
export function refetchUnlitDay(client: QueryClient) {
  const days = client.getQueryData(studyBootstrapQuery.queryKey)?.days
  if (!days?.some(({ date, lit }) => lit && date === tehranDayKey())) notifyLocalChange('study')
}

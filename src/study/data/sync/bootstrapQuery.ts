import { queryOptions, replaceEqualDeep } from '@tanstack/react-query'
import { apiFetch } from '@/core/api/apiFetch'
import { bootstrapSchema } from '../records/replies'
import { isOvertaken } from './overtaken'

export async function fetchStudyBootstrap() {
  return bootstrapSchema.parse(await apiFetch('/api/v1/study/bootstrap'))
}

/** Also asked of the parts of a record that screens select, which have none. */
const serverTimeOf = (record: unknown) => (record as { server_time?: string } | null | undefined)?.server_time

/** The server's study record; replies of the sync are written into it too. */
export const studyBootstrapQuery = queryOptions({
  queryKey: ['study', 'bootstrap'],
  queryFn: fetchStudyBootstrap,
  staleTime: 30_000,
  retry: 1,
  structuralSharing: (known, arrived) =>
    isOvertaken(serverTimeOf(arrived), serverTimeOf(known)) ? known : replaceEqualDeep(known, arrived),
})

/*
 * Describes the query for the password's status, whose answer counts as fresh for 30 seconds.
 */
import { queryOptions } from '@tanstack/react-query'
import { fetchPasswordStatus } from '@/auth/accountApi'
import { failsAtOnce } from '@/core/api/failsAtOnce'

export const passwordStatusQuery = queryOptions({
  ...failsAtOnce,
  queryKey: ['auth', 'password-status'],
  queryFn: fetchPasswordStatus,
  staleTime: 30_000,
})

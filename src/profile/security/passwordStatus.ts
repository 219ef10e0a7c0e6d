import { queryOptions } from '@tanstack/react-query'
import { fetchPasswordStatus } from '@/auth/accountApi'
import { failsAtOnce } from '@/core/api/failsAtOnce'

export const passwordStatusQueryKey = ['auth', 'password-status'] as const

export const passwordStatusQuery = queryOptions({
  ...failsAtOnce,
  queryKey: passwordStatusQueryKey,
  queryFn: fetchPasswordStatus,
  staleTime: 30_000,
})

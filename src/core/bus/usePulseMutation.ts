import { type UseMutationOptions, type UseMutationResult, useMutation } from '@tanstack/react-query'
import { notifyLocalChange, type PulseSection } from './invalidationBus'

interface PulseMutationOptions<TData, TError, TVariables, TOnMutateResult>
  extends UseMutationOptions<TData, TError, TVariables, TOnMutateResult> {
  /** The sections of server data that the change touches. */
  affects: readonly PulseSection[] | ((result: TData, variables: TVariables) => readonly PulseSection[])
}

/** A mutation whose success makes every screen that shows the touched sections refetch, in all windows. */
export function usePulseMutation<TData = unknown, TError = Error, TVariables = void, TOnMutateResult = unknown>({
  affects,
  onSuccess,
  ...options
}: PulseMutationOptions<TData, TError, TVariables, TOnMutateResult>): UseMutationResult<
  TData,
  TError,
  TVariables,
  TOnMutateResult
> {
  return useMutation({
    ...options,
    onSuccess: async (...success) => {
      await onSuccess?.(...success)
      const [result, variables] = success
      notifyLocalChange(...(typeof affects === 'function' ? affects(result, variables) : affects))
    },
  })
}

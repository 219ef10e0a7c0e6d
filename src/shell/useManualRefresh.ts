import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { showToast } from '@/ui/toast/toast'

const refresh = async (client: QueryClient) => (await import('./pulse/manualRefresh')).manualRefresh(client)

/** Returns the pull-to-refresh handler, which shows a toast if the device is offline or the refresh fails. */
export function useManualRefresh() {
  const client = useQueryClient()
  return async () => {
    const answer = await refresh(client).catch(() => (navigator.onLine ? 'failed' : 'offline'))
    if (answer === 'offline') showToast.warning('اینترنت وصل نیست', { description: 'آخرین داده‌های گوشی رو می‌بینی' })
    else if (answer === 'failed') showToast.error('به‌روز نشد', { description: 'دوباره بکش پایین' })
  }
}

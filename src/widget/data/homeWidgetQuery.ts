import { useQuery } from '@tanstack/react-query'
import { getDistributionChannel, platformName } from '@/core/android/platform'
import { apiFetch } from '@/core/api/apiFetch'
import { appVersion } from '@/core/appVersion'
import { getStudyDeviceId } from '@/core/owner/deviceId'
import { isHomeWidgetAvailable, isWidgetLive } from '../homeWidget'
import { homeWidgetKey } from './homeWidgetKey'
import { type HomeWidgetData, homeWidgetSchema } from './widgetRecords'

/** The designs of the widget, and the gift for adding it. It is fetched again only when the server says so. */
export const useHomeWidgetData = () =>
  useQuery({
    queryKey: homeWidgetKey,
    queryFn: fetchHomeWidget,
    enabled: isHomeWidgetAvailable(),
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: Number.POSITIVE_INFINITY,
  }).data

async function fetchHomeWidget(): Promise<HomeWidgetData> {
  const query = new URLSearchParams({
    platform: platformName(),
    channel: await getDistributionChannel(),
    version: appVersion,
    device_id: getStudyDeviceId(),
  })
  if (await isWidgetLive()) query.set('live', '1')
  return homeWidgetSchema.parse(await apiFetch(`/api/v1/me/home-widget?${query}`, { timeoutMs: 15_000 }))
}

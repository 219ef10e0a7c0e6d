import {
  BrowserClient,
  dedupeIntegration,
  defaultStackParser,
  eventFiltersIntegration,
  getCurrentScope,
  globalHandlersIntegration,
  httpContextIntegration,
  linkedErrorsIntegration,
  makeFetchTransport,
} from '@sentry/browser'
import { appVersion } from '../appVersion'
import { isAnalyticsEnabled } from './analyticsSwitch'
import { ignoredErrorPatterns } from './ignoredErrors'
import { rewriteLinkLoadError } from './linkLoadError'
import { markReplayImportant, setReplayTag } from './replay/replayAnalytics'
import { withoutSecrets } from './withoutSecrets'

export type Collector = ReturnType<typeof createCollector>

/**
 * Creates the collector's client with only what the app uses. By default the client would also send the page's query,
 * which may hold codes, and let the collector keep the student's address.
 */
export function createCollector(address: string) {
  const client = new BrowserClient({
    dsn: address,
    release: `velmor-study@${appVersion}`,
    environment: 'production',
    tracesSampleRate: 0,
    dataCollection: { userInfo: false, urlQueryParams: false, httpHeaders: { request: { allow: ['User-Agent'] } } },
    ignoreErrors: ignoredErrorPatterns,
    transport: makeFetchTransport,
    stackParser: defaultStackParser,
    integrations: [
      eventFiltersIntegration(),
      globalHandlersIntegration(),
      linkedErrorsIntegration(),
      dedupeIntegration(),
      httpContextIntegration(),
    ],
    beforeSend(report, hint) {
      if (!isAnalyticsEnabled()) return null
      const rewritten = rewriteLinkLoadError(report, hint, navigator.onLine)
      if (!rewritten) return null
      if (rewritten.event_id) {
        setReplayTag('error_id', rewritten.event_id)
        markReplayImportant('error_report')
      }
      return withoutSecrets(rewritten)
    },
  })
  const scope = getCurrentScope()
  scope.setClient(client)
  client.init()
  return {
    capture: (error: unknown, place?: string) =>
      scope.captureException(error, place ? { captureContext: { tags: { where: place } } } : undefined),
    setTag: (key: string, value: string) => scope.setTag(key, value),
    setUser: (id: string | null) => scope.setUser(id === null ? null : { id }),
  }
}

import type { EventHint, ErrorEvent as Report } from '@sentry/browser'
import { parseUrl } from '../links/parseUrl'

/**
 * A style sheet or another link that failed to load says nothing by itself, so its report gets a name, the link's path
 * and one fingerprint for all of them. Without a network such failures are expected: then there is no report.
 */
export function rewriteLinkLoadError(report: Report, hint: EventHint, isOnline: boolean): Report | null {
  const link = failedLink(hint.originalException)
  if (!link) return report
  if (!isOnline) return null
  const rel = link.rel || 'link'
  const path = parseUrl(link.href)?.pathname ?? (link.href || '(unknown)')
  const first = report.exception?.values?.[0]
  if (first) Object.assign(first, { type: 'LinkLoadError', value: `${rel} failed to load: ${path}` })
  return {
    ...report,
    level: 'warning',
    fingerprint: ['link-load-failed', rel],
    tags: { ...report.tags, link_rel: rel, link_path: path },
  }
}

function failedLink(thrown: unknown) {
  if (!(thrown instanceof Event) || thrown.type !== 'error') return null
  return thrown.target instanceof HTMLLinkElement ? thrown.target : null
}

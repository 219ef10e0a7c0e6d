import { parseUrl } from '@/core/links/parseUrl'
import { minuteMs } from '@/core/time/durations'

interface KeptAddress {
  url: string
  expiresAt: number
}

const keptAddresses = new Map<string, KeptAddress>()
const shortestLifeMs = 10 * minuteMs

/** Gives a file one address while it lasts: each new signature of the same file would load it again. */
export function stableSignedUrl(address: string, now = Date.now()): string {
  const url = parseUrl(address)
  const expiresAt = url && signatureExpiry(url.searchParams)
  if (!url || !expiresAt) return address

  const file = url.origin + url.pathname
  const kept = keptAddresses.get(file)
  if (kept && kept.expiresAt - shortestLifeMs > now) return kept.url
  keptAddresses.set(file, { url: address, expiresAt })
  return address
}

function signatureExpiry(query: URLSearchParams): number | null {
  const date = /^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z$/.exec(query.get('X-Amz-Date') ?? '')
  const seconds = Number(query.get('X-Amz-Expires'))
  if (!date || !Number.isFinite(seconds) || seconds <= 0) return null
  const [year = 0, month = 0, ...rest] = date.slice(1).map(Number)
  return Date.UTC(year, month - 1, ...rest) + seconds * 1000
}

import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { z } from 'zod'
import { apiBaseUrl } from '@/core/api/apiBase'
import { ApiError } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import { hourMs } from '@/core/time/durations'
import { isImageDecoded, markImageDecoded } from '@/ui/media/decodedImages'
import type { FigureRef } from './figureRecords'

const figureUrlSchema = z.object({ id: z.string(), url: z.string().min(1), expiresAt: z.string() })

/** An address that ends sooner than this is renewed first. */
const shortestLifeMs = 60_000
const mostFailures = 2

/** Returns how long the address can still be used. Without a readable time that is NaN. */
const restOfLife = (expiresAt: string | null, now: number) => Date.parse(expiresAt ?? '') - shortestLifeMs - now

/** The API gives an address of its own without the server's name. */
const toAddress = (url: string) => (url.startsWith('/') ? apiBaseUrl + url : url)

/** A picture that was seen before is still in the browser's memory, whether its address has expired or not. */
const needsRenewal = ({ url, expiresAt }: FigureRef) =>
  !url || (restOfLife(expiresAt, Date.now()) <= 0 && !isImageDecoded(toAddress(url)))

// Each retry has a number that no figure had before, so that it never gets an address from the cache.
let lastRetry = 0

/**
 * Finds an address from which the figure's picture can be drawn. Addresses expire, so an old one is renewed, and so is
 * one whose picture doesn't load. The picture reports to `onLoad` and `onError` with its address.
 */
export function useFigureSource(figure: FigureRef) {
  const [isOld, setIsOld] = useState(() => needsRenewal(figure))
  const [failures, setFailures] = useState(0)
  const [retry, setRetry] = useState(0)
  const [loaded, setLoaded] = useState<string | null>(null)
  const hasGivenUp = failures >= mostFailures
  /** Attempt 0 takes the address that came with the answer. */
  const attempt = failures + (isOld ? 1 : 0)

  const renewal = useQuery({
    queryKey: ['library', 'figure', figure.id, attempt, retry],
    queryFn: async ({ signal }) =>
      figureUrlSchema.parse(await apiFetch(`/api/v1/library/figures/${encodeURIComponent(figure.id)}`, { signal })),
    enabled: attempt > 0 && !hasGivenUp,
    staleTime: ({ state }) => Math.max(0, restOfLife(state.data?.expiresAt ?? null, state.dataUpdatedAt) || 0),
    gcTime: hourMs,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
    retry: (count, error) => count < 1 && !(error instanceof ApiError && [403, 404].includes(error.status)),
    // Without a network the picture is unavailable at once, instead of loading without end.
    networkMode: 'always',
  })

  // While an address from the cache is renewed, the old one would only fail.
  const renewed = renewal.isFetching ? undefined : renewal.data?.url
  const url = attempt === 0 ? figure.url : renewed
  const hasFailed = hasGivenUp || (attempt > 0 && renewal.isError)
  // A picture that is shown keeps its address, even when another part of the screen has fetched a newer one. With a new
  // address it would load again.
  const src = loaded ?? (hasFailed || !url ? null : toAddress(url))
  const isReady = src !== null && (src === loaded || isImageDecoded(src))

  return {
    src,
    status: isReady ? 'ready' : hasFailed ? 'failed' : 'loading',
    onLoad(address: string) {
      markImageDecoded(address)
      setLoaded(address)
    },
    onError(address: string) {
      if (address !== src) return
      setLoaded(null)
      setFailures(failures + 1)
    },
    retry() {
      setRetry(++lastRetry)
      setIsOld(true)
      setFailures(0)
      setLoaded(null)
    },
  } as const
}

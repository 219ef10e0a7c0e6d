import { useEffect, useRef, useState } from 'react'
import { openInAppBrowser } from '@/core/android/inAppBrowser'
import { isNativeAndroid } from '@/core/android/platform'
import type { BookRecord } from '@/core/nav/bookRecord'
import { trackEvent } from '@/core/telemetry/telemetry'
import { setGuideMark } from '@/guides/guideStore'
import { useGuideMark } from '@/guides/useGuides'
import { useSplashDone } from '@/ui/env/splashDone'
import { whenScreenIsFree } from '../whenScreenIsFree'
import type { Announcement } from './announcement'
import { NewsSheet } from './NewsSheet'
import { useNewsStore } from './newsStore'

type Outcome = 'action' | 'close'
type Route = Pick<NonNullable<Announcement['action']>, 'kind' | 'target'>

const firstWaitMs = 1600

interface NewsSheetHostProps {
  /** True while the home tab is visible and nothing covers it. */
  active: boolean
  books: readonly BookRecord[]
  /** Opens a route of the app, such as "#/library". */
  onOpenRoute: (route: string) => void
}

/** Shows the announcement once, after waiting until no tour, sheet or reward is on the screen. */
export function NewsSheetHost({ active, books, onOpenRoute }: NewsSheetHostProps) {
  const item = useDueItem()
  const isSplashDone = useSplashDone()
  /** This is separate from `item`, so that the sheet keeps its content while it closes. */
  const [shown, setShown] = useState<Announcement | null>(null)
  const [open, setOpen] = useState(false)
  const next = useRef<Route | null>(null)

  const waiting = active && isSplashDone && !open ? item : null
  useEffect(() => {
    if (!waiting) return
    return whenScreenIsFree(() => {
      setShown(waiting)
      setOpen(true)
      trackEvent(`news_show_${waiting.id}`)
    }, firstWaitMs)
  }, [waiting])

  if (!shown) return null

  const close = (outcome: Outcome, route: Route | null = null) => {
    const { id, key, repeat } = shown
    if (!open || useNewsStore.getState().closed.includes(key)) return
    useNewsStore.setState(({ closed }) => ({ closed: [...closed, key] }))
    if (outcome === 'action') setGuideMark(key, 'done')
    else if (repeat === 'once') setGuideMark(key, 'dismissed')
    trackEvent(`news_${outcome}_${id}`)
    next.current = route
    setOpen(false)
  }

  const follow = () => {
    const route = next.current
    next.current = null
    if (route?.kind === 'app') onOpenRoute(route.target)
    else if (route && isNativeAndroid()) openInAppBrowser(route.target).catch(() => {})
    else if (route) window.open(route.target, '_blank', 'noopener,noreferrer')
  }

  const announced = shown.media === 'book' ? shown.books : []
  return (
    <NewsSheet
      item={shown}
      open={open}
      books={announced.flatMap(id => books.find(book => book.id === id) ?? [])}
      onAction={() => close('action', shown.action)}
      onOpenBook={book => close('action', { kind: 'app', target: `#/book/${book.id}` })}
      onClose={() => close('close')}
      onClosed={follow}
    />
  )
}

/** Returns the announcement, or null if the student has dismissed it or acted on it, on any device. */
function useDueItem() {
  const item = useNewsStore(news => news.item)
  const isClosed = useNewsStore(({ closed }) => item !== null && closed.includes(item.key))
  const mark = useGuideMark(item?.key ?? null)
  return mark || isClosed ? null : item
}
